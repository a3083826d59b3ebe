#include "state/VouchersV2.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "economy/ServicesV2.h"
#include "engine/prefs/Prefs.h"
#include "meta/Deeds.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"

#include <algorithm>

namespace {

struct Voucher {
    std::string_view key;
    std::string_view currency;
};
constexpr Voucher vouchers[] = {
    {"v2_vouchers_repair", "voucher_repair"},
    {"v2_vouchers_paint", "voucher_paint"},
    {"v2_vouchers_wash", "voucher_wash"},
};

}

namespace VouchersV2 {

Ref<SceneObject> PopupCar;

std::string_view Key(Kind kind)
{
    return vouchers[size_t(kind)].key;
}

int32_t Count(Kind kind)
{
    return std::max(0, Prefs::GetInt(Key(kind)));
}

int32_t Needed(const SceneObject* car, Kind kind)
{
    const Hearthforge::CarInfoRandomizer* info = ServicePrices::Info(car);
    if (!info || !info->hasV2State)
        return 1;
    const Economy::VoucherValues& tables = EconomyService::Profile().vouchers;
    switch (kind) {
    case Kind::Wash:
        return Economy::ServicesV2::Vouchers(tables.wash, ServicePrices::Wash(car));
    case Kind::Repair:
        return Economy::ServicesV2::Vouchers(tables.repair, ServicePrices::Repair(car));
    case Kind::Paint:
        break;
    }
    return info->v2IsWreck ? tables.rust
                           : Economy::ServicesV2::Vouchers(tables.paint, ServicePrices::Repaint(car));
}

void Add(Kind kind, int32_t n, const EconReason& reason)
{
    if (n <= 0)
        return;
    const auto& [key, currency] = vouchers[size_t(kind)];
    const int32_t count = SaturateToInt32(double(Count(kind)) + n);
    Prefs::SetInt(key, count);
    Prefs::Save();
    Telemetry::EconomyTxn(currency, "source", n, count, reason);
}

bool TryUse(Kind kind, int32_t n, const EconReason& reason)
{
    const auto& [key, currency] = vouchers[size_t(kind)];
    const int32_t count = Count(kind);
    if (count < n) {
        Telemetry::InsufficientFunds(currency, n, count, reason);
        return false;
    }
    Prefs::SetInt(key, count - n);
    Deeds::Count(CountersV2::VouchersUsed, n);
    Prefs::Save();
    Telemetry::EconomyTxn(currency, "sink", n, count - n, reason);
    return true;
}

std::optional<Kind> From(FreeKind pass)
{
    if (pass == FreeKind::CarWash)
        return Kind::Wash;
    if (pass == FreeKind::Repair)
        return Kind::Repair;
    return std::nullopt;
}

}
