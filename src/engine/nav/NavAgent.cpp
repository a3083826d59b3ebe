#include "engine/nav/NavAgent.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/nav/Navigation.h"
#include "engine/physics/Physics.h"

#include <recastnavigation/DetourCrowd.h>

#include <algorithm>
#include <vector>

KIND(NavAgent, Component)
{
    FIELD(speed);
    FIELD(acceleration);
    FIELD(angularSpeed);
    FIELD(radius);
    FIELD(height);
    FIELD(stoppingDistance);
    FIELD(movesObject);
    FIELD(turnsObject);
    FIELD(isLed);
}

namespace {

std::vector<NavAgent*> agents;

const dtCrowdAgent* InCrowd(int number)
{
    const dtCrowd* crowd = Navigation::Crowd();
    const dtCrowdAgent* agent =
        crowd && number >= 0 ? const_cast<dtCrowd*>(crowd)->getAgent(number) : nullptr;
    return agent && agent->active ? agent : nullptr;
}

Vec3 At(const float* values)
{
    return {values[0], values[1], values[2]};
}

// The walkable mesh is only right to a hand's breadth; feet stand on what is there.
Vec3 OnGround(Vec3 position)
{
    constexpr float Reach = 0.4f;
    RayHit ground;
    if (Physics::Ray(position + Vec3(0, Reach, 0), {0, -1, 0}, 2 * Reach, ground))
        position.y = ground.point.y;
    return position;
}

// Where a way to a point can end: the ground near it, looked for further and further off.
dtPolyRef FindGround(const Vec3& point, Vec3& nearest)
{
    const dtNavMeshQuery* query = Navigation::Crowd()->getNavMeshQuery();
    const dtQueryFilter filter;
    for (const float range : {0.5f, 2.0f, 6.0f}) {
        const float reach[3] = {range, std::max(range, 2.0f), range};
        dtPolyRef polygon = 0;
        query->findNearestPoly(&point.x, reach, &filter, &polygon, &nearest.x);
        if (polygon)
            return polygon;
    }
    return 0;
}

}

void NavAgent::OnEnabled()
{
    agents.push_back(this);
    Join();
}

void NavAgent::OnDisabled()
{
    Leave();
    std::erase(agents, this);
    hasDestination = false;
}

void NavAgent::Join()
{
    const std::optional<Vec3> ground = Navigation::NearestPoint(Object().Position(), 2);
    if (!ground)
        return;
    dtCrowdAgentParams params{};
    params.radius = radius;
    params.height = height;
    params.maxAcceleration = acceleration;
    params.maxSpeed = speed;
    params.collisionQueryRange = radius * 10;
    params.pathOptimizationRange = radius * 30;
    params.separationWeight = 0.3f; // with more they leave the pavement to pass each other
    params.updateFlags = DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OBSTACLE_AVOIDANCE | DT_CROWD_OPTIMIZE_VIS |
                         DT_CROWD_OPTIMIZE_TOPO | DT_CROWD_SEPARATION;
    number = Navigation::Crowd()->addAgent(&ground->x, &params);
    if (movesObject && !isLed && number >= 0)
        Object().SetPosition(*ground);
    ledTo = Object().Position();
    followedVersion = Object().PoseVersion();
}

void NavAgent::Leave()
{
    if (number >= 0 && Navigation::Crowd())
        Navigation::Crowd()->removeAgent(number);
    number = -1;
}

void NavAgent::JoinCrowd()
{
    for (NavAgent* agent : agents)
        agent->Join();
}

void NavAgent::LeaveCrowd()
{
    for (NavAgent* agent : agents)
        agent->Leave();
}

void NavAgent::ApplySettings()
{
    dtCrowdAgentParams params = InCrowd(number)->params;
    const float wanted = isStopped || RemainingDistance() <= stoppingDistance ? 0 : speed;
    // Two who meet in a narrow gap would stand there for good: they turn their shoulders.
    const float seconds = Clock::GameFrame();
    blockedFor = wanted > 0 && glm::length(Velocity()) < 0.2f * speed ? blockedFor + seconds : 0;
    squeezesFor = blockedFor > 1 ? 3 : squeezesFor - seconds;
    const float room = squeezesFor > 0 ? radius * 0.4f : radius;
    if (params.maxSpeed == wanted && params.maxAcceleration == acceleration && params.radius == room)
        return;
    params.maxSpeed = wanted;
    params.maxAcceleration = acceleration;
    params.radius = room;
    Navigation::Crowd()->updateAgentParameters(number, &params);
}

bool NavAgent::IsOnMesh() const
{
    return InCrowd(number) != nullptr;
}

bool NavAgent::SetDestination(const Vec3& point)
{
    if (!InCrowd(number) || !Space::IsFinite(point))
        return false;
    Vec3 nearest;
    const dtPolyRef polygon = FindGround(point, nearest);
    if (!polygon || !Navigation::Crowd()->requestMoveTarget(number, polygon, &nearest.x))
        return false;
    destination = point;
    hasDestination = true;
    return true;
}

void NavAgent::ResetPath()
{
    hasDestination = false;
    if (InCrowd(number))
        Navigation::Crowd()->resetMoveTarget(number);
}

bool NavAgent::IsPathPending() const
{
    const dtCrowdAgent* agent = InCrowd(number);
    return agent && (agent->targetState == DT_CROWDAGENT_TARGET_REQUESTING ||
                     agent->targetState == DT_CROWDAGENT_TARGET_WAITING_FOR_QUEUE ||
                     agent->targetState == DT_CROWDAGENT_TARGET_WAITING_FOR_PATH);
}

bool NavAgent::HasPath() const
{
    const dtCrowdAgent* agent = InCrowd(number);
    return agent && hasDestination && agent->targetState == DT_CROWDAGENT_TARGET_VALID;
}

float NavAgent::RemainingDistance() const
{
    const dtCrowdAgent* agent = InCrowd(number);
    if (!agent || !HasPath())
        return 0;
    Vec3 from = At(agent->npos);
    float distance = 0;
    for (int corner = 0; corner < agent->ncorners; ++corner) {
        distance += glm::distance(from, At(&agent->cornerVerts[corner * 3]));
        from = At(&agent->cornerVerts[corner * 3]);
    }
    // Only the next corners are known; beyond them as the crow flies.
    return distance + glm::distance(from, At(agent->corridor.getTarget()));
}

bool NavAgent::HasArrived() const
{
    return hasDestination && !IsPathPending() && RemainingDistance() <= stoppingDistance + 0.05f;
}

void NavAgent::SetStopped(bool stopped)
{
    isStopped = stopped;
}

Vec3 NavAgent::Velocity() const
{
    const dtCrowdAgent* agent = InCrowd(number);
    return agent ? At(agent->vel) : Vec3(0);
}

void NavAgent::ClearVelocity()
{
    if (InCrowd(number))
        std::fill_n(Navigation::Crowd()->getEditableAgent(number)->vel, 3, 0.0f);
}

Vec3 NavAgent::NextPosition() const
{
    const dtCrowdAgent* agent = InCrowd(number);
    return agent ? At(agent->npos) : Object().Position();
}

Vec3 NavAgent::SteeringTarget() const
{
    const dtCrowdAgent* agent = InCrowd(number);
    return agent && agent->ncorners > 0 ? At(agent->cornerVerts) : NextPosition();
}

bool NavAgent::Warp(const Vec3& point)
{
    Object().SetPosition(point);
    Leave();
    Join();
    if (hasDestination)
        SetDestination(destination);
    return IsOnMesh();
}

void NavAgent::TellWhereItIs()
{
    const Vec3 position = Object().Position();
    if (glm::distance(position, NextPosition()) > 1) {
        Leave();
        Join();
    }
    const Vec3 way = position - std::exchange(ledTo, position);
    const float seconds = Clock::GameFrame();
    if (!InCrowd(number) || seconds < 1e-4f)
        return;
    dtCrowdAgent& agent = *Navigation::Crowd()->getEditableAgent(number);
    for (int axis = 0; axis < 3; ++axis) {
        agent.vel[axis] = way[axis] / seconds;
        agent.npos[axis] = position[axis];
    }
}

void NavAgent::Follow()
{
    if (isLed) {
        TellWhereItIs();
        return;
    }
    // Whoever was moved by code goes on from there.
    if (movesObject && Object().PoseVersion() != followedVersion &&
        glm::distance(Object().Position(), NextPosition()) > 0.1f)
        Warp(Object().Position());
    if (!InCrowd(number))
        return;
    ApplySettings();
    if (turnsObject) {
        const Vec3 velocity = Velocity();
        if (glm::length(Vec2(velocity.x, velocity.z)) > 0.15f)
            Object().SetRotation(Space::TurnTowards(Object().Rotation(),
                                                    Space::Yaw(Space::YawTowards(velocity)),
                                                    angularSpeed * Clock::GameFrame()));
    }
    if (movesObject)
        Object().SetPosition(OnGround(NextPosition()));
    Object().ToWorld();
    followedVersion = Object().PoseVersion();
}

void NavAgent::FollowCrowd()
{
    for (NavAgent* agent : agents)
        agent->Follow();
}
