// One wheel of a car: its place, its collider and its model.
//
// It stands on the object in the middle of the wheel; the model below it follows what the collider does.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/ValueTypes.h"

#include <optional>

class ParticleEmitter;
class WheelCollider;

enum class WheelPlace : int32_t { FrontLeft, FrontRight, RearLeft, RearRight };

class CarWheel final : public Component {
    MEMBERS_BY_NAME

public:
    WheelPlace place = WheelPlace::FrontLeft;
    Ref<SceneObject> model;
    float camber = 0; // degrees by which the top leans inwards; LeanModel shows it on a car that stands

    // Set by the car it belongs to.
    bool isDriven = false;
    Vec2 baseGrip{1, 1}; // sideways and ahead, with which each physics step begins

    WheelCollider& Collider() const;
    void LeanModel();
    bool IsFront() const { return place <= WheelPlace::FrontRight; }
    bool IsLeft() const { return place == WheelPlace::FrontLeft || place == WheelPlace::RearLeft; }

protected:
    void OnPhysicsStep() override;
    void OnLateFrame() override;

private:
    void PoseModel(const Quat& wheelTurned);
    void Mark(const WheelCollider& wheel);
    void Smoke(const WheelCollider& wheel);

    Ref<ParticleEmitter> smoke;      // of rubber that slides; none until it has
    Ref<ParticleEmitter> dust;       // of loose ground
    std::optional<Vec3> markedTo;    // while it leaves rubber on the road
    std::optional<Quat> modelTurned; // in its template
};

ENUM_NAMES(WheelPlace, {"FrontLeft", WheelPlace::FrontLeft}, {"FrontRight", WheelPlace::FrontRight},
           {"RearLeft", WheelPlace::RearLeft}, {"RearRight", WheelPlace::RearRight});
