// The eyes of the player on foot: turned by mouse or finger, and now and then by a scene that shows him
// something.
//
// Angles are degrees, as everywhere: yaw `h`, and pitch `v`, which is positive looking down.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Camera;
class LookPad;

namespace Hearthforge {

class CameraScript final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<CameraScript> Instance;

    Ref<SceneObject> viewTarget; // stands where the player stands
    float height = 1.5f;         // of the eyes above it
    float horizontalRotationSpeed = 250;
    float verticalRotationSpeed = 150;
    float rotationDampening = 0.75f;
    float minVerticalAngle = -60;
    float maxVerticalAngle = 60;
    bool ignoreInputOnFrameSpike = false;
    float frameSpikeDeltaThreshold = 0.2f; // seconds
    float maxMouseAxisSpike = 5;
    float maxTouchDeltaTime = 0.0333f;
    Ref<LookPad> lookPad; // of touch play
    float fCamShakeImpulse = 0;

    float h = 0, v = 0; // where he wants to look; the picture follows closely

    void LookAt(const Vec3& worldPoint); // at once, and roughly level
    void SnapYawTo(const SceneObject& target);
    void SetYawPitch(float yawDeg, float pitchDeg);

    // Within so many seconds, also while a panel has taken his eyes from the player; the second one until the
    // point stands at that part of the picture's height.
    void TurnTowards(const Vec3& worldPoint, float duration);
    void TurnFrom(const Vec3& feet, const Vec3& worldPoint, float duration); // where he will stand by then
    void TurnToShow(const Vec3& worldPoint, float screenHeight, float duration);
    void TurnTo(float yawDeg, float pitchDeg, float duration);

    // To what can't be seen from where he stands, while a panel tells about it: only his eyes go there.
    void LookFrom(const Vec3& eye, const Vec3& worldPoint);
    void ComeBack();

    void HoldLook(const Vec3& worldPoint); // the player can't look away until he is released
    void ReleaseLook();

    void ReAssign(); // to the view target from the beginning

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnEnabled() override;
    void OnLateFrame() override;

private:
    struct Aim {
        float yaw;
        float elevation; // positive above the eyes
    };

    void FindCamera();
    bool AimFrom(const Vec3& eye, const Vec3& worldPoint, Aim& aim) const; // false: right above or below
    bool AimAt(const Vec3& worldPoint, Aim& aim) const;                    // from the eye point
    float LevelPitch(const Aim& aim) const;
    float HeldPitch(float pitch) const;
    void StartTurn(float yaw, float pitch, float duration);
    Routine TurnWhileOff();
    void Show(float yaw, float pitch);
    void ShowAtOnce();

    void TakeInput();
    void Turn();
    void Hold();
    void Limit();
    void Smooth();
    void shakeCamera();

    Ref<SceneObject> cameraTransform;
    Ref<Camera> camera;
    Ref<SceneObject> t; // the view target from the beginning
    Vec3 firstPosition{0};
    Quat newRotation{1, 0, 0, 0};
    Quat smoothRotation{1, 0, 0, 0};

    bool wasLong = false; // the frame before
    bool isAway = false;
    float homeH = 0, homeV = 0;
    float turnFromH = 0, turnToH = 0, turnFromV = 0, turnToV = 0;
    float turnTime = 0, turnDuration = 0;
    RoutineHandle turnWhileOff;
    bool holdingLook = false;
    Vec3 holdLookPoint{0};
    float holdLookSharpness = 6;
};

}
