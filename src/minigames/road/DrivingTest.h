// A stretch of road on which the player's driving is judged, until he has passed.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"

enum class DrivingTask : int32_t {
    Crosswalk,
    Police,
    Railroad,
    Stop,
    SlowDown,
    Construction,
    Traffic,
    Turning,
    Rocks,
    Lights,
    SeatBelt
};
ENUM_NAMES(DrivingTask, {"Crosswalk", DrivingTask::Crosswalk}, {"Police", DrivingTask::Police},
           {"Railroad", DrivingTask::Railroad}, {"Stop", DrivingTask::Stop},
           {"SlowDown", DrivingTask::SlowDown}, {"Construction", DrivingTask::Construction},
           {"Traffic", DrivingTask::Traffic}, {"Turning", DrivingTask::Turning},
           {"Rocks", DrivingTask::Rocks}, {"Lights", DrivingTask::Lights},
           {"SeatBelt", DrivingTask::SeatBelt});

class CarController;

class DrivingTest final : public Component {
    MEMBERS_BY_NAME

public:
    DrivingTask task = DrivingTask::SlowDown;
    float limit = 30; // km/h

protected:
    void OnFrame() override;
    void OnTriggerEntered(Collider& visitor) override;
    void OnTriggerLeft(Collider& visitor) override;

private:
    void Leave();
    void Judge();
    void JudgeTurn();
    void Tell(const Ref<SceneObject>& passed, const Ref<SceneObject>& failed, bool hasPassed);

    bool isInside = false, isDone = false, hasCrashed = false;
    float slowest = 0, fastest = 0; // km/h
    float cameFrom = 0;             // degrees
    int32_t signalled = 0;          // as TurnSignals says
    Ref<CarController> driven;
};
