// Drives a car down the strip. The player revs and shifts, the computer does both by itself; each start and
// each shift is graded by the revs at that moment, and the better it is the longer the push that follows.
#pragma once

#include "minigames/drag/Kelt_Vehicle.h"

class Kelt_Player final : public Kelt_Vehicle {
    MEMBERS_BY_NAME

public:
    float rivalsEngine = 1; // how much stronger it is than the player's

    void Initialize();
    void RestoreAndReload(); // as before the start, also after its engine broke
    void ShiftUp();
    void ShiftDown();
    void SaveStats();

protected:
    void OnEnabled() override;
    void OnFrame() override;
    void OnPhysicsStep() override;

private:
    void ReadCar();
    void Inputs();
    void OnShift();
    void OnLaunch();
    void ShiftByItself();
    void CheckTraction();
    void ShowShift();
    void WearEngine(float seconds);
    void BreakEngine();
    void Push(float seconds);
    ShiftQuality Grade(float revs, float ideal);

    bool initialized = false;
    float savedUpRpm = 0; // when the player asked for the next gear
    ControlState controlStateOld = ControlState::Disabled;
    int32_t gearOld = 1;
    bool gearNOld = true;
    float pushLeft = 0; // seconds
    Vec3 spawnPosition{0}, lastPosition{0};
};

namespace Kelt_GearShiftRPMUtility {

// From the top of the torque curve on, the revs at which it has fallen to that part of its peak.
float ShiftUpRevs(const CarController& car, float torquePart);

}
