#include "packages/vehicle/CarTrailer.h"

#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Joint.h"
#include "engine/physics/WheelCollider.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarWheel.h"

#include <algorithm>
#include <cmath>

KIND(CarTrailer, Component)
{
    FIELD(hook);
}

void CarTrailer::AttachTo(CarController& newTruck)
{
    Detach();
    if (newTruck.trailer) // there is room for one
        newTruck.trailer->Detach();
    truck = &newTruck;
    newTruck.trailer = this;
    if (Get<Joint>())
        return;
    auto* joint = Object().Add<Joint>();
    joint->connectedBody = newTruck.Get<Body>();
    joint->anchor = hook;
    joint->lowestAngle = {-12, -70, -12};
    joint->highestAngle = {12, 70, 12};
    hasOwnJoint = true;
}

void CarTrailer::Detach()
{
    if (truck && truck->trailer == this)
        truck->trailer = nullptr;
    truck = nullptr;
    if (Joint* joint = Get<Joint>(); joint && hasOwnJoint)
        joint->Destroy();
    hasOwnJoint = false;
}

void CarTrailer::OnPhysicsStep()
{
    const Body* body = Get<Body>();
    if (!truck) // it may have gone with this still on its hook
        return Detach();
    if (!body)
        return;
    for (CarWheel* wheel : Object().GetAllBelow<CarWheel>()) {
        if (!wheel->IsFront())
            continue;
        const Vec3 pulled = Object().DirectionToLocal(body->VelocityAt(wheel->Object().Position()));
        const float wanted = pulled.z > 0.2f ? glm::degrees(std::atan2(pulled.x, pulled.z)) : 0;
        WheelCollider& collider = wheel->Collider();
        collider.steerAngle = Space::MoveTowards(collider.steerAngle, std::clamp(wanted, -35.0f, 35.0f), 3);
    }
}

void CarTrailer::OnDestroyed()
{
    Detach();
}
