// What a car can do, as its papers say: its driving is set up from these figures.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"

enum class DrivenWheels : int32_t { Front, Rear, All };

class CarFigures final : public Component {
    MEMBERS_BY_NAME

public:
    float mass = 1000;  // kg
    float power = 60;   // kW
    float torque = 120; // Nm
    int32_t gears = 5;
    DrivenWheels drivenWheels = DrivenWheels::Front;

    // What that comes to on a dry road.
    float topSpeed = 160;        // km/h
    float secondsToHundred = 13; // from standing to 100 km/h
    float brakingDistance = 45;  // from 100 km/h, in metres

    void CopyFrom(const CarFigures& other);
};

ENUM_NAMES(DrivenWheels, {"Front", DrivenWheels::Front}, {"Rear", DrivenWheels::Rear},
           {"All", DrivenWheels::All});
