// The condition of one car of the second economy.
#pragma once

#include "economy/PartsV2.h"

namespace Economy {

struct CarStateV2 {
    PartsV2 body;     // damage
    PartsV2 coat;     // paint wear
    double fuel = 0;  // the missing share of the tank
    double dirt = 0;  // 0 clean to 1
    double bonus = 0; // coins on top of the car's value

    bool operator==(const CarStateV2&) const = default;

    double Damage() const { return body.Mean(); }
    double Paint() const { return coat.Mean(); }
    void SetDamage(double mean) { body = PartsV2::WithMean(body, mean); }
    void SetPaint(double mean) { coat = PartsV2::WithMean(coat, mean); }

    double DialSum() const { return body.Mean() + coat.Mean() + fuel + dirt; }
    double Condition() const { return PartsV2::Clamp01(1 - DialSum() * 0.25); } // 1 is as new
};

}
