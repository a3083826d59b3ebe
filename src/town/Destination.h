// The places to which bus and taxi go, and about which the map's card tells: one row for each, in
// Destination.cpp.
#pragma once

#include "economy/MarketLocation.h"
#include "engine/prefs/Stored.h"
#include "town/PlaceLock.h"

#include <cstdint>
#include <optional>
#include <string>

struct Destination {
    enum class Id : int32_t {
        Dealership,
        Home,
        GasStation,
        Neighbourhood,
        CarWash,
        CarRepair,
        CarTuningGarage,
        CarMarket,
        SpeedTest,
        Auction,
        CarPaint,
        Junkyard,
        DragRace,
        AutomaticCarWash,
        Drifting,
        TownMarket,
        DockyardMarket,
        Count
    };
    enum class Hours { Always, Daytime, OfMarket };

    const char* key; // in reports
    const char* pin; // on the map
    const char* title;
    const char* subtitle;
    const char* picture;   // of the first economy
    const char* pictureV2; // of the second one
    Hours hours = Hours::Always;
    std::optional<Economy::MarketLocation> market = {}; // also names it in the second economy
    int32_t (*UnlockLevel)() = nullptr;
    std::optional<LockedPlace> unlockType = {}; // what opens it earlier; none: only its level does
    const Stored<int32_t>* lock = nullptr;      // there once its level has opened it

    static const Destination& Of(Id id);

    std::string Picture() const; // as the place looks by now
    bool IsLocked() const;       // in the second economy the level alone opens it
};
