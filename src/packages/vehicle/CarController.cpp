#include "packages/vehicle/CarController.h"

#include "engine/core/Members.h"

KIND(CarController, Component)
{
    FIELD(maxEngineRPM);
}

Ref<CarController> CarController::ActivePlayerCar;
