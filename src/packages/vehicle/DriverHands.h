// The player's hands and feet at the wheel: keys, buttons on the screen, a tilted device, a steering wheel or
// a stick.
//
// Whatever is pressed goes over into pedals and wheel little by little, as feet and hands do.
#pragma once

#include "packages/vehicle/CarInputs.h"

#include <cstdint>

enum class DrivingControls : uint8_t { Buttons, Tilt, SteeringWheel, Stick };

namespace DriverHands {

struct Settings {
    DrivingControls controls = DrivingControls::Buttons;
    float sensitivity = 3.25f; // how fast the wheel turns, in full turns a second
    float gravity = 3.25f;     // how fast it comes back
    bool isGasGradual = true;
    bool isBrakeGradual = true;
    bool showsMiles = false;
};
extern Settings settings;

// Things on the screen and the device tell what they are moved to; it counts for the frame that comes.
void Press(const CarInputs& pedals);
void Tilt(float part); // -1 to 1

CarInputs Now();

// From the wheel, until he presses something again; the car brakes meanwhile.
void TakeOff();
bool AreOff();

// Speeds as he wants to read them.
inline float InHisUnit(float kilometres)
{
    return settings.showsMiles ? kilometres * 0.621371f : kilometres;
}
inline const char* UnitName()
{
    return settings.showsMiles ? "MPH" : "KMH";
}

}
