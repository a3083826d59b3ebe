// The player is led a few steps round somebody, so that a talk has a good picture: he walks an arc, since
// what he looks at may be in the way of a straight line.
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/CharacterMover.h"
#include "player/CameraScript.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "state/Ground.h"

#include <cmath>

namespace Hearthforge {

static constexpr float GlideSeconds = 0.7f;
static constexpr float StepUp = 0.6f, StepDown = 2; // metres that the ground may rise and fall on the way

static Vec3 OnGround(const Vec3& feet)
{
    return Ground::Below(feet + Vec3(0, StepUp, 0), StepUp + StepDown).value_or(feet);
}

Vec3 HeroPlayerScript::WhereHeWillStand() const
{
    return glide ? glideTo : Object().Position();
}

void HeroPlayerScript::GlideRound(const Vec3& pivot, const Vec3& feet, const Vec3& lookAt)
{
    glide.Stop();
    glideTo = feet;
    glide = StartRoutine(Glide(pivot, feet, lookAt));
}

Routine HeroPlayerScript::Glide(Vec3 pivot, Vec3 feet, Vec3 lookAt)
{
    const CharacterMover* mover = characterController.Get();
    const float lift = mover ? mover->height / 2 - mover->center.y + mover->skinWidth : 0;
    const Vec3 from = Object().Position() - pivot, to = feet - pivot;
    const float yaw = Space::YawTowards(from), turn = Space::DeltaAngle(yaw, Space::YawTowards(to));
    const float fromAway = glm::length(Vec2(from.x, from.z)), toAway = glm::length(Vec2(to.x, to.z));
    if (CameraScript::Instance)
        CameraScript::Instance->TurnFrom(feet, lookAt, GlideSeconds);
    for (float time = 0; time < GlideSeconds && !firstPersonController->IsEnabled();) {
        time += Clock::GameFrame();
        const float part = Space::SmoothStep(std::min(time / GlideSeconds, 1.0f));
        const Vec3 way = Space::Yaw(yaw + turn * part) * Space::Forward;
        Vec3 place = pivot + way * glm::mix(fromAway, toAway, part);
        place.y = Object().Position().y - lift;
        Object().SetPosition(OnGround(place) + Vec3(0, lift, 0));
        co_await Wait::Frame();
    }
}

}
