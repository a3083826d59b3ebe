#include "services/ServiceWorker.h"

#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/nav/NavAgent.h"
#include "packages/people/Bystander.h"

KIND(Hearthforge::ServiceWorker, Component) {}

namespace Hearthforge {

static float LevelDistance(const Vec3& from, const Vec3& to)
{
    return glm::distance(Vec2(from.x, from.z), Vec2(to.x, to.z));
}

void ServiceWorker::OnCreated()
{
    agent = Get<NavAgent>();
    animator = Get<Animator>();
    before = Object().Position();
    if (agent)
        agent->SetEnabled(false); // until he walks
}

void ServiceWorker::MoveTo(const SceneObject& newPlace)
{
    if (!agent)
        return OnArrived();
    place = &newPlace;
    hasPath = true;
    walksFor = 0;
    agent->SetEnabled(true);
    agent->SetDestination(place->Position());
}

void ServiceWorker::OnFrame()
{
    Advance();
    ShowSteps();
    if (!place || Bystander::IsMakingWay(Object()))
        return;
    hasPath ? Walk() : Stand();
}

void ServiceWorker::ShowSteps()
{
    const Vec3 from = std::exchange(before, Object().Position());
    const float seconds = Clock::GameFrame();
    if (animator && seconds > 0.0001f)
        animator->SetFloat("Speed", LevelDistance(from, before) / seconds, 0.1f);
}

void ServiceWorker::Walk()
{
    constexpr float LongestWalk = 12; // seconds
    constexpr float Near = 0.5f;
    walksFor += Clock::GameFrame();
    if (agent->IsOnMesh() && !agent->HasArrived() && walksFor < LongestWalk)
        return;
    agent->SetEnabled(false);
    if (LevelDistance(Object().Position(), place->Position()) > Near)
        Object().SetPosition(place->Position());
    hasPath = isInPlace = false;
    OnArrived();
}

void ServiceWorker::Stand()
{
    constexpr float PushedAside = 0.6f;
    constexpr float Step = 0.5f, Turn = 240; // a second
    const Vec3 way = place->Position() - Object().Position();
    const float metres = glm::length(way);
    if (metres > PushedAside)
        return MoveTo(*place);
    if (isInPlace)
        return;
    const float seconds = Clock::GameFrame();
    if (metres > 0)
        Object().SetPosition(Object().Position() + way * std::min(Step * seconds / metres, 1.0f));
    Object().SetRotation(Space::TurnTowards(Object().Rotation(), place->Rotation(), Turn * seconds));
    isInPlace = metres < 0.01f && Space::AngleBetween(Object().Rotation(), place->Rotation()) < 1;
}

}
