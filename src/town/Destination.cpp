#include "town/Destination.h"

#include "engine/core/Find.h"
#include "market/AuctionSpot.h"
#include "market/MarketServiceV2.h"
#include "minigames/DragRacingSpot.h"
#include "minigames/DriftingSpot.h"
#include "services/GarageSpot.h"
#include "services/LiftStationSpot.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "town/JunkyardSpot.h"

#include <algorithm>
#include <iterator>
#include <string_view>

using Economy::MarketLocation;

template <class Spot>
static int32_t LevelOf()
{
    const Spot* spot = Find::First<Spot>(true);
    return spot ? spot->UnlockLevel : 0;
}

static int32_t HighlandsLevel()
{
    return MarketServiceV2::UnlockLevel(MarketLocation::Highlands);
}

using enum Destination::Hours;
static constexpr const char *Wash = "Wash your car and Increase your Car Selling Value!",
                            *Buy = "Buy used & new cars from the market!",
                            *Test = "Test your car's speed and performance!";

static constexpr Destination all[]{
    {
        .key = "dealership",
        .pin = "DealershipMinimap",
        .title = "DEALERSHIP",
        .subtitle = "Sell your cars & Decorate your Dealership!",
        .picture = "DealershipImg",
        .pictureV2 = "Dealership",
        .hours = Daytime,
    },
    {
        .key = "home",
        .pin = "Home",
        .title = "HOME",
        .subtitle = "Take a nap in your home sweet home!",
        .picture = "HomeImg",
        .pictureV2 = "Home",
    },
    {
        .key = "gas",
        .pin = "GasStationMinimap",
        .title = "GAS STATION",
        .subtitle = "Refill your Car Gas Tank and Increase your Car Selling Value!",
        .picture = "GasStationImg",
        .pictureV2 = "GasStation",
    },
    {
        .key = "town",
        .pin = "NeighbourHoodMinimap",
        .title = "Neighbourhood",
        .subtitle = "You can search for cars in the neighbourhood to buy them from private person.",
        .picture = "NeighbourhoodImg",
        .pictureV2 = "Neighbourhood",
        .hours = OfMarket,
        .market = MarketLocation::Town,
    },
    {
        .key = "wash",
        .pin = "CarWashMinimap",
        .title = "CAR WASH",
        .subtitle = Wash,
        .picture = "CarWashImg",
        .pictureV2 = "CarWash",
    },
    {
        .key = "repair",
        .pin = "CarRepairMinimap",
        .title = "Car Repair Garage",
        .subtitle = "Repair your car and Increase your Car Selling Value!",
        .picture = "CarRepairImg",
        .pictureV2 = "CarRepair",
        .hours = Daytime,
        .UnlockLevel = LevelOf<Hearthforge::LiftStationSpot>,
        .lock = &Progress::CanRepair,
    },
    {
        .key = "tuning",
        .pin = "TuningGarageMinimap",
        .title = "Car Tuning Garage",
        .subtitle = "Tune your car and Increase your Car Selling Value!",
        .picture = "CarTuningImg",
        .pictureV2 = "CarTuning",
        .hours = Daytime,
        .UnlockLevel = LevelOf<Hearthforge::GarageSpot>,
        .lock = &Progress::CanTune,
    },
    {
        .key = "main_market",
        .pin = "CarMarketMinimap",
        .title = "Car Market",
        .subtitle = Buy,
        .picture = "CarMarketImg",
        .pictureV2 = "MainMarket",
        .hours = OfMarket,
        .market = MarketLocation::Main,
    },
    {
        .key = "speed_test",
        .pin = "SpeedTestMinimap",
        .title = "Speed Test Track",
        .subtitle = Test,
        .picture = "SpeedTestImg",
        .pictureV2 = "SpeedTest",
    },
    {
        .key = "auction",
        .pin = "AuctionHallMinimap",
        .title = "Auction",
        .subtitle = "Bid on cars in the auction!",
        .picture = "AuctionImg",
        .pictureV2 = "Auction",
        .hours = OfMarket,
        .market = MarketLocation::Auction,
        .UnlockLevel = LevelOf<AuctionSpot>,
        .unlockType = LockedPlace::Auction,
    },
    {
        .key = "paint",
        .pin = "CarPaintMinimap",
        .title = "Car Paint Garage",
        .subtitle = "Paint your car and repair the rust on your car!",
        .picture = "CarPaintImg",
        .pictureV2 = "CarPaint",
        .hours = Daytime,
    },
    {
        .key = "scrapyard",
        .pin = "ScrapyardMinimap",
        .title = "Junkyard",
        .subtitle = "Buy cheap cars and repair them!",
        .picture = "JunkyardImg",
        .pictureV2 = "Scrapyard",
        .hours = OfMarket,
        .market = MarketLocation::Scrapyard,
        .UnlockLevel = LevelOf<Hearthforge::JunkyardSpot>,
        .unlockType = LockedPlace::Junkyard,
    },
    {
        .key = "race",
        .pin = "DragRaceMinimap",
        .title = "DragRacing",
        .subtitle = Test,
        .picture = "DragRacingImg",
        .pictureV2 = "Race",
        .UnlockLevel = LevelOf<DragRacingSpot>,
        .unlockType = LockedPlace::DragRace,
    },
    {
        .key = "option_13",
        .pin = "AutomaticWashMinimap",
        .title = "AUTOMATIC CAR WASH",
        .subtitle = Wash,
        .picture = "CarWashImg",
        .pictureV2 = "AutoWash",
        .hours = Daytime,
    },
    {
        .key = "option_14",
        .pin = "DriftMinimap",
        .title = "Drift",
        .subtitle = "Test your car's drifting skills!",
        .picture = "DriftImg",
        .pictureV2 = "Drift",
        .UnlockLevel = LevelOf<DriftingSpot>,
        .unlockType = LockedPlace::Drift,
    },
    {
        .key = "city",
        .pin = "",
        .title = "",
        .subtitle = Buy,
        .picture = nullptr,
        .pictureV2 = "TownMarket",
        .hours = OfMarket,
        .market = MarketLocation::City,
    },
    {
        .key = "highlands",
        .pin = "",
        .title = "",
        .subtitle = Buy,
        .picture = nullptr,
        .pictureV2 = "DockyardMarket",
        .hours = OfMarket,
        .market = MarketLocation::Highlands,
        .UnlockLevel = HighlandsLevel,
    },
};
static_assert(std::size(all) == size_t(Destination::Id::Count), "each destination has a row, in their order");
static_assert(
    [] {
        for (int32_t market = 0; market < int32_t(MarketLocation::Count); ++market)
            if (std::ranges::find(all, MarketLocation(market), &Destination::market) == std::end(all))
                return false;
        return true;
    }(),
    "each market is a destination");

const Destination& Destination::Of(Id id)
{
    return all[size_t(id)];
}

std::string Destination::Picture() const
{
    const std::string name = EconomyService::IsV2() ? std::string("CarTierIcoV2/") + pictureV2 + "Img"
                                                    : std::string("CarTierIco/") + picture;
    const Stored<int32_t>* building = key == std::string_view("home")         ? &Progress::HouseLevel
                                      : key == std::string_view("dealership") ? &Progress::DealershipLevel
                                                                              : nullptr;
    return building && building->Get() == 0 ? name + "0" : name; // a caravan, a hut
}

bool Destination::IsLocked() const
{
    const Stored<int32_t>* isOpen = unlockType ? &PlaceLock::Of(*unlockType).isOpen : lock;
    if (!UnlockLevel || (isOpen && isOpen->Exists()))
        return false;
    return !EconomyService::IsV2() || Progress::Level() < UnlockLevel();
}
