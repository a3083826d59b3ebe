#include "packages/vehicle/CarWheel.h"

#include "engine/core/Members.h"
#include "engine/physics/WheelCollider.h"

KIND(CarWheel, Component)
{
    FIELD(place);
    FIELD(model);
    FIELD(camber);
    ORDER(-1000); // before whoever changes the grip
}

WheelCollider& CarWheel::Collider() const
{
    return *Ref<WheelCollider>(Get<WheelCollider>());
}

void CarWheel::OnPhysicsStep()
{
    WheelCollider& wheel = Collider();
    wheel.forwardStiffness = baseGrip.y;
    wheel.sidewaysStiffness = baseGrip.x;
}

void CarWheel::OnLateFrame()
{
    if (!model)
        return;
    const Pose pose = Collider().WorldPose();
    // The models of the right side are turned about, so that their outer face shows.
    const Quat lean = Space::FromEuler({0, 0, IsLeft() ? -camber : camber});
    model->SetPositionAndRotation(pose.position, Object().Rotation() * lean *
                                                     glm::inverse(Object().Rotation()) * pose.rotation *
                                                     Space::Yaw(IsLeft() ? 0.0f : 180.0f));
}
