// The engine of a car: its revs, and what it hands to the gearbox.
#pragma once

struct Powertrain;

struct Engine {
    float revs = 0; // a minute
    bool isRunning = false;
    bool isGasCut = false;      // lets them climb no further
    float clutchInertia = 0.9f; // how slowly they follow a new gear, 0 to 1

    void Start(const Powertrain& engine, float blip); // the revs leap up once, in parts of all it has
    void Kill();

    // `turning` are the revs that the wheels ask for; with a clutch of 0 the engine turns freely, and in
    // first gear it slips until the car is fast enough. Returns the part of its greatest torque that arrives
    // behind the clutch.
    float Step(const Powertrain& engine, float throttle, float clutch, float turning, bool isFirstGear,
               float seconds);

    float blipLeft = 0; // seconds
    float engaged = 0;  // how far the clutch has come together
};
