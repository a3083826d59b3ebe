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

static constexpr auto Daytime = Destination::Hours::Daytime, Always = Destination::Hours::Always,
                      OfMarket = Destination::Hours::OfMarket;
static constexpr const char *Wash = "Wash your car and Increase your Car Selling Value!",
                            *Buy = "Buy used & new cars from the market!",
                            *Test = "Test your car's speed and performance!";

static constexpr Destination all[]{
    {"dealership", "DealershipMinimap", "DEALERSHIP", "Sell your cars & Decorate your Dealership!",
     "DealershipImg", "Dealership", Daytime},
    {"home", "Home", "HOME", "Take a nap in your home sweet home!", "HomeImg", "Home"},
    {"gas", "GasStationMinimap", "GAS STATION",
     "Refill your Car Gas Tank and Increase your Car Selling Value!", "GasStationImg", "GasStation"},
    {"town", "NeighbourHoodMinimap", "Neighbourhood",
     "You can search for cars in the neighbourhood to buy them from private person.", "NeighbourhoodImg",
     "Neighbourhood", OfMarket, MarketLocation::Town},
    {"wash", "CarWashMinimap", "CAR WASH", Wash, "CarWashImg", "CarWash"},
    {"repair",
     "CarRepairMinimap",
     "Car Repair Garage",
     "Repair your car and Increase your Car Selling Value!",
     "CarRepairImg",
     "CarRepair",
     Daytime,
     {},
     LevelOf<Hearthforge::LiftStationSpot>,
     {},
     &Progress::CanRepair},
    {"tuning",
     "TuningGarageMinimap",
     "Car Tuning Garage",
     "Tune your car and Increase your Car Selling Value!",
     "CarTuningImg",
     "CarTuning",
     Daytime,
     {},
     LevelOf<Hearthforge::GarageSpot>,
     {},
     &Progress::CanTune},
    {"main_market", "CarMarketMinimap", "Car Market", Buy, "CarMarketImg", "MainMarket", OfMarket,
     MarketLocation::Main},
    {"speed_test", "SpeedTestMinimap", "Speed Test Track", Test, "SpeedTestImg", "SpeedTest"},
    {"auction", "AuctionHallMinimap", "Auction", "Bid on cars in the auction!", "AuctionImg", "Auction",
     OfMarket, MarketLocation::Auction, LevelOf<AuctionSpot>, LockedPlace::Auction},
    {"paint", "CarPaintMinimap", "Car Paint Garage", "Paint your car and repair the rust on your car!",
     "CarPaintImg", "CarPaint", Daytime},
    {"scrapyard", "ScrapyardMinimap", "Junkyard", "Buy cheap cars and repair them!", "JunkyardImg",
     "Scrapyard", OfMarket, MarketLocation::Scrapyard, LevelOf<Hearthforge::JunkyardSpot>,
     LockedPlace::Junkyard},
    {"race",
     "DragRaceMinimap",
     "DragRacing",
     Test,
     "DragRacingImg",
     "Race",
     Always,
     {},
     LevelOf<DragRacingSpot>,
     LockedPlace::DragRace},
    {"option_13", "AutomaticWashMinimap", "AUTOMATIC CAR WASH", Wash, "CarWashImg", "AutoWash", Daytime},
    {"option_14",
     "DriftMinimap",
     "Drift",
     "Test your car's drifting skills!",
     "DriftImg",
     "Drift",
     Always,
     {},
     LevelOf<DriftingSpot>,
     LockedPlace::Drift},
    {"city", "", "", Buy, nullptr, "TownMarket", OfMarket, MarketLocation::City},
    {"highlands", "", "", Buy, nullptr, "DockyardMarket", OfMarket, MarketLocation::Highlands,
     HighlandsLevel},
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
