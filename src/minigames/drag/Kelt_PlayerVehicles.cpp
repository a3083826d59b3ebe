#include "minigames/drag/Kelt_PlayerVehicles.h"

#include "engine/content/Content.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "minigames/drag/Kelt_API.h"
#include "minigames/drag/Kelt_Settings.h"

#include <fmt/format.h>

RECORD(PlayerVehicle)
{
    FIELD(CarId);
    FIELD(category);
    FIELD(price);
    FIELD(accelerationTime_0_100);
    FIELD(upgradedEngineEfficiency);
    FIELD(upgradedHandlingEfficiency);
    FIELD(upgradedSpeedEfficiency);
}
RECORD(Kelt_PlayerVehicles)
{
    FIELD(playerVehicles);
}
static const RecordAsset<Kelt_PlayerVehicles> asset("Kelt_PlayerVehicles");

Kelt_PlayerVehicles& Kelt_PlayerVehicles::Instance()
{
    static const auto record = Content::Load<Kelt_PlayerVehicles>("Kelt_PlayerVehicles");
    return *record;
}

static const std::vector<PlayerVehicle>& All()
{
    return Kelt_PlayerVehicles::Instance().playerVehicles;
}

static std::string OwnedKey(const PlayerVehicle& car)
{
    return fmt::format("Car{}", car.CarId);
}

namespace Kelt_API {

int32_t GetVehicle()
{
    const int32_t index = Prefs::GetInt(Kelt_Settings::Instance().vehicleKey);
    if (HasVehicle(index))
        return index;
    return Kelt_Settings::Instance().defaultSelectedVehicleIndex;
}

void SetVehicle(int32_t index)
{
    Prefs::SetInt(Kelt_Settings::Instance().vehicleKey, index);
}

bool HasVehicle(int32_t index)
{
    if (All().empty()) {
        Log::Error("The drag garage's list has no vehicles");
        return false;
    }
    if (index >= 0 && size_t(index) < All().size())
        return true;
    Log::Error("Vehicle {} is out of bounds: the drag garage has {}", index, All().size());
    SetVehicle(Kelt_Settings::Instance().defaultSelectedVehicleIndex);
    return false;
}

bool IsOwnedVehicle(int32_t index)
{
    return HasVehicle(index) && Prefs::Has(OwnedKey(All()[size_t(index)]));
}

void UnlockVehicle(int32_t index)
{
    if (HasVehicle(index))
        Prefs::SetInt(OwnedKey(All()[size_t(index)]), 1);
}

void LockVehicle(int32_t index)
{
    if (HasVehicle(index))
        Prefs::Delete(OwnedKey(All()[size_t(index)]));
}

void UnlockAllVehicles()
{
    for (const PlayerVehicle& car : All())
        Prefs::SetInt(OwnedKey(car), 1);
}

void LockAllVehicles()
{
    for (const PlayerVehicle& car : All())
        Prefs::Delete(OwnedKey(car));
}

}
