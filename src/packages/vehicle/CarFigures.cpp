/*
 * Makes a car's figures known by name and copies them between cars; a new figure belongs in both
 * lists, or CarController::PrepareLike would set up a car with its old value.
 */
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

void CarFigures::CopyFrom(const CarFigures& other)
{
    mass = other.mass;
    power = other.power;
    torque = other.torque;
    gears = other.gears;
    drivenWheels = other.drivenWheels;
    topSpeed = other.topSpeed;
    secondsToHundred = other.secondsToHundred;
    brakingDistance = other.brakingDistance;
}
