// Who is inside which trigger.
//
// A visitor is an object with its solid colliders, or with its triggers: the two count apart. Bodies and
// characters visit, and triggers that they carry are visited by everything. Somebody leaves by moving or by
// being moved, never by being switched off: what is off at the end of a frame is forgotten in silence and
// comes in afresh when it is on again. Visits of which no component wants to know aren't kept.
#pragma once

class Collider;

class TriggerVisits {
public:
    static void NoteMoved(Collider& collider); // moved, or switched on
    static void Look();                        // after each step
    static void ForgetWhatIsOff();             // at the end of a frame
};
