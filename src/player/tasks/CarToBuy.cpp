#include "player/tasks/CarToBuy.h"

#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "market/LaptopBuyV2.h"
#include "meta/Deeds.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "startup/QorPlayerPref.h"
#include "state/EconomyService.h"
#include "state/PlayerStats.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCars.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DealershipDoor.h"

#include <algorithm>

namespace Hearthforge {

static int32_t AskedBy(const SellerCarSpawn& seller)
{
    return seller.v2Car ? seller.v2Car->ask : seller.car_container->Get<CarInfoRandomizer>()->carNormalPrice;
}

static bool HasAgreed(const SellerCarSpawn& seller)
{
    return seller.hasAgreed || seller.v2OfferAccepted || seller.V2PriceLocked();
}

// Nobody looks under a bonnet twice, or haggles about a price that is agreed.
static bool IsFor(std::string_view deed, const SellerCarSpawn& seller)
{
    if (deed == Deeds::Inspection)
        return !seller.car_container->Get<CarInfoRandomizer>()->carHasBeenInspected;
    return AskedBy(seller) <= QorPlayerPref::Money.Get() &&
           !(deed == Deeds::TalkToSeller && HasAgreed(seller));
}

// Behind the door, as long as that is shut.
static SceneObject* Laptop()
{
    const ShowroomParkingSpots* office = ShowroomParkingSpots::instance.Get();
    if (office && !office->DealershipOpen && DealershipDoor::Instance)
        return DealershipDoor::Instance->DoorMesh.Get();
    return ItemScript::FirstOf(ItemType::Computer);
}

SceneObject* CarToBuy::AtLaptop(std::string_view deed)
{
    const std::optional<int32_t> price = EconomyService::IsV2() ? LaptopBuyV2::CheapestPrice() : 0;
    const bool doesAnyCar = deed == Deeds::CarBought || deed == Deeds::AnyCar;
    return doesAnyCar && price && *price <= QorPlayerPref::Money.Get() ? Laptop() : nullptr;
}

// In the second economy its cars cost less than those farther away.
static SceneObject* NearerLaptop(std::string_view deed, const SceneObject& market)
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    SceneObject* laptop = hero && EconomyService::IsV2() ? CarToBuy::AtLaptop(deed) : nullptr;
    const auto away = [hero](const SceneObject& place) {
        return glm::distance(hero->Object().Position(), place.Position());
    };
    return laptop && away(*laptop) < away(market) ? laptop : nullptr;
}

// The laptop has the cheapest cars of the second economy, but on some days none for less than `Surely`.
bool CarToBuy::IsBeyondMeans()
{
    constexpr int32_t Hardly = 8600, Surely = 11000; // coins for which one finds a car
    const int32_t money = QorPlayerPref::Money.Get();
    if (!OwnedCars::Ids().empty() || money >= Surely)
        return false;
    return money < Hardly ||
           (EconomyService::IsV2() && money < LaptopBuyV2::CheapestPrice().value_or(Surely));
}

// A wreck takes another heap of money before it can leave.
static bool CanHeMend(const SellerCarSpawn& seller)
{
    return AskedBy(seller) + ServicePrices::Repair(seller.car_container.Get()) <= QorPlayerPref::Money.Get();
}

SceneObject* CarToBuy::BesideHim(std::string_view deed)
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    SceneObject* best = nullptr;
    float nearest = 60; // m, as far as one sees over a market
    for (const SellerCarSpawn* seller : Find::All<SellerCarSpawn>()) {
        const float away =
            hero ? glm::distance(seller->Object().Position(), hero->Object().Position()) : nearest;
        if (away < nearest && seller->HasCarForSale() && IsFor(deed, *seller) &&
            (!seller->isJunkYard || CanHeMend(*seller))) {
            nearest = away;
            best = seller->car_container.Get();
        }
    }
    return best;
}

bool CarToBuy::IsAgreedBesideHim()
{
    constexpr float Beside = 15; // m
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    return hero && std::ranges::any_of(Find::All<SellerCarSpawn>(), [hero](const SellerCarSpawn* seller) {
               return glm::distance(seller->Object().Position(), hero->Object().Position()) < Beside &&
                      seller->HasCarForSale() && HasAgreed(*seller) && IsFor(Deeds::CarBought, *seller);
           });
}

SceneObject* CarToBuy::Near(const SceneObject& market, std::string_view deed)
{
    if (SceneObject* nearer = NearerLaptop(deed, market))
        return nearer;
    static int32_t day = -1, money = 0; // when nobody there had a car for him

    SceneObject* best = nullptr;
    float nearest = 2 * MarketSize;
    bool isAnyThere = false, isAnyComing = false;
    const int32_t purse = QorPlayerPref::Money.Get();
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    const bool isHeThere = hero && glm::distance(hero->Object().Position(), market.Position()) < MarketSize;
    const Vec3 from = (isHeThere ? hero->Object() : market).Position();
    for (const SellerCarSpawn* seller : Find::All<SellerCarSpawn>()) {
        if (glm::distance(seller->Object().Position(), market.Position()) >= MarketSize)
            continue;
        isAnyComing = isAnyComing || seller->IsSpawning();
        if (!seller->HasCarForSale())
            continue;
        isAnyThere = true;
        const float away = glm::distance(seller->Object().Position(), from);
        if (away < nearest && IsFor(deed, *seller)) {
            nearest = away;
            best = seller->car_container.Get();
        }
    }
    SceneObject* laptop = AtLaptop(deed);
    if (best || isAnyComing || !laptop)
        return best;
    if (isAnyThere) {
        day = PlayerStats::Day();
        money = purse;
    }
    return day == PlayerStats::Day() && purse <= money ? laptop : nullptr;
}

}
