// A car in a drag race, as all others see it: how it drives, and how well it was started and shifted.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "minigames/drag/Kelt_RaceStats.h"

#include <string>

class CarController;

class Kelt_Vehicle : public Component {
    MEMBERS_BY_NAME

public:
    bool isOpponent = false;
    Kelt_RaceStats raceStats; // set when it crosses the line
    std::string vehicleNickname;
    // Under which the save has what the drag garage did to it
    std::string vehicleSaveNameForPlayer, vehicleSaveNameForAIOpponent;

    ControlState controlState = ControlState::Disabled;
    ShiftQuality shiftQuality = ShiftQuality::Perfect;
    LaunchQuality launchQuality = LaunchQuality::Perfect;
    float speed = 0; // km/h
    int32_t gear = 1;
    bool gearN = true;
    float rpm = 0, maxrpm = 0;
    float optimalLaunchRPM = 5500, optimalGearRPM = 7000;
    float time = 0;     // seconds since the start
    float distance = 0; // metres
    float timeTo100kmh = 0;
    bool perfectRPMToShift = false, goodRPMToShift = false;
    float timeToBreakEngine = 5; // seconds at its limit that the engine still bears
    bool engineBlown = false;
    bool ESPEngaged = false; // a driven wheel slips
    float progress = 0;      // along the strip, 0 to 1

    Event<ShiftQuality> onShifted;
    Event<LaunchQuality> onLaunched;

    CarController& Car() const;

protected:
    Kelt_Vehicle() = default;
};
