#include "state/NamesV2.h"

#include "economy/CarCatalogV2.h"
#include "economy/MarketLocation.h"
#include "engine/text/Texts.h"
#include "meta/WorkerKind.h"
#include "state/EconomyService.h"
#include "state/cars/CarsInfo.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>

using Hearthforge::CarsInfo;

namespace {

struct Name {
    std::string_view term;
    std::string_view english;

    std::string Text() const { return Texts::Get(term, english); }
};
struct FeatureName {
    std::string_view key;
    Name name;
};

constexpr Name markets[] = {
    {"V2_Market_town", "Village Town"},    {"V2_Market_main", "City Market"},
    {"V2_Market_city", "Town Market"},     {"V2_Market_scrapyard", "Scrapyard"},
    {"V2_Market_auction", "Auction Hall"}, {"V2_Market_highlands", "Dockyard Market"},
};
static_assert(std::size(markets) == size_t(Economy::MarketLocation::Count));
constexpr FeatureName features[] = {
    {"client.instant", {"V2_System_clientInstant", "Call a Buyer"}},
    {"wheel", {"V2_System_wheel", "Prize Wheel"}},
    {"orders", {"V2_System_orders", "Special Requests"}},
    {"race", {"V2_System_race", "Sprint Strip"}},
    {"billboards", {"V2_System_billboards", "Billboards"}},
    {"sealedCar", {"V2_System_sealedCar", "Sealed Car"}},
    {"daily", {"V2_System_daily", "Daily Bonus"}},
};
constexpr std::string_view tiers[] = {"Common",    "Uncommon", "Rare",     "Epic",
                                      "Legendary", "Sealed",   "Exclusive"};

}

// The last one stands for all others.
template <class Rows>
static const auto& At(const Rows& rows, int32_t index)
{
    return rows[index >= 0 && size_t(index) < std::size(rows) ? size_t(index) : std::size(rows) - 1];
}

static const Economy::CarModelDefV2* ModelV2(int32_t carId)
{
    if (carId < 0 || !EconomyService::IsV2())
        return nullptr;
    return Economy::CarCatalogV2::FindByCarId(EconomyService::Catalog(), carId);
}

std::string NamesV2::Car(int32_t carId)
{
    if (const auto* model = ModelV2(carId); model && !model->displayName.empty())
        return model->displayName;
    const auto* row = CarsInfo::Row(carId);
    return row ? row->CarName : "";
}

int32_t NamesV2::Year(int32_t carId)
{
    if (const auto* model = ModelV2(carId); model && model->year > 0)
        return model->year;
    const auto* row = CarsInfo::Row(carId);
    return row ? row->Year : 0;
}

std::string NamesV2::Drive(std::string_view propulsion)
{
    return Texts::GetOrTerm(propulsion == "FWD"   ? "Front-wheel drive"
                            : propulsion == "RWD" ? "Rear-wheel drive"
                            : propulsion == "AWD" ? "All-wheel drive"
                                                  : propulsion);
}

std::string NamesV2::Market(int32_t location)
{
    return At(markets, location).Text();
}

std::string NamesV2::HillScrapyard()
{
    return Texts::Get("V2_Market_hillScrapyard", "Ridge Scrapyard");
}

std::string NamesV2::Worker(int32_t worker)
{
    const WorkersV2::WorkerKind& kind = At(WorkersV2::WorkerKind::All(), worker);
    return Texts::Get(kind.roleTerm, kind.role);
}

std::string NamesV2::Tier(Economy::TierV2 tier)
{
    return Texts::Get(fmt::format("V2_Tier_{}", Economy::TiersV2::Letter(tier)), tiers[size_t(tier)]);
}

std::string NamesV2::Feature(std::string_view key)
{
    const auto found = std::ranges::find(features, key, &FeatureName::key);
    return found == std::end(features) ? std::string(key) : found->name.Text();
}
