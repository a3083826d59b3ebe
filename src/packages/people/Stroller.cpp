#include "packages/people/Stroller.h"

#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/nav/NavAgent.h"

KIND(Stroller, Component)
{
    FIELD(places);
    FIELD(secondsThere);
}

void Stroller::OnStarted()
{
    agent = Get<NavAgent>();
    body = Get<Animator>();
    if (body)
        body->speed = 1 / Object().Scale().y; // short legs step quicker
}

void Stroller::OnFrame()
{
    if (!agent || places.empty())
        return;
    const Vec3 velocity = agent->Velocity();
    if (body)
        body->SetFloat("Speed", glm::length(Vec2(velocity.x, velocity.z)), 0.1f);
    if (!isOnTheWay) {
        isOnTheWay = agent->SetDestination(places[next]);
        isThere = false;
        waited = 0;
        return;
    }
    isThere = isThere || agent->HasArrived();
    if (!isThere)
        return;
    const Vec3 ahead = places[next] - Object().Position();
    if (glm::length(Vec2(ahead.x, ahead.z)) > 0.5f)
        Object().SetRotation(Space::TurnTowards(Object().Rotation(), Space::Yaw(Space::YawTowards(ahead)),
                                                180 * Clock::GameFrame()));
    waited += Clock::GameFrame();
    if (waited < secondsThere)
        return;
    next = (next + 1) % places.size();
    isOnTheWay = false;
}
