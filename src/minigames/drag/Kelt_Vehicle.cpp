#include "minigames/drag/Kelt_Vehicle.h"

#include "engine/core/Members.h"
#include "packages/vehicle/CarController.h"

KIND(Kelt_Vehicle, Component)
{
    FIELD(isOpponent);
}

CarController& Kelt_Vehicle::Car() const
{
    return *Get<CarController>();
}
