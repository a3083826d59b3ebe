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

static constexpr float GlideSeconds = 0.7f, BackSeconds = 0.35f;
static constexpr float StepUp = 0.6f, StepDown = 2; // metres that the ground may rise and fall on the way

static Vec3 OnGround(const Vec3& feet)
{
    return Ground::Below(feet + Vec3(0, StepUp, 0), StepUp + StepDown).value_or(feet);
}

Vec3 HeroPlayerScript::WhereHeWillStand() const
{
    return glide ? glideTo : Object().Position();
}

namespace {

// Round a pivot from one place to another, at an even change of distance.
struct Arc {
    Arc(const Vec3& pivot, const Vec3& from, const Vec3& to)
        : pivot(pivot), yaw(Space::YawTowards(from - pivot)),
          turn(Space::DeltaAngle(yaw, Space::YawTowards(to - pivot))), fromAway(Away(from)), toAway(Away(to))
    {
    }

    Vec3 At(float part) const
    {
        part = Space::SmoothStep(std::min(part, 1.0f));
        return pivot + Space::Yaw(yaw + turn * part) * Space::Forward * glm::mix(fromAway, toAway, part);
    }

private:
    float Away(const Vec3& place) const { return glm::length(Vec2(place.x - pivot.x, place.z - pivot.z)); }

    Vec3 pivot;
    float yaw, turn, fromAway, toAway;
};

}

void HeroPlayerScript::GlideRound(const Vec3& pivot, const Vec3& feet, const Vec3& lookAt)
{
    const CameraScript* eyes = CameraScript::Instance.Get();
    if (!glide) {
        glideFrom = Object().Position();
        lookedFrom = eyes ? Vec2(eyes->h, eyes->v) : Vec2(0);
    }
    glide.Stop();
    glideTo = feet;
    glide = StartRoutine(Glide(pivot, feet, lookAt));
}

// Then back to where he came from: from there he could use what the panel was about.
Routine HeroPlayerScript::Glide(Vec3 pivot, Vec3 feet, Vec3 lookAt)
{
    constexpr float Still = 0.5f; // metres; else something has taken him elsewhere
    const CharacterMover* mover = characterController.Get();
    const float lift = mover ? mover->height / 2 - mover->center.y + mover->skinWidth : 0;
    if (CameraScript::Instance)
        CameraScript::Instance->TurnFrom(feet, lookAt, GlideSeconds);
    const auto goTo = [&](Vec3 place) {
        place.y = Object().Position().y - lift;
        Object().SetPosition(OnGround(place) + Vec3(0, lift, 0));
    };
    const Arc there(pivot, Object().Position(), feet);
    for (float time = 0; time < GlideSeconds && !firstPersonController->IsEnabled();) {
        time += Clock::GameFrame();
        goTo(there.At(time / GlideSeconds));
        co_await Wait::Frame();
    }
    const Vec3 stood = Object().Position();
    while (!firstPersonController->IsEnabled())
        co_await Wait::Frame();
    co_await Wait::Frame();
    const bool goesOn = firstPersonController->IsHeld(); // he has bought or sold it
    if (goesOn || glm::distance(stood, Object().Position()) > Still)
        co_return;
    if (CameraScript::Instance)
        CameraScript::Instance->TurnTo(lookedFrom.x, lookedFrom.y, BackSeconds);
    glideTo = glideFrom;
    const Arc back(pivot, stood, glideFrom);
    // Also while he holds the stick: he may have been led over a hedge.
    for (float time = 0; time < BackSeconds && firstPersonController->IsEnabled();) {
        time += Clock::GameFrame();
        goTo(back.At(time / BackSeconds));
        co_await Wait::Frame();
    }
}

}
