#include "packages/vehicle/CarFigures.h"

#include "engine/core/Members.h"

KIND(CarFigures, Component)
{
    FIELD(mass);
    FIELD(power);
    FIELD(torque);
    FIELD(gears);
    FIELD(drivenWheels);
    FIELD(topSpeed);
    FIELD(secondsToHundred);
    FIELD(brakingDistance);
}
