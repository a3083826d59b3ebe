// What the driver of a car wants, whoever he is.
#pragma once

struct CarInputs {
    float throttle = 0; // 0 to 1, as all but the steering
    float brake = 0;
    float steering = 0; // -1 left, 1 right
    float handbrake = 0;
    float boost = 0;
    float clutch = 0; // pressed: the engine turns freely
};
