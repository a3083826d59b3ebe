#include "minigames/drag/garage/Kelt_VehicleStats.h"

#include "engine/core/SceneObject.h"
#include "minigames/drag/garage/Kelt_Upgrades.h"
#include "packages/vehicle/CarFigures.h"

#include <algorithm>
#include <cmath>

Kelt_VehicleStats::Kelt_VehicleStats(const SceneObject& car)
{
    constexpr float MostPower = 1200, ShortestSprint = 2.4f, Fastest = 420; // kW, seconds, km/h
    const CarFigures& figures = *car.Get<CarFigures>();
    const Kelt_Upgrades& upgrades = *car.Get<Kelt_Upgrades>();
    const float engine = upgrades.Factor(CartItemType::Engine);
    const float tyres = upgrades.Factor(CartItemType::Handling);
    const float speed = upgrades.Factor(CartItemType::Speed);
    // Roots, or a small car's bars would be empty
    normalizedEngine = std::min(std::sqrt(figures.power / MostPower) * engine, 1.0f);
    normalizedAcceleration =
        std::min(std::sqrt(ShortestSprint / figures.secondsToHundred) * engine * tyres, 1.0f);
    normalizedSpeed = std::min(figures.topSpeed * speed / Fastest, 1.0f);
}
