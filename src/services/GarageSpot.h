// The bay of the tuning garage: who drives in chooses parts, and if he has bought some, his car stays until
// they are fitted.
#pragma once

#include "engine/core/Math.h"
#include "services/ServiceBay.h"
#include "services/TimedJob.h"

#include <array>
#include <string>

class Label;

namespace Hearthforge {

class GarageSpot final : public ServiceBay, public TimedJob {
    MEMBERS_BY_NAME

public:
    GarageSpot();

    static Ref<GarageSpot> instance;

    int32_t UnlockLevel = 5;
    Ref<SceneObject> LockedCanvas; // the sign that says when it opens
    Ref<SceneObject> GarageDoor;   // shut as long
    Ref<Label> levelToUnlockTxt;
    Ref<SceneObject> CarGarageSpot;
    Ref<SceneObject> CarExitSpot; // the exit slots lie beside it
    Ref<SceneObject> GarageOccupiedSpot;

    float tuningSeconds = 0; // of the job

    void CheckStatus() override;
    void PlaceCarAtExit(SceneObject& car);
    int32_t SecondsToFit() const; // what was bought in this visit
    void CalculateRepairTime();
    void StartTuning(); // of the car in the bay

    float JobTotal() const override { return tuningSeconds; }
    TimedJob* Job() override { return this; }

    Plan GetPlan() const override { return {.car = CarGarageSpot}; }

    // Where cars wait that are done: metres to the right of the exit and forwards, and degrees.
    struct ExitSlot {
        float right, forward, yaw;
    };
    static const std::array<ExitSlot, 8> ExitSlots;
    Vec3 ExitSlotPosition(const ExitSlot& slot) const;
    Quat ExitSlotRotation(const ExitSlot& slot) const;
    static bool IsExitSlotTaken(const Vec3& position, const Quat& rotation, const SceneObject& car);
    ExitSlot FreeExitSlot(const SceneObject& car) const; // the first one, if there is no room at all

    // One visit is reported as one service, whatever was bought.
    static int32_t TelemetryCarId(const SceneObject* car); // -1: it has none
    static void TelemetryTuningPart(int32_t coins, bool viaAd);
    static void TelemetryFlushTuningVisit();

protected:
    void OnCreated() override { instance = this; }
    void OnStarted() override { CheckStatus(); }
    void OnFrame() override;
    bool IsOpen() const override { return true; }
    bool ShowsMark() const override { return IsFree() && !isLocked; }
    void OnCarCame(CarInfoRandomizer& car) override;
    void OnDone(bool isEarly) override;

private:
    struct Visit {
        int32_t coins = 0, coinParts = 0, advertParts = 0;
        std::string carKey, tier;
    };
    static Visit visit;

    bool isLocked = false;
};

}
