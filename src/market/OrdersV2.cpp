#include "market/OrdersV2.h"

#include "base/NumberText.h"
#include "economy/CarValueV2.h"
#include "economy/MarketCarV2.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/AllOrNothing.h"
#include "market/MarketServiceV2.h"
#include "meta/Deeds.h"
#include "services/ServiceBay.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "state/NamesV2.h"
#include "state/Progress.h"
#include "state/SaleV2.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/ShowroomParkingSpots.h"

#include <fmt/format.h>

#include <algorithm>

using Economy::SpecialOrderV2;
using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;

namespace OrdersV2 {

static constexpr StoredText OrderKey{"v2_request_order"}; // "model|most km|game minute of the deadline"
static constexpr Stored<int32_t> CountKey{"v2_request_count"};
static constexpr StoredText NextKey{"v2_request_next"}; // the game minute from which the next one may come
static constexpr Stored<bool> NewKey{"v2_request_new"};

// --- the open request --------------------------------------------------------------------------------------

static double Now()
{
    return MarketServiceV2::GameMinuteNow();
}

static std::optional<SpecialOrderV2> Load()
{
    const std::string text = OrderKey.Get();
    const size_t first = text.find('|'), second = text.find('|', first + 1);
    if (first == text.npos || second == text.npos)
        return {};
    const auto maxKm = TextToInt32(text.substr(first + 1, second - first - 1));
    const auto deadline = TextToNumber(text.substr(second + 1));
    if (!maxKm || !deadline)
        return {};
    return SpecialOrderV2{text.substr(0, first), *maxKm, *deadline};
}

static void Save(const SpecialOrderV2& order)
{
    OrderKey.Set(fmt::format("{}|{}|{}", order.modelId, order.maxKm, NumberToText(order.deadlineMinute)));
}

// The gap after a request is drawn with the number of the next one.
static void End()
{
    const double gap = Economy::SpecialOrdersV2::GapMinutes(EconomyService::Profile(),
                                                            EconomyService::SaveId(), CountKey.Get());
    NextKey.Set(NumberToText(Now() + gap));
    Prefs::Delete(OrderKey.key);
    NewKey.Set(false);
    Prefs::Save();
}

static std::optional<SpecialOrderV2> Begin()
{
    const int32_t number = CountKey.Get();
    const auto order =
        Economy::SpecialOrdersV2::Create(EconomyService::Profile(), EconomyService::Catalog(),
                                         EconomyService::SaveId(), number, Now(), Progress::Level());
    if (!order)
        return {};
    Save(*order);
    CountKey.Set(number + 1);
    NewKey.Set(true);
    Prefs::Save();
    Telemetry::EconV2Action("request_new", {.modelId = order->modelId, .amount = order->maxKm});
    return order;
}

bool Unlocked()
{
    return EconomyService::IsV2() && Progress::Level() >= EconomyService::Profile().unlocks.orders;
}

std::optional<SpecialOrderV2> Current()
{
    if (!Unlocked())
        return {};
    if (const auto order = Load()) {
        if (Now() <= order->deadlineMinute)
            return order;
        Telemetry::EconV2Action("request_expired", {.modelId = order->modelId});
        End();
    }
    return Now() >= TextToNumber(NextKey.Get()).value_or(0) ? Begin() : std::nullopt;
}

int32_t Number()
{
    return std::max(CountKey.Get() - 1, 0);
}

bool TakeNewFlag()
{
    if (!Current() || !NewKey.Get())
        return false;
    NewKey.Set(false);
    return true;
}

// --- what it asks for --------------------------------------------------------------------------------------

const Economy::CarModelDefV2* Model(const SpecialOrderV2& order)
{
    return Economy::CarCatalogV2::FindById(EconomyService::Catalog(), order.modelId);
}

std::string CarName(const SpecialOrderV2& order)
{
    const Economy::CarModelDefV2* model = Model(order);
    return model && model->Usable() ? NamesV2::Car(model->ourCarId) : order.modelId;
}

double HoursLeft(const SpecialOrderV2& order)
{
    return std::max((order.deadlineMinute - Now()) / 60, 0.0);
}

static bool CanBeDelivered(const SceneObject& car, const SpecialOrderV2& order,
                           const Economy::CarModelDefV2& model)
{
    const CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
    return info.hasV2State && !info.isInCar && car.Get<CarCustomization>()->CarId == model.ourCarId &&
           Economy::SpecialOrdersV2::Matches(order, &model, info.carMileage, info.v2IsWreck) &&
           !Hearthforge::ServiceBay::Holding(&car);
}

Match BestMatch(const SpecialOrderV2& order)
{
    Match best;
    const Economy::CarModelDefV2* model = Model(order);
    const ShowroomParkingSpots* showroom = ShowroomParkingSpots::instance.Get();
    if (!model || !showroom)
        return best;
    for (SceneObject* car : showroom->GetOwnedCars()) {
        if (!CanBeDelivered(*car, order, *model))
            continue;
        CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
        info.RefreshV2Value();
        const int32_t payout =
            Economy::SpecialOrdersV2::Payout(EconomyService::Profile(), *model, info.carRealPriceGold);
        if (payout > best.payout)
            best = {car, payout};
    }
    return best;
}

int32_t UsualPayout(const SpecialOrderV2& order)
{
    constexpr double Little = 0.2; // of damage, wear, dirt and missing fuel
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    const Economy::CarModelDefV2* model = Model(order);
    if (!model)
        return 0;
    Economy::CarStateV2 good{.fuel = Little, .dirt = Little};
    good.SetDamage(Little);
    good.SetPaint(Little);
    return Economy::SpecialOrdersV2::Payout(profile, *model,
                                            Economy::CarValueV2::Value(profile, model->max, good));
}

bool AsksFor(const Economy::MarketCarV2& offered)
{
    const auto order = Current();
    return order && Economy::SpecialOrdersV2::Matches(*order, offered.model, offered.km, offered.isWreck);
}

// --- its end -----------------------------------------------------------------------------------------------

// The car goes last: what stands in the world doesn't come back with the save.
std::optional<int32_t> Deliver(const Match& shown)
{
    const auto order = Current();
    Match match = order ? BestMatch(*order) : Match();
    if (!match.car || match.car != shown.car)
        return {};
    match.payout = shown.payout; // the car has gathered dust while he read
    const int32_t carId = match.car->Get<CarCustomization>()->CarId;
    const int32_t value = match.car->Get<CarInfoRandomizer>()->carRealPriceGold;
    AllOrNothing delivery;
    Deeds::Count(CountersV2::Requests);
    End();
    if (!SaleV2::Complete(*match.car, match.payout, "request"))
        return {};
    delivery.Keep();
    Telemetry::EconV2Action("request_delivered", {.carId = carId,
                                                  .modelId = order->modelId,
                                                  .amount = match.payout,
                                                  .currency = "coins",
                                                  .value = value});
    return match.payout;
}

void Extend()
{
    auto order = Load();
    if (!order)
        return;
    order->deadlineMinute += 60.0 * EconomyService::Profile().orders.requests.extendHours;
    Save(*order);
    Telemetry::EconV2Action("request_extended", {.modelId = order->modelId});
    Prefs::Save();
}

}
