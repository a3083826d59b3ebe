// What a tyre holds, whether its wheel rolls, spins or is locked.
//
// The rubber bends before it slips: how far it is bent, in parts of the way rolled, is what drives and steers
// a car, and what holds it in place while it stands. Each step is solved backwards from its end, so it stays
// calm whatever the step's length.
#pragma once

#include "engine/core/Math.h"

class Tyre {
public:
    // The wheel in this step. First of each pair: ahead; second: to the right.
    struct Load {
        float radius;
        float inertia;     // kg m², of the wheel and of all that turns with it
        float load;        // newtons that it carries
        Vec2 grip;         // how much of them it can hold
        Vec2 groundSpeed;  // of the hub over the ground, m/s
        float motorTorque; // newton metres
        float brakeTorque;
        float mostSlip; // helpers hold back what would make it slip more, in parts of the speed
    };

    // Newtons on the hub; the turning speed in radians a second becomes that at the end of the step.
    Vec2 Step(const Load& wheel, float& turningSpeed, float seconds);
    void Rest() { bent = Vec2(0); }

    // Over 1 it slides.
    float Slide() const;
    Vec2 Bent() const { return bent; }

private:
    struct Push {
        Vec2 force;
        Vec2 bent;
    };
    Push Solve(const Load& wheel, const Vec2& slipping, const Vec2& giving, float rolling,
               float seconds) const;

    Vec2 bent{0};
};
