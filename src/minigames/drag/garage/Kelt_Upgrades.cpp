#include "minigames/drag/garage/Kelt_Upgrades.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "minigames/drag/Kelt_LaunchGripController.h"
#include "minigames/drag/Kelt_PlayerVehicles.h"
#include "packages/vehicle/CarController.h"
#include "state/cars/CarCustomization.h"

#include <fmt/format.h>

#include <algorithm>

KIND(Kelt_Upgrades, Component) {}

std::string Kelt_Upgrades::PlayersName(std::string_view model)
{
    return fmt::format("Player_{}", model);
}

void Kelt_Upgrades::Load(std::string_view newSaveName)
{
    saveName = newSaveName;
    Apply();
}

std::string Kelt_Upgrades::KeyOf(CartItemType kind) const
{
    return fmt::format("{}_{}", saveName, NameOf(kind));
}

int32_t Kelt_Upgrades::Level(CartItemType kind) const
{
    return std::clamp(Prefs::GetInt(KeyOf(kind)), 0, Highest);
}

void Kelt_Upgrades::Raise(CartItemType kind)
{
    Prefs::SetInt(KeyOf(kind), std::min(Level(kind) + 1, Highest));
    Apply();
}

float Kelt_Upgrades::Factor(CartItemType kind) const
{
    const std::vector<PlayerVehicle>& cars = Kelt_PlayerVehicles::Instance().playerVehicles;
    const auto listed =
        std::ranges::find(cars, Get<Hearthforge::CarCustomization>()->CarId, &PlayerVehicle::CarId);
    const PlayerVehicle car = listed == cars.end() ? PlayerVehicle() : *listed;
    const float best = kind == CartItemType::Engine     ? car.upgradedEngineEfficiency
                       : kind == CartItemType::Handling ? car.upgradedHandlingEfficiency
                                                        : car.upgradedSpeedEfficiency;
    return 1 + (best - 1) * float(Level(kind)) / Highest;
}

void Kelt_Upgrades::Apply() const
{
    CarController& car = *Get<CarController>();
    car.engineFactor = Factor(CartItemType::Engine);
    car.SetTopSpeedFactor(Factor(CartItemType::Speed));
    if (Kelt_LaunchGripController* tyres = Get<Kelt_LaunchGripController>()) {
        tyres->gripLevel = 5; // the efficiency alone decides
        tyres->maxLevelGripEfficiency = Factor(CartItemType::Handling);
    }
}
