#include "player/FirstPersonController.h"

#include "base/Rounding.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/input/Input.h"
#include "engine/physics/CharacterMover.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Joystick.h"
#include "hud/GameCanvas.h"
#include "player/FPSHandRotator.h"
#include "player/FootControls.h"
#include "player/HeroPlayerScript.h"
#include "services/WashHose.h"
#include "state/AdvancedGameManager.h"
#include "state/AudioManager.h"
#include "state/Ground.h"
#include "ui/sound/GameSound.h"

#include <algorithm>
#include <cmath>

KIND(Hearthforge::FirstPersonController, Component)
{
    ORDER(1); // the body turns after the eyes
    FIELD(MoveSpeed);
    FIELD(SprintSpeed);
    FIELD(SpeedChangeRate);
    FIELD(JumpHeight);
    FIELD(Gravity);
    FIELD(GroundedOffset);
    FIELD(GroundedRadius);
    FIELD(GroundLayers);
    FIELD(Camera);
    FIELD(joystick);
    FIELD(animation_Hand);
    FIELD(audioSourceWalk);
    FIELD(footsteps);
    OPERATION(Jump);
    OPERATION(ResetJump);
}

namespace Hearthforge {

Ref<FirstPersonController> FirstPersonController::Instance;

void FirstPersonController::OnCreated()
{
    Instance = this;
}

void FirstPersonController::OnStarted()
{
    _controller = Get<CharacterMover>();
    lastPlaces.fill(Object().Position());
}

void FirstPersonController::OnFrame()
{
    JumpAndGravity();
    GroundedCheck();
    Move();
    StayOnLand();
    LeavePen();
    JumpWhatIsLow();
}

void FirstPersonController::OnLateFrame()
{
    RotationUpdate();
}

void FirstPersonController::JumpAndGravity()
{
    if (!AdvancedGameManager::IsTouchPlay() && Input::WentUp(Key::Space))
        Jump();
    if (Grounded && _verticalVelocity < 0)
        _verticalVelocity = -2; // keeps his feet down on slopes
    if (_verticalVelocity < _terminalVelocity)
        _verticalVelocity += Gravity * Clock::GameFrame();
}

void FirstPersonController::Jump()
{
    if (canJump && !IsHeld())
        Leap(JumpHeight);
}

void FirstPersonController::Leap(float height)
{
    Grounded = false;
    _verticalVelocity = std::sqrt(height * -2 * Gravity);
    if (AudioManager::Instance)
        AudioManager::Instance->Play_Jump();
    canJump = false;
    CallLater("ResetJump", 1);
}

void FirstPersonController::ResetJump()
{
    canJump = true;
}

void FirstPersonController::GroundedCheck()
{
    const Vec3 center = Object().Position() - Vec3(0, GroundedOffset, 0);
    Grounded = !Physics::IsSphereFree(center, GroundedRadius, {.layers = uint32_t(GroundLayers)});
}

bool FirstPersonController::IsHeld() const
{
    return movementLocked || FootControls::IsScreenTaken();
}

Vec2 FirstPersonController::ReadInput() const
{
    if (IsHeld())
        return Vec2(0);
    Vec2 input = AdvancedGameManager::IsTouchPlay() && joystick
                     ? joystick->Value()
                     : Vec2(Input::Axis("Horizontal"), Input::Axis("Vertical"));
    if (HeroPlayerScript::isToolColliding)
        input.y = std::min(input.y, 0.0f); // he can't push his tool into the car
    return input;
}

// The speed while he runs, which costs stamina also where he can't get any faster.
float FirstPersonController::SprintTarget(float walking)
{
    const bool isTouch = AdvancedGameManager::IsTouchPlay();
    const bool wantsToRun =
        isTouch ? std::max(std::abs(_input.x), std::abs(_input.y)) > 0.75f : Input::IsHeld(Key::LeftShift);
    HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (!isTouch && Input::WentUp(Key::LeftShift))
        isRunning = false;
    if (!wantsToRun || !hero)
        return walking;
    isRunning = hero->Stamina > 4;
    if (!isRunning)
        return walking;
    if (Clock::GameTime() - lastStaminaSpendTime > (isTouch ? 0.05 : 0.1)) {
        lastStaminaSpendTime = Clock::GameTime();
        hero->Stamina -= 1;
        if (GameCanvas::Instance)
            GameCanvas::Instance->UpdateStamina();
    }
    const FPSHandRotator* hand = FPSHandRotator::Instance.Get();
    const bool isHandFree = !hand || hand->Current_HandType == Hand_Type::Free;
    return isHandFree && !hero->isHoldingBox ? SprintSpeed : walking;
}

void FirstPersonController::Move()
{
    const float seconds = Clock::GameFrame();
    _input = ReadInput();
    const float target = SprintTarget(_input == Vec2(0) ? 0 : MoveSpeed);
    _speed += (target - _speed) * std::clamp(seconds * SpeedChangeRate, 0.0f, 1.0f);
    _speed = float(RoundHalfToEven(double(_speed) * 1000) / 1000);

    Vec3 direction(0);
    if (_input != Vec2(0)) {
        direction = glm::normalize(Object().Right() * _input.x + Object().Forward() * _input.y);
        Play_Player_Walk();
    }
    // The mean speed of the frame, so that a jump is as high at every frame rate.
    const float rise = (_verticalVelocity - Gravity * seconds / 2) * seconds;
    if (!_controller)
        return;
    _controller->Move(WashHose::Tether(direction * _speed * seconds) + Vec3(0, rise, 0));
    const bool hasHitHead = rise > 0 && _controller->Velocity().y * seconds < rise / 2;
    if (hasHitHead)
        _verticalVelocity = 0;
}

// The sea has no floor: whoever jumps a fence and wades out too far is back on the shore.
void FirstPersonController::StayOnLand()
{
    constexpr float Stride = 5, Deepest = 200;
    const Vec3 feet = Object().Position();
    if (Grounded) {
        if (glm::distance(feet, lastPlaces[1]) > Stride)
            lastPlaces = {lastPlaces[1], feet};
        return;
    }
    HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (!hero || _verticalVelocity >= 0 || Ground::Below(feet + Space::Up, Deepest))
        return;
    _verticalVelocity = 0;
    if (GameCanvas::Instance)
        GameCanvas::Instance->Blink();
    hero->StandAt(lastPlaces[0], Space::ToEuler(Object().Rotation()).y);
}

// He may slip in between a table and a wall and find no way back. Who has pushed to all sides and is still
// there is lifted over them.
void FirstPersonController::LeavePen()
{
    constexpr float Pen = 0.8f, Slow = 0.5f, InVain = 0.4f; // metres, metres a second, seconds
    const Vec3 feet = Object().Position();
    if (glm::distance(feet, pushedFrom) > Pen) {
        pushedFrom = feet;
        pushed.fill(0);
    }
    if (_input == Vec2(0) || !_controller || glm::length(_controller->Velocity()) > Slow)
        return;
    const Vec3 way = Object().Right() * _input.x + Object().Forward() * _input.y;
    const bool isAcross = std::abs(way.x) > std::abs(way.z);
    pushed[isAcross ? (way.x > 0) : 2 + (way.z > 0)] += Clock::GameFrame();
    if (std::ranges::any_of(pushed, [](float seconds) { return seconds < InVain; }))
        return;
    pushed.fill(0);
    if (GameCanvas::Instance)
        GameCanvas::Instance->Blink();
    if (HeroPlayerScript* hero = HeroPlayerScript::Instance.Get())
        hero->StepOut();
}

// Outdoors, and only where the ground goes on about as high: so he can also come back.
static bool CanGetOver(const Vec3& feet, const Vec3& way, float height)
{
    constexpr float Girth = 0.3f, Reach = 0.6f, Farthest = 2.2f, Drop = 0.5f, Roof = 12, Knee = 0.4f;
    RayHit hit;
    if (!Physics::SphereCast(feet + Space::Up * Knee, Girth / 2, way, Reach, hit) ||
        !Ground::Carries(*hit.collider) || Physics::Ray(feet + Space::Up, Space::Up, Roof, hit))
        return false;
    for (const float up : {height + Girth, height + 1.5f})
        if (Physics::SphereCast(feet + Space::Up * up, Girth, way, Farthest, hit))
            return false;
    for (const float away : {Farthest / 2, Farthest})
        if (!Ground::Below(feet + way * away + Space::Up * height, height + Drop))
            return false;
    return true;
}

// What reaches up to his chest stands below the picture when he is close, and by touch there is no jump. Who
// keeps pushing against it gets over.
void FirstPersonController::JumpWhatIsLow()
{
    constexpr float Slow = 0.5f, Patience = 0.4f, Highest = 1.3f; // metres a second, seconds, metres
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    const bool pushes = _input != Vec2(0) && Grounded && canJump && _controller &&
                        glm::length(_controller->Velocity()) < Slow && hero && !hero->InteractableObject;
    pushesFor = pushes ? pushesFor + Clock::GameFrame() : 0;
    if (pushesFor < Patience)
        return;
    pushesFor = 0;
    const Vec3 way = glm::normalize(Object().Right() * _input.x + Object().Forward() * _input.y);
    if (CanGetOver(Object().Position(), way, Highest))
        Leap(Highest);
}

void FirstPersonController::Play_Player_Walk()
{
    if (Clock::GameTime() - LastTimeWalkSound <= WalkSoundPeriod)
        return;
    Random& random = Random::Shared();
    if (audioSourceWalk) {
        if (footsteps)
            audioSourceWalk->clip = footsteps->Pick(false);
        audioSourceWalk->pitch = random.Between(1, 1.5f);
        audioSourceWalk->Play();
    }
    LastTimeWalkSound = Clock::GameTime();
    if (animation_Hand && !animation_Hand->IsPlaying())
        animation_Hand->Play(); // to its end, where the hand rests again
    WalkSoundPeriod = isRunning ? random.Between(0.25f, 0.5f) : random.Between(0.4f, 0.75f);
}

void FirstPersonController::RotationUpdate()
{
    if (!Camera)
        return;
    // The eyes sit on the body, and must not turn with it a second time.
    const Quat look = Camera->Rotation();
    Vec3 angles = Space::ToEuler(Object().Rotation());
    angles.y = Space::ToEuler(look).y;
    Object().SetRotation(Space::FromEuler(angles));
    Camera->SetRotation(look);
}

}
