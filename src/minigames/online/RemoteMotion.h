// Shows somebody else's car or figure where it was a moment ago: so there is always a pose to go to, and it
// moves evenly however its news come in.
#pragma once

#include "engine/core/Component.h"
#include "packages/rooms/RoomWire.h"
#include "packages/vehicle/RollingWheels.h"

#include <deque>

class Animator;
class AudioSource;
class Tint;

class RemoteMotion final : public Component {
    MEMBERS_BY_NAME

public:
    // Of a car
    RollingWheels wheels;
    Ref<SceneObject> driver, beams;
    Ref<Tint> lamps;

    void Hear(const RoomWire::Pose& pose);

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    void ShowCar(const RoomWire::Pose& pose, float ahead);

    struct News {
        double heardAt;
        RoomWire::Pose pose;
    };
    std::deque<News> news;
    Ref<Animator> animator;
    Ref<AudioSource> engine;
    bool areLightsOn = false;
};
