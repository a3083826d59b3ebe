// The cars that the drag garage sells.
#pragma once

#include "engine/core/ValueTypes.h"

#include <vector>

enum class CarCategory : int32_t { A, B, C, D, E, F };
ENUM_NAMES(CarCategory, {"A", CarCategory::A}, {"B", CarCategory::B}, {"C", CarCategory::C},
           {"D", CarCategory::D}, {"E", CarCategory::E}, {"F", CarCategory::F});

struct PlayerVehicle {
    int32_t CarId = 0; // the model
    CarCategory category = CarCategory::A;
    int32_t price = 0;                     // coins
    float accelerationTime_0_100 = 0;      // seconds, as measured
    float upgradedEngineEfficiency = 1.2f; // what all upgrades of a kind come to
    float upgradedHandlingEfficiency = 1.2f;
    float upgradedSpeedEfficiency = 1.2f;
};

struct Kelt_PlayerVehicles {
    std::vector<PlayerVehicle> playerVehicles;

    void AddNewVehicle(const PlayerVehicle& added) { playerVehicles.push_back(added); }

    static Kelt_PlayerVehicles& Instance();
};
