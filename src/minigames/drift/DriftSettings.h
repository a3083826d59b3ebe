// How drifts are scored.
#pragma once

#include <string>
#include <vector>

struct DriftMessage {
    std::string message; // a term
    float points = 0;    // raw ones at which it is called out
};

struct DriftSettings {
    float minSpeed = 50; // km/h, as are all speeds here
    float minAngle = 20; // degrees
    float pointsPerSecond = 500;
    float completeWaitTime = 2;   // seconds without a slide after which the points are safe
    float failCollisionForce = 5; // m/s
    float failSpeed = 10;         // below it while he waits, they are lost
    float multiplierIncreaseRate = 3;
    float multiplierDecreaseRate = 0.5f;
    float multiplierIncrementValue = 0.1f;
    float maxMultiplierValue = 10;
    std::vector<DriftMessage> messages;
};
