// The places to which bus and taxi go, by the numbers of the map's card.
#pragma once

#include "economy/MarketLocation.h"
#include "engine/prefs/Stored.h"

#include <cstdint>
#include <optional>
#include <string>

struct Destination {
    enum class Hours { Always, Daytime, OfMarket };

    const char* key; // in reports
    const char* title;
    const char* subtitle;
    const char* picture;   // of the first economy
    const char* pictureV2; // of the second one
    Hours hours = Hours::Always;
    std::optional<Economy::MarketLocation> market = {}; // also names it in the second economy
    const Stored<int32_t>* lock = nullptr;              // there once it is open
    int32_t (*UnlockLevel)() = nullptr;
    int32_t unlockType = -1; // of the popup that opens it earlier; -1: only its level does

    static const Destination* Of(int32_t option); // none for an unknown one
    static constexpr int32_t Home = 1;

    std::string Picture() const; // as the place looks by now
    bool IsLocked() const;       // in the second economy the level alone opens it
};
