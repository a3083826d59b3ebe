// What the town and the scenes of games hand to each other in the save.
#pragma once

#include "engine/prefs/Stored.h"

namespace MiniGameKeys {

// 1 when he comes back from there
inline constexpr Stored<int32_t> FromDragRace{"ComingFromDragRacing"};
inline constexpr Stored<int32_t> FromDrift{"ComingFromDrifting"};
inline constexpr Stored<int32_t> FromSpeedTest{"ComingFromSpeedTest"};

inline constexpr Stored<bool> IsOfficeOpen{"OfficeOpenMeanwhile"}; // he finds it so when he comes back

struct WayBack {
    std::string_view scene;
    const Stored<int32_t>& key;
};
inline constexpr WayBack WaysBack[] = {
    {"CityDay", FromDragRace}, {"DriftScene", FromDrift}, {"Speedway", FromSpeedTest}};

inline constexpr StoredText DragCar{"MyDragRaceCarString"};         // the id of an owned car
inline constexpr StoredText DragRival{"opponentDragRaceCarString"}; // a model: "car12"
inline constexpr Stored<int32_t> DragStake{"DragRaceBetPrice"};     // coins
inline constexpr Stored<int32_t> IsDragStakePaid{"DragRaceBetPaid", 1};

}
