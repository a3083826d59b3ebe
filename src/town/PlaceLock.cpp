/*
 * Holds the table of the places that open by level, advert or gems, and hands out a row by its
 * LockedPlace. The rows are fixed when the program is built, but they refer to stored progress and
 * to price functions, so what changes during play is read through them. Two checks stop the build
 * if a row or a needed entry is missing.
 */
#include "town/PlaceLock.h"

#include "state/GlobalFunctions.h"
#include "state/Progress.h"

#include <algorithm>
#include <iterator>

// Rows stand in the order of LockedPlace, as Of uses its value as the index: Junkyard is 2 and so
// the third row. Gems is a function, called when the price is wanted, while advertsNeeded is a
// plain number.
static constexpr PlaceLock locks[]{
    {
        .title = "Auction",
        .picture = "AuctionImg",
        .feature = "auction",
        .isOpen = Progress::CanBid,
        .news = PanelId::Panel_AuctionUnlocked,
        .adverts = {"AuctionVideosPlayed"},
        .advertsNeeded = GlobalFunctions::AuctionVideosToUnlock,
        .Gems = GlobalFunctions::AuctionGemsToUnlock,
        .placement = "unlock_auction",
        .message = "Auction Successfully Unlocked!",
        .titleV2 = "Auction Hall",
    },
    {
        .title = "Drag Race",
        .picture = "DragRacingImg",
        .feature = "drag",
        .isOpen = Progress::CanRace,
        .news = PanelId::Panel_DragRaceUnlocked,
        .adverts = {"DragRacingVideosPlayed"},
        .advertsNeeded = GlobalFunctions::DragRaceVideosToUnlock,
        .Gems = GlobalFunctions::DragRaceGemsToUnlock,
        .placement = "unlock_drag",
        .message = "Drag Racing Successfully Unlocked!",
    },
    {
        .title = "Junkyard",
        .picture = "JunkyardImg",
        .feature = "junkyard",
        .isOpen = Progress::CanScrap,
        .news = PanelId::Panel_JunkyardUnlocked,
        .adverts = {"JunkyardVideosPlayed"},
        .advertsNeeded = GlobalFunctions::JunkyardVideosToUnlock,
        .Gems = GlobalFunctions::JunkyardGemsToUnlock,
        .placement = "unlock_junkyard",
        .message = "Junkyard Successfully Unlocked!",
        .titleV2 = "Scrapyard",
        .newsTitleV2 = "Scrapyard unlocked!",
    },
    {
        .title = "Drift",
        .picture = "DriftImg",
        .feature = "drift",
        .isOpen = Progress::CanDrift,
        .news = PanelId::Panel_DriftingUnlocked,
        .adverts = {"DriftingVideosPlayed"},
        .advertsNeeded = GlobalFunctions::DriftingVideosToUnlock,
        .Gems = GlobalFunctions::DriftingGemsToUnlock,
        .placement = "unlock_drift",
        .message = "Drifting Successfully Unlocked!",
    },
};
// Compares the number of rows only. Two swapped rows would still build, so a new row has to go
// where its value stands in the enum.
static_assert(std::size(locks) == size_t(LockedPlace::Count), "each locked place has a row, in their order");
// An entry left out of a row becomes null, zero or empty, which is caught here. isOpen is a
// reference and can't be left out at all; titleV2 and newsTitleV2 may stay null.
static_assert(std::ranges::all_of(locks,
                                  [](const PlaceLock& lock) {
                                      return lock.title && lock.picture && lock.feature &&
                                             lock.news != PanelId{} && !lock.adverts.key.empty() &&
                                             lock.advertsNeeded > 0 && lock.Gems && lock.placement &&
                                             lock.message;
                                  }),
              "nothing is left out");

// The place must be a real one: Count is one past the last row.
const PlaceLock& PlaceLock::Of(LockedPlace place)
{
    return locks[size_t(place)];
}
