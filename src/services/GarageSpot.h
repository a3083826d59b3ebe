// The bay of the tuning garage.
#pragma once

#include "services/ServiceBay.h"
#include "services/TimedJob.h"

class Label;

namespace Hearthforge {

class GarageSpot final : public ServiceBay, public TimedJob {
    MEMBERS_BY_NAME

public:
    GarageSpot();

    static Ref<GarageSpot> instance;

    int32_t UnlockLevel = 15;
    Ref<SceneObject> LockedCanvas; // the sign that says when it opens
    Ref<SceneObject> GarageDoor;   // shut as long
    Ref<Label> levelToUnlockTxt;
    Ref<SceneObject> CarGarageSpot;
    Ref<SceneObject> CarExitSpot; // eight places lie beside it
    Ref<SceneObject> GarageOccupiedSpot;

    float tuningSeconds = 0; // of the job

    void PlaceCarAtExit(SceneObject& car);
    void CalculateRepairTime();
    void StartTuning(); // of the car in the bay

    float JobTotal() const override { return tuningSeconds; }
    TimedJob* Job() override { return this; }

    Plan GetPlan() const override { return {.car = CarGarageSpot}; }

protected:
    void OnCreated() override { instance = this; }
    void OnFrame() override { Advance(); }
    void OnDone(bool isEarly) override;
};

}
