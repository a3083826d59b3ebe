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

void CarWheel::OnStarted()
{
    if (model)
        modelTurned = glm::inverse(Object().Rotation()) * model->Rotation();
}

void CarWheel::OnLateFrame()
{
    const WheelCollider& wheel = Collider();
    if (!model || !wheel.IsRolling())
        return;
    const Pose pose = wheel.WorldPose();
    const Quat own = Object().Rotation();
    const Quat lean = own * Space::FromEuler({0, 0, IsLeft() ? -camber : camber}) * glm::inverse(own);
    model->SetPositionAndRotation(pose.position, lean * pose.rotation * modelTurned);
}
