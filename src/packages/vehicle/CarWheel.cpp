#include "packages/vehicle/CarWheel.h"

#include "engine/content/Content.h"
#include "engine/core/Members.h"
#include "engine/physics/WheelCollider.h"
#include "engine/render/ParticleEmitter.h"

#include <algorithm>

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
    Smoke(wheel);
    if (!model || !wheel.IsRolling())
        return;
    const Pose pose = wheel.WorldPose();
    const Quat own = Object().Rotation();
    const Quat lean = own * Space::FromEuler({0, 0, IsLeft() ? -camber : camber}) * glm::inverse(own);
    model->SetPositionAndRotation(pose.position, lean * pose.rotation * modelTurned);
}

void CarWheel::Smoke(const WheelCollider& wheel)
{
    const float sliding = wheel.IsSkidding() ? wheel.SlidingSpeed() : 0;
    const bool isSmoking = sliding > 4; // m/s
    if (!smoke && !isSmoking)
        return;
    if (!smoke)
        smoke = Content::Template("cars/tyre_smoke")->Instantiate(&Object())->Get<ParticleEmitter>();
    if (isSmoking) {
        smoke->Object().SetPosition(wheel.GroundPoint());
        smoke->rate = std::min(sliding * 9, 110.0f);
    }
    if (isSmoking != smoke->IsPlaying())
        isSmoking ? smoke->Play() : smoke->Stop();
}
