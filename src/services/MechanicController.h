// The work of a mechanic.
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
    float repairSeconds = 120;     // of the job
    float lowerLiftDelay = 1.5f;   // seconds after it
    Ref<SceneObject> QuestionMark; // over him while he is idle

    LiftStationSpot* Lift() const;
    float JobTotal() const override { return repairSeconds; }
    void StartRepairAt(); // of the car on his lift

protected:
    void OnDone(bool isEarly) override;
    float SecondsToFree() const override;
    void OnFreed(SceneObject* car) override;
};

}
