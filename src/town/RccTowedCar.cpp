#include "town/RccTowedCar.h"

#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarTrailer.h"
#include "state/cars/CarFootprint.h"
#include "state/cars/CarParkedMode.h"

#include <algorithm>
#include <array>
#include <cmath>

KIND(Hearthforge::RccTowedCar, Component) {}

namespace Hearthforge {

// The highest ground under the hook that is neither car nor truck.
static float GroundBelow(const Vec3& hook, const SceneObject& car, const SceneObject& truck, float fallback)
{
    std::array<RayHit, 32> hits;
    const size_t count = Physics::RayAll(hook + Space::Up * 3.0f, -Space::Up, 15, hits);
    float highest = std::numeric_limits<float>::lowest();
    for (const RayHit& hit : std::span(hits).first(count))
        if (!hit.collider->Object().IsBelow(car) && !hit.collider->Object().IsBelow(truck))
            highest = std::max(highest, hit.point.y);
    return count > 0 && highest > std::numeric_limits<float>::lowest() ? highest : fallback;
}

void RccTowedCar::HangBehind(const SceneObject& truck, const SceneObject& hookPoint, const Hook& hook)
{
    constexpr float AboveGround = 0.03f, SteepestLift = 0.5f;
    Bounds room = CarFootprint::GetLocalBounds(Object());
    room.min.y = -CarFootprint::RestHeight(Object()); // with its wheels
    const float length = std::max(room.Size().z, 0.1f);
    const float lift = std::asin(std::clamp(hook.frontLift / length, 0.0f, SteepestLift));
    const float yaw = Space::ToEuler(hookPoint.Rotation()).y;
    const Quat rotation = Space::FromEuler({-glm::degrees(lift), yaw, 0});
    const Vec3 anchor(0, room.min.y + hook.heightFromBottom, room.max.z - hook.insetFromFront);
    const Vec3 at = hookPoint.Position();
    const float ground = GroundBelow(at, Object(), truck, at.y - hook.heightFromBottom - hook.frontLift);
    const float rear = (rotation * Vec3(0, room.min.y, room.min.z)).y;
    const Vec3 front = rotation * anchor;

    Body& body = *Get<Body>();
    body.SetKinematic(false);
    body.SetLockedPosition(Vec3(0)); // it was parked
    body.SetLockedRotation(Vec3(0));
    Object().SetPositionAndRotation({at.x - front.x, ground + AboveGround - rear, at.z - front.z}, rotation);
    body.SetVelocity(Vec3(0));
    body.SetAngularVelocity(Vec3(0));
    Object().GetOrAdd<CarTrailer>()->hook = anchor;
}

RccTowedCar* RccTowedCar::Attach(SceneObject& car, SceneObject& truck, const SceneObject& hookPoint,
                                 const Hook& hook)
{
    CarController* puller = truck.Get<CarController>();
    if (!truck.Get<Body>() || !puller) {
        Log::Warning("RccTowedCar: tow truck has no Rigidbody, cannot tow {}", car.Name());
        return nullptr;
    }
    if (RccTowedCar* older = car.Get<RccTowedCar>())
        older->Release();
    if (CarController* own = car.Get<CarController>()) {
        own->SetEnabled(true); // or its wheels don't turn
        own->canControl = true;
        own->overridingInputs = CarInputs();
        own->gearbox.isNeutral = true;
    }
    if (CarParkedMode* parking = car.Get<CarParkedMode>())
        parking->Refresh();
    auto* rig = car.Add<RccTowedCar>();
    rig->HangBehind(truck, hookPoint, hook);
    car.Get<CarTrailer>()->AttachTo(*puller);
    return rig;
}

bool RccTowedCar::IsAttached() const
{
    const CarTrailer* trailer = Get<CarTrailer>();
    return trailer && trailer->Truck();
}

void RccTowedCar::Release()
{
    LetGo();
    Destroy();
}

void RccTowedCar::LetGo()
{
    if (std::exchange(released, true))
        return;
    if (CarTrailer* trailer = Get<CarTrailer>()) {
        trailer->Detach();
        trailer->Destroy();
    }
    if (CarController* own = Get<CarController>()) {
        own->overridingInputs.reset();
        own->gearbox.isNeutral = false;
        own->Halt();
    }
}

}
