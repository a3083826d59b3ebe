#include "packages/vehicle/CarWheel.h"

#include "engine/content/Content.h"
#include "engine/core/Members.h"
#include "engine/physics/WheelCollider.h"
#include "engine/render/ParticleEmitter.h"
#include "packages/vehicle/TyreMarks.h"

#include <algorithm>
#include <cmath>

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

void CarWheel::PoseModel(const Quat& wheelTurned)
{
    const Quat own = Object().Rotation();
    if (!modelTurned)
        modelTurned = glm::inverse(own) * model->Rotation();
    const Quat lean = own * Space::FromEuler({0, 0, IsLeft() ? -camber : camber}) * glm::inverse(own);
    model->SetRotation(lean * wheelTurned * *modelTurned);
}

void CarWheel::LeanModel()
{
    if (model)
        PoseModel(Object().Rotation());
}

void CarWheel::OnLateFrame()
{
    const WheelCollider& wheel = Collider();
    Mark(wheel);
    Smoke(wheel);
    if (!model || !wheel.IsRolling())
        return;
    const Pose pose = wheel.WorldPose();
    model->SetPosition(pose.position);
    PoseModel(pose.rotation);
}

// A strip for each bit of the way, so that the marks follow the bend at any frame rate.
void CarWheel::Mark(const WheelCollider& wheel)
{
    const float sliding = wheel.IsSkidding() && !wheel.IsOnLooseGround() ? wheel.SlidingSpeed() : 0;
    if (sliding < 1.5f) { // m/s
        markedTo.reset();
        return;
    }
    constexpr float Shortest = 0.25f, Longest = 3;
    const Vec3 at = wheel.GroundPoint();
    const float way = markedTo ? glm::distance(*markedTo, at) : Longest;
    if (way < Shortest)
        return;
    if (way < Longest) {
        const float pressed = std::min(wheel.CarriedLoad() / wheel.load, 1.3f);
        const float strength = std::min((sliding - 1) * 0.14f, 0.62f) * pressed;
        TyreMarks::OfScene().Add(*markedTo, at, wheel.GroundNormal(), 0.21f, strength);
    }
    markedTo = at;
}

static void Throw(Ref<ParticleEmitter>& emitter, const char* name, const WheelCollider& wheel, float rate)
{
    if (!emitter && rate <= 0)
        return;
    if (!emitter)
        emitter = Content::Template(name)->Instantiate(&wheel.Object())->Get<ParticleEmitter>();
    if (rate > 0) {
        emitter->Object().SetPosition(wheel.GroundPoint());
        emitter->rate = rate;
    }
    if ((rate > 0) != emitter->IsPlaying())
        rate > 0 ? emitter->Play() : emitter->Stop();
}

void CarWheel::Smoke(const WheelCollider& wheel)
{
    const bool isLoose = wheel.IsOnLooseGround();
    const float sliding = wheel.IsSkidding() ? wheel.SlidingSpeed() : 0;
    Throw(smoke, "cars/tyre_smoke", wheel, !isLoose && sliding > 4 ? std::min(sliding * 9, 110.0f) : 0);

    const float rolling = std::abs(glm::radians(wheel.TurningSpeed())) * wheel.radius;
    const float stirred = wheel.IsOnGround() && isLoose ? std::max(rolling * 0.5f, sliding) : 0;
    Throw(dust, "cars/tyre_dust", wheel, stirred > 2 ? std::min(stirred * 7, 80.0f) : 0);
}
