#include "hud/GearButtons.h"

#include "engine/core/Handlers.h"
#include "packages/vehicle/CarController.h"

static void Shift(void (CarController::*change)())
{
    if (CarController* car = CarController::ActivePlayerCar.Get())
        (car->*change)();
}

KIND(GearButtons, Component)
{
    HANDLER(ShiftUp, Shift(&CarController::ShiftUp));
    HANDLER(ShiftDown, Shift(&CarController::ShiftDown));
}
