// What keeps a place of the town shut until its level, and what opens it earlier: one row for each, in
// PlaceLock.cpp.
//
// A new one is a value here, a row there, and a LockedSpot that names it.
#pragma once

#include "engine/prefs/Stored.h"
#include "ui/panels/PanelId.h"

#include <cstdint>

enum class LockedPlace : int32_t { Auction, DragRace, Junkyard, Drift, Count };

struct PlaceLock {
    static const PlaceLock& Of(LockedPlace place);

    const char* title;
    const char* picture;
    const char* feature; // in reports
    const Stored<int32_t>& isOpen;
    PanelId news;            // its level is reached
    Stored<int32_t> adverts; // watched for it
    int32_t advertsNeeded;
    int32_t (*Gems)();
    const char* placement; // of these adverts
    const char* message;   // once it is paid

    // Where the second economy's map has another name for the place.
    const char* titleV2 = nullptr;
    const char* newsTitleV2 = nullptr;
};
