// The work of a mechanic: he waits until the car has risen, walks under it, mends it, and goes back to his
// post while it comes down.
#pragma once

#include "services/ServiceWorker.h"

namespace Hearthforge {

class LiftStationSpot;

class MechanicController final : public ServiceWorker {
    MEMBERS_BY_NAME

public:
    MechanicController();

    Ref<SceneObject> initialPos;   // his post
    Ref<SceneObject> repairTarget; // under the lift
    Ref<SceneObject> secondTarget; // where he goes on, and back again
    float repairSeconds = 120;     // of the job
    float lowerLiftDelay = 1.5f;   // seconds after it
    Ref<SceneObject> QuestionMark; // over him while he is idle
    Ref<SceneObject> lamp;         // shines on him at his post
    Ref<SceneObject> handLamp;     // hangs below the car while he works

    LiftStationSpot* Lift() const;
    float JobTotal() const override { return repairSeconds; }
    void StartRepairAt(); // of the car on his lift

protected:
    void OnArrived() override;
    void OnWorked(float part) override;
    void OnDone(bool isEarly) override;
    float SecondsToFree() const override;
    bool CanBeFreed() const override;
    void OnFreed(SceneObject* car) override;

private:
    void WalkUnderCar();
    void Act(const char* state);
    void StartRepairVisuals();
    void StopRepairVisuals();
    void GoOn();
    void GoHome();
    void ShowOff(SceneObject& car);
    void ParkCar();
    void IgnoreCar(SceneObject* car); // none: he feels all of them

    Ref<SceneObject> ignoredCar; // he stands below it
    Ref<SceneObject> shownCar;   // whose lamps tell that it's ready
    bool isAtSecond = false;
    bool isGrinding = false;
};

}
