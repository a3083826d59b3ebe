#include "hud/NeedsDriver.h"

#include "engine/core/Members.h"
#include "packages/vehicle/CarController.h"

KIND(NeedsDriver, Component)
{
    FIELD(hint);
    FIELD(why);
}

void NeedsDriver::OnEnabled()
{
    const bool isDriving = bool(CarController::ActivePlayerCar);
    hint->SetActive(isDriving);
    why->SetActive(!isDriving);
}
