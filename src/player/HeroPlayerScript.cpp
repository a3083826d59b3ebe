#include "player/HeroPlayerScript.h"

#include "base/Rounding.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/physics/CharacterMover.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "player/CameraScript.h"
#include "player/FirstPersonController.h"
#include "player/items/ItemScript.h"
#include "state/AdvancedGameManager.h"
#include "state/Ground.h"
#include "state/PlayerStats.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarFootprint.h"

#include <algorithm>
#include <array>
#include <span>
#include <vector>

KIND(Hearthforge::HeroPlayerScript, Component)
{
    ORDER(-1); // what he aims at is known before he walks
    FIELD(firstPersonController);
    FIELD(characterController);
    FIELD(CapsuleCollider);
    FIELD(Health);
    FIELD(Stamina);
    FIELD(Fullness);
    FIELD(Hydration);
    OPERATION(DeactivatePlayer);
    OPERATION(ActivatePlayer);
    OPERATION(ActivatePlayerInputs);
    OPERATION(IncreaseStamina);
    OPERATION(CheckHungrinessAndThirst);
}

namespace Hearthforge {

Ref<HeroPlayerScript> HeroPlayerScript::Instance;
bool HeroPlayerScript::isToolColliding = false;

static void Show(void (GameCanvas::*bar)())
{
    if (GameCanvas::Instance)
        (GameCanvas::Instance.Get()->*bar)();
}

void HeroPlayerScript::OnCreated()
{
    Instance = this;
}

void HeroPlayerScript::OnDisabled()
{
    isButtonInteractHeld = isUseKeyHis = false;
    SetAsleep(false);
}

void HeroPlayerScript::OnStarted()
{
    if (Prefs::Has("runningstamina"))
        Stamina += 75;
    TotalStamina = Stamina;
    TotalHealth = Health;
    TotalFullness = Fullness;
    TotalHydration = Hydration;
    Clock::SetScale(1);
    Show(&GameCanvas::UpdateHealth);
    Show(&GameCanvas::UpdateStamina);
    CallRepeatedly("IncreaseStamina", 1, 0.25f);
    CallRepeatedly("CheckHungrinessAndThirst", 5, 10);
}

// --- how he is ---------------------------------------------------------------------------------------------

void HeroPlayerScript::IncreaseStamina()
{
    if (Stamina >= TotalStamina || Health <= 0 || Input::IsHeld(Key::LeftShift))
        return;
    Stamina += 1;
    Show(&GameCanvas::UpdateStamina);
}

void HeroPlayerScript::CheckHungrinessAndThirst()
{
    const bool isFrozen = !firstPersonController->IsEnabled() && !characterController->IsEnabled();
    const AdvancedGameManager* game = AdvancedGameManager::Instance.Get();
    if (isFrozen || !game || Health <= 0)
        return;
    if (game->HungrinessActive)
        GrowHungry();
    if (game->ThirstActive)
        GrowThirsty();
    if (Fullness == 0 || Hydration == 0)
        GetDamage(int32_t(RoundHalfToEven(Health)) + 1);
}

void HeroPlayerScript::GrowHungry()
{
    const bool hasSold = PlayerStats::CarsSold() > 0;
    const float step = AdvancedGameManager::Instance->HungerSpeed * (hasSold ? 1 : FirstSaleHungerSpeed);
    const float floor = hasSold ? 0 : TotalFullness * FirstSaleFullnessFloor;
    if (Fullness > floor)
        Fullness = std::max(floor, Fullness - step);
    Fullness = std::max(Fullness, 0.0f);
    Show(&GameCanvas::UpdateHungerUI);
}

void HeroPlayerScript::GrowThirsty()
{
    Hydration = std::max(Hydration - AdvancedGameManager::Instance->ThirstSpeed, 0.0f);
    Show(&GameCanvas::UpdateThirstUI);
}

void HeroPlayerScript::Eat(float amount)
{
    Fullness = std::min(Fullness + amount, 100.0f);
    Show(&GameCanvas::UpdateHungerUI);
    ComeRound();
}

void HeroPlayerScript::Drink(float amount)
{
    Hydration = std::min(Hydration + amount, 100.0f);
    Show(&GameCanvas::UpdateThirstUI);
    ComeRound();
}

// Who has fainted and then eats what he carries needs no rescue.
void HeroPlayerScript::ComeRound()
{
    if (Health > 0 || Fullness <= 0 || Hydration <= 0)
        return;
    Health = TotalHealth;
    Show(&GameCanvas::UpdateHealth);
}

void HeroPlayerScript::Heal()
{
    Health = std::min(Health + 50, TotalHealth);
    Show(&GameCanvas::UpdateHealth);
}

void HeroPlayerScript::Rest()
{
    Stamina = std::min(Stamina + 50, TotalStamina);
    Show(&GameCanvas::UpdateStamina);
}

void HeroPlayerScript::GetDamage(int32_t Damage)
{
    const bool wasDown = Health <= 0; // then he has closed the panel, and looks for food
    Health = std::max(Health - float(Damage), 0.0f);
    Show(&GameCanvas::Show_Blood_Effect);
    Show(&GameCanvas::UpdateHealth);
    if (CameraScript::Instance)
        CameraScript::Instance->fCamShakeImpulse = 0.2f;
    if (Health <= 0 && !wasDown)
        Show(&GameCanvas::Show_GameOverPanel);
}

// --- where he is -------------------------------------------------------------------------------------------

bool HeroPlayerScript::IsFarFrom(const Component& zone)
{
    constexpr float Far = 3; // metres
    if (!Instance)
        return false;
    const Vec3 place = Instance->Object().Position();
    return glm::distance(zone.Get<Collider>()->ClosestPoint(place), place) > Far;
}

// --- frozen and free ---------------------------------------------------------------------------------------

void HeroPlayerScript::StandAt(const Vec3& feet, float yaw)
{
    const CharacterMover* mover = characterController.Get();
    const float lift = mover ? mover->height / 2 - mover->center.y + mover->skinWidth : 0;
    const bool collides = mover && mover->IsEnabled();
    if (characterController)
        characterController->SetEnabled(false);
    Object().SetPositionAndRotation(feet + Vec3(0, std::max(lift, 0.05f), 0), Space::Yaw(yaw));
    if (characterController)
        characterController->SetEnabled(collides);
    if (CameraScript::Instance)
        CameraScript::Instance->SnapYawTo(Object());
}

void HeroPlayerScript::StandAt(const SceneObject& place)
{
    StandAt(place.Position(), Space::ToEuler(place.Rotation()).y);
}

static constexpr float Waist = 0.9f; // metres

// Whoever walks there makes room.
static uint32_t WhatIsInTheWay()
{
    return Layers::ForRays & ~Layers::Mask({"Character"});
}

std::optional<Vec3> HeroPlayerScript::RoomAt(const Vec3& place)
{
    constexpr float Girth = 0.45f, Depth = 3;
    const std::optional<Vec3> feet = Ground::Below(place + Space::Up * Waist, Depth);
    return feet && Physics::IsSphereFree(*feet + Space::Up * Waist, Girth, {.layers = WhatIsInTheWay()})
               ? feet
               : std::nullopt;
}

// What reaches above his waist is a wall.
static bool IsOpenAbove(const Vec3& feet, const Vec3& way, float length)
{
    constexpr float Eyes = 1.6f;
    RayHit wall;
    return !Physics::Ray(feet + Space::Up * Waist, way, length, wall, {.layers = WhatIsInTheWay()}) &&
           !Physics::Ray(feet + Space::Up * Eyes, way, length, wall, {.layers = WhatIsInTheWay()});
}

void HeroPlayerScript::StepOut()
{
    const Vec3 feet = Object().Position();
    for (const float away : {1.5f, 2.25f, 3.0f, 4.0f})
        for (float side = 0; side < 360; side += 30) {
            const Vec3 way = Object().Rotation() * Space::Yaw(side) * Space::Forward;
            const std::optional<Vec3> free = RoomAt(feet + way * away);
            if (free && IsOpenAbove(feet, way, away))
                return StandAt(*free, Space::ToEuler(Object().Rotation()).y);
        }
}

static bool IsWallBetween(const Vec3& from, const Vec3& to)
{
    std::array<RayHit, 16> hits;
    const size_t met = Physics::RayAll(from, glm::normalize(to - from), glm::distance(from, to), hits,
                                       {.layers = WhatIsInTheWay()});
    return std::ranges::any_of(std::span(hits).first(met),
                               [](const RayHit& hit) { return !hit.collider->AttachedBody(); });
}

// A wall or a hedge may be right beside it, and he never comes out behind that. Where other cars stand on all
// sides he comes out behind one of them.
void HeroPlayerScript::StandBeside(const SceneObject& car, float looksTo)
{
    const SceneObject& door = *car.Get<CarCustomization>()->AvatarExitPos;
    const Vec3 toDoor = car.PointToLocal(door.Position());
    const float beyondBumper = CarFootprint::GetLocalBounds(car).HalfSize().z + 0.7f;
    const Quat heading = Space::Yaw(Space::YawTowards(car.Forward()));
    std::vector<Vec3> places{Vec3(toDoor.x, 0, toDoor.z), Vec3(-toDoor.x, 0, toDoor.z),
                             Vec3(0, 0, -beyondBumper), Vec3(0, 0, beyondBumper)};
    for (const float away : {3.0f, 4.5f, 6.0f, 8.0f})
        for (float side = 0; side < 360; side += 30)
            places.push_back(Space::Yaw(side) * Vec3(0, 0, away));
    for (const Vec3& place : places)
        if (const std::optional<Vec3> feet = RoomAt(car.Position() + heading * place);
            feet && !IsWallBetween(car.Position(), *feet + Space::Up * Waist))
            return StandAt(*feet, looksTo);
    StandAt(door);
}

void HeroPlayerScript::DeactivatePlayer()
{
    firstPersonController->SetEnabled(false);
    characterController->SetEnabled(false);
}

void HeroPlayerScript::ActivatePlayer()
{
    Object().SetLocalRotation(Quat(1, 0, 0, 0));
    ActivatePlayerInputs();
}

void HeroPlayerScript::ActivatePlayerInputs()
{
    firstPersonController->SetEnabled(true);
    characterController->SetEnabled(true);
}

void HeroPlayerScript::ChangeTag(bool hide)
{
    Object().SetTag(hide ? "Untagged" : "Player");
}

// --- what he carries ---------------------------------------------------------------------------------------

void HeroPlayerScript::Grab_Key(int32_t ID)
{
    Keys_Grabbed.push_back(ID);
}

void HeroPlayerScript::RemovingBox()
{
    StartRoutine(RemovingBoxNow());
}

Routine HeroPlayerScript::RemovingBoxNow()
{
    SetCollides(false);
    co_await Wait::Seconds{0.2f};
    SetCollides(true);
}

void HeroPlayerScript::SetCollides(bool collides)
{
    if (CapsuleCollider)
        CapsuleCollider->SetEnabled(collides);
    characterController->SetEnabled(collides &&
                                    firstPersonController->IsEnabled()); // he may be frozen by now
}

}
