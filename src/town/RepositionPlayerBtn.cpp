#include "town/RepositionPlayerBtn.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "hud/HudPart.h"
#include "packages/vehicle/CarController.h"
#include "state/cars/CarFootprint.h"
#include "state/cars/CarSafety.h"
#include "town/TowingScript.h"

#include <array>
#include <optional>

KIND(RepositionPlayerBtn, Component)
{
    FIELD(button);
    OPERATION(RepositionPlayer);
}

static constexpr float Leaning = 40; // degrees
static constexpr float SlowestRoll = 1;
static constexpr float BeforeItShows = 1, BetweenPresses = 1; // seconds

bool RepositionPlayerBtn::IsStuck(const CarController& car)
{
    return !CarSafety::IsUpright(car.Object(), Leaning) &&
           glm::length(car.Get<Body>()->Velocity()) < SlowestRoll;
}

void RepositionPlayerBtn::OnFrame()
{
    const CarController* car = CarController::ActivePlayerCar.Get();
    stuckFor = car && IsStuck(*car) ? stuckFor + Clock::GameFrame() : 0;
    HudPart::Show(button, stuckFor > BeforeItShows);
    counterForReposition = std::max(counterForReposition - Clock::GameFrame(), 0.0f);
    isRepoPressed = counterForReposition > 0;
}

// Above the ground there, when nothing else stands in its place.
static std::optional<Vec3> FreePlace(const SceneObject& car, const Vec3& near, const Quat& upright)
{
    const std::optional<Vec3> place = CarSafety::TryGetGroundedPosition(car, near);
    if (!place)
        return {};
    const Bounds body = CarFootprint::GetLocalBounds(car);
    std::array<Collider*, 16> met;
    const size_t count = Physics::OverlapBox(*place + upright * (body.Center() + Vec3(0, 0.25f, 0)),
                                             body.HalfSize() * Vec3(1, 0.7f, 1), upright, met);
    for (size_t i = 0; i < count; ++i)
        if (!met[i]->Object().IsBelow(car))
            return {};
    return place;
}

void RepositionPlayerBtn::RepositionPlayer()
{
    CarController* controller = CarController::ActivePlayerCar.Get();
    if (!controller || isRepoPressed)
        return;
    isRepoPressed = true;
    counterForReposition = BetweenPresses;
    SceneObject& car = controller->Object();
    Hearthforge::TowingScript::DetachIfTowing(car);
    const Quat upright = Space::Yaw(Space::YawTowards(car.Forward()));
    for (const float away : {0.0f, 2.5f, 5.0f, 8.0f})
        for (float side = 0; side < (away > 0 ? 360.0f : 1.0f); side += 45)
            if (const std::optional<Vec3> place =
                    FreePlace(car, car.Position() + Space::Yaw(side) * Space::Forward * away, upright)) {
                car.SetPositionAndRotation(*place, upright);
                controller->Get<Body>()->SetVelocity(Vec3(0));
                controller->Get<Body>()->SetAngularVelocity(Vec3(0));
                return;
            }
}
