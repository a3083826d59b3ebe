#include "services/WashHose.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Material.h"
#include "engine/render/Tube.h"
#include "services/HoseChain.h"
#include "services/WashingPump.h"

#include <algorithm>
#include <array>
#include <cmath>

KIND(Hearthforge::WashHose, Component)
{
    FIELD(anchor);
    FIELD(sides);
    FIELD(length);
    FIELD(maxSlack);
    FIELD(radius);
    FIELD(stubLocal);
    FIELD(stubDirection);
    FIELD(color);
    FIELD(drag);
}

namespace Hearthforge {

static constexpr float StillAt = 0.001f;       // metres that an end may move
static constexpr double LooksRoundEvery = 0.3; // seconds, while it lies still

static Vec3 Level(const Vec3& way)
{
    return {way.x, 0, way.z};
}

static Vec3 Normalized(const Vec3& way)
{
    const float length = glm::length(way);
    return length > 1e-5f ? way / length : Vec3(0);
}

void WashHose::OnStarted()
{
    if (!anchor)
        return SetEnabled(false);
    FindWalls();
    chain = std::make_unique<HoseChain>(Object());
    chain->radius = radius;
    chain->drag = drag;
    chain->floor = FindFloor();
    chain->Hang(anchor->Position(), End(), maxSlack);
    for (int step = 0; step < 120 && !chain->IsAtRest(); ++step)
        MoveOn();

    SceneObject* drawn = SceneObject::Create("WashHose");
    hose = drawn->Add<Tube>();
    hose->radius = hose->endRadius = radius;
    hose->shadowMode = ShadowMode::Off;
    hose->materials.Set(0, Material::Find("Hose"));
    hose->values.SetColor(PropertyId("_BaseColor"), color);
    hose->Bend(chain->Places());
}

void WashHose::OnDestroyed()
{
    if (hose)
        hose->Object().Destroy();
}

float WashHose::FindFloor() const
{
    const Vec3 from = anchor->Position();
    std::array<RayHit, 8> below;
    const size_t count = Physics::RayAll(from, -Space::Up, 6, below, {.layers = Layers::All});
    float floor = count > 0 ? from.y : from.y - 3.5f;
    for (size_t i = 0; i < count; ++i)
        floor = std::min(floor, below[i].point.y);
    return floor;
}

void WashHose::FindWalls()
{
    const Vec3 from = anchor->Position();
    for (const Ref<Collider>& side : sides)
        if (side) {
            const Vec3 place = side->ClosestPoint(from);
            walls.push_back({place, Normalized(Level(from - place))});
        }
}

Vec3 WashHose::End() const
{
    return Object().PointToWorld(stubLocal);
}

void WashHose::MoveOn()
{
    const Vec3 start = anchor->Position(), end = End();
    chain->MoveOn({start, end, Normalized(Object().DirectionToWorld(stubDirection))},
                  std::min(glm::distance(start, end) + maxSlack, length));
}

void WashHose::OnLateFrame()
{
    const bool areEndsStill = glm::distance(anchor->Position(), chain->Places().front()) < StillAt &&
                              glm::distance(End(), chain->Places().back()) < StillAt;
    if (chain->IsAtRest() && areEndsStill) {
        if (Clock::GameTime() < nextWakeCheck)
            return;
        nextWakeCheck = Clock::GameTime() + LooksRoundEvery;
        if (!chain->IsSomethingMovingNearby())
            return;
    }
    clock += std::min(Clock::GameFrame(), 0.1f);
    for (; clock >= HoseChain::Step; clock -= HoseChain::Step)
        MoveOn();
    hose->Bend(chain->Places());
}

// --- whoever holds the lance -------------------------------------------------------------------------------

Vec3 WashHose::Tether(const Vec3& move)
{
    const WashHose* hose = WashingPump::Held ? WashingPump::Held->Get<WashHose>().Get() : nullptr;
    return hose && hose->IsActiveAndEnabled() ? hose->Held(move) : move;
}

// Without so much of the step as goes that way.
static Vec3 Less(const Vec3& move, const Vec3& way, float most)
{
    return move - way * std::clamp(glm::dot(move, way), 0.0f, most);
}

Vec3 WashHose::Held(Vec3 move) const
{
    const Vec3 start = anchor->Position(), end = End(), away = Level(end + move - start);
    const float drop = start.y - end.y;
    const float tooFar = glm::length(away) - std::sqrt(std::max(length * length - drop * drop, 0.0f));
    if (tooFar > 0)
        move = Less(move, Normalized(away), tooFar);
    if (chain->Length() > length * 1.02f) // it has caught on something
        move = Less(move, Normalized(Level(end - chain->Places()[24])), 1);
    for (const Wall& wall : walls)
        if (glm::dot(end + move - wall.place, wall.normal) < 0.05f)
            move = Less(move, -wall.normal, 1);
    return move;
}

}
