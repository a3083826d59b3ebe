// Walks, runs and jumps the player's capsule, and turns his body to where he looks.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <array>
#include <memory>

class AudioSource;
class CharacterMover;
class ClipPlayer;
class Joystick;
struct GameSound;

namespace Hearthforge {

class FirstPersonController final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<FirstPersonController> Instance;

    float MoveSpeed = 4;
    float SprintSpeed = 6;
    float SpeedChangeRate = 10;
    float JumpHeight = 1.2f;
    float Gravity = -15;
    bool Grounded = true;
    float GroundedOffset = -0.14f;
    float GroundedRadius = 0.5f;
    int32_t GroundLayers = -1; // a bit for each
    Ref<SceneObject> Camera;   // whose heading the body follows
    Ref<Joystick> joystick;    // of touch play
    bool movementLocked = false;
    Ref<ClipPlayer> animation_Hand; // the hand bobs while he walks
    Ref<AudioSource> audioSourceWalk;
    std::shared_ptr<GameSound> footsteps;
    bool isRunning = false;

    void Jump();
    bool IsHeld() const; // by a scene, or by a panel that he can't see past

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    void JumpAndGravity();
    void GroundedCheck();
    void Move();
    void StayOnLand();
    void LeavePen();
    void JumpWhatIsLow();
    void Leap(float height);
    Vec2 ReadInput() const;
    float SprintTarget(float walking);
    void Play_Player_Walk();
    void RotationUpdate();
    void ResetJump();

    float _speed = 0;
    float _verticalVelocity = 0;
    float _terminalVelocity = 53;
    Ref<CharacterMover> _controller;
    std::array<Vec3, 2> lastPlaces; // where he stood, the latest last
    Vec3 pushedFrom{0};
    std::array<float, 4> pushed{}; // seconds in vain, towards each side of the world
    float pushesFor = 0;           // seconds, against something that doesn't let him by
    bool canJump = true;
    double LastTimeWalkSound = 0;
    float WalkSoundPeriod = 0.5f;
    Vec2 _input{0};
    double lastStaminaSpendTime = 0;
};

}
