// Engine, gears, brakes, tyres and wind of a car, found so that it does what its papers say.
#pragma once

#include <vector>

class CarFigures;

struct Powertrain {
    static constexpr float WheelInertia = 1.2f; // kg m²
    static constexpr float ShiftDelay = 0.35f;  // seconds, with which the papers were written

    float idleRevs = 850; // a minute, as all revs here
    float maxRevs = 6500;
    float peakRevs = 4000;     // of the torque
    float maxTorque = 120;     // newton metres
    bool isElectric = false;   // full torque from standing, then full power
    std::vector<float> ratios; // turns of the engine for one of the wheels, first gear first
    float grip = 1;            // of the tyres, in parts of what they carry
    float pullingGrip = 1;     // more of it ahead, for those who start like rockets
    float brakeTorque = 2000;  // of all wheels together
    float drag = 0.5f;         // newtons at 1 m/s, growing with its square
    float frontShare = 0.5f;   // of the weight while it stands

    static Powertrain For(const CarFigures& figures, float wheelRadius, float wheelbase);

    // Of what turns with one of the driven wheels, in kg m².
    float Inertia(float ratio, float drivenWheels) const;
    float TorqueShare(float revs) const;                          // of the greatest torque
    int GearAbove(int gear, float revs, float lowestRevs) const;  // the highest in which they stay over those
    int GearBelow(int gear, float revs, float highestRevs) const; // the lowest in which they stay under those
    float LaunchRevs(float throttle) const;                       // to which the clutch lets the engine climb
};
