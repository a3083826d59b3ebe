#include "engine/nav/NavAgent.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/nav/Navigation.h"
#include "engine/nav/WayFinder.h"
#include "engine/physics/Physics.h"

#include <recastnavigation/DetourCrowd.h>

#include <algorithm>
#include <array>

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

constexpr size_t StretchOfCrowd = 64; // polygons of a way that the crowd has at a time

std::vector<NavAgent*> agents;

const dtCrowdAgent* InCrowd(int number)
{
    const dtCrowd* crowd = Navigation::Crowd();
    const dtCrowdAgent* agent =
        crowd && number >= 0 ? const_cast<dtCrowd*>(crowd)->getAgent(number) : nullptr;
    return agent && agent->active && agent->state != DT_CROWDAGENT_STATE_INVALID ? agent : nullptr;
}

Vec3 At(const float* values)
{
    return {values[0], values[1], values[2]};
}

// To get past others is by far the dearest part of a step. Who goes alone, or leaves them behind, needs none
// of it.
bool IsMeetingSomebody(const dtCrowdAgent& agent)
{
    constexpr float TooNear = 1.2f;
    return std::any_of(agent.neis, agent.neis + agent.nneis, [&agent](const dtCrowdNeighbour& neighbour) {
        const dtCrowdAgent& other = *Navigation::Crowd()->getAgent(neighbour.idx);
        const Vec3 way = At(other.npos) - At(agent.npos);
        return glm::length(way) < TooNear || glm::dot(way, At(other.vel) - At(agent.vel)) < 0;
    });
}

// What the crowd does for an agent in this frame.
uint8_t CareFor(int number)
{
    constexpr int Glances = 8; // a look ahead for a shorter way in every so many frames
    uint8_t care = DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OPTIMIZE_TOPO | DT_CROWD_SEPARATION;
    if ((Clock::FrameCount() + number) % Glances == 0)
        care |= DT_CROWD_OPTIMIZE_VIS;
    if (IsMeetingSomebody(*InCrowd(number)))
        care |= DT_CROWD_OBSTACLE_AVOIDANCE;
    return care;
}

bool IsThere(dtPolyRef polygon)
{
    const dtCrowd* crowd = Navigation::Crowd();
    return crowd->getNavMeshQuery()->isValidPolyRef(polygon, crowd->getFilter(0));
}

Vec3 PointOn(dtPolyRef polygon, Vec3 point)
{
    const Vec3 wanted = point;
    Navigation::Crowd()->getNavMeshQuery()->closestPointOnPoly(polygon, &wanted.x, &point.x, nullptr);
    return point;
}

Vec3 MiddleOf(dtPolyRef polygon)
{
    const dtMeshTile* tile = nullptr;
    const dtPoly* shape = nullptr;
    Navigation::Crowd()->getNavMeshQuery()->getAttachedNavMesh()->getTileAndPolyByRefUnsafe(polygon, &tile,
                                                                                            &shape);
    Vec3 sum(0);
    for (int i = 0; i < shape->vertCount; ++i)
        sum += At(&tile->verts[size_t(shape->verts[i]) * 3]);
    return sum / float(shape->vertCount);
}

std::span<const dtPolyRef> CorridorOf(const dtCrowdAgent& agent)
{
    return {agent.corridor.getPath(), size_t(agent.corridor.getPathCount())};
}

void SetCorridor(dtCrowdAgent& agent, std::span<const dtPolyRef> polygons, const Vec3& end)
{
    const std::vector<dtPolyRef> path(polygons.begin(), polygons.end()); // they may be the corridor's own
    agent.corridor.setCorridor(&end.x, path.data(), int(path.size()));
    agent.targetRef = path.back();
    std::copy_n(&end.x, 3, agent.targetPos);
    agent.targetState = DT_CROWDAGENT_TARGET_VALID;
    agent.targetReplan = false;
    agent.partial = false;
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

void NavAgent::Join(float reach)
{
    const std::optional<Vec3> start = Navigation::NearestPoint(Object().Position(), reach);
    if (!start)
        return;
    dtCrowdAgentParams params{};
    params.radius = radius;
    params.height = height;
    params.maxAcceleration = acceleration;
    params.maxSpeed = speed;
    params.collisionQueryRange = radius * 10;
    params.pathOptimizationRange = radius * 30;
    params.separationWeight = 0.3f; // with more they leave the pavement to pass each other
    number = Navigation::Crowd()->addAgent(&start->x, &params);
    if (number < 0) {
        Navigation::EnlargeCrowd(); // where everybody joins, this one too
        return;
    }
    if (movesObject && !isLed)
        Object().SetPosition(*start);
    ground.isFelt = false;
    ledTo = Object().Position();
    followedVersion = Object().PoseVersion();
    if (hasDestination)
        SetDestination(destination);
}

// Whoever came off the ground finds back to it.
void NavAgent::JoinAgain()
{
    constexpr float Pause = 0.2f, RoundCars = 6; // m: two may have been parked with him in between
    outsideFor += Clock::GameFrame();
    if (outsideFor < Pause)
        return;
    outsideFor = 0;
    Leave();
    Join(RoundCars);
}

void NavAgent::Leave()
{
    if (number >= 0 && Navigation::Crowd()) {
        Navigation::Crowd()->removeAgent(number);
        Navigation::Ways()->Forget(*this);
    }
    number = -1;
    isSearching = false;
    way.clear();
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
    const uint8_t care = CareFor(number);
    if (params.maxSpeed == wanted && params.maxAcceleration == acceleration && params.radius == room &&
        params.updateFlags == care)
        return;
    params.maxSpeed = wanted;
    params.maxAcceleration = acceleration;
    params.radius = room;
    params.updateFlags = care;
    Navigation::Crowd()->updateAgentParameters(number, &params);
}

// On the very edge of the ground, rounding can hold it at a corner for good: a step inwards frees it.
void NavAgent::StepOffCorner()
{
    constexpr float Patience = 0.3f, Step = 0.1f; // seconds, metres
    dtCrowdAgent& agent = *Navigation::Crowd()->getEditableAgent(number);
    const Vec3 place = At(agent.npos);
    const float pace = glm::length(Velocity()), seconds = Clock::GameFrame();
    const bool isHeld =
        pace > 0.2f * speed && glm::distance(place, std::exchange(lastPlace, place)) < 0.05f * pace * seconds;
    heldFor = isHeld ? heldFor + seconds : 0;
    if (heldFor < Patience)
        return;
    heldFor = 0;
    const Vec3 inwards = MiddleOf(agent.corridor.getFirstPoly()) - place;
    const Vec3 freed = place + inwards * std::min(Step / std::max(glm::length(inwards), 0.001f), 1.0f);
    std::copy_n(&freed.x, 3, agent.npos);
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
    if (!polygon)
        return false;
    destination = point;
    hasDestination = true;
    targetPoint = nearest;
    const bool isSameTarget = std::exchange(target, polygon) == polygon;
    // Whoever follows somebody asks each frame, and walks on while the way is searched.
    constexpr float Near = 3;
    if (isSearching && (isSameTarget || glm::distance(nearest, searchedPoint) < Near))
        return true;
    if (way.empty() || way.back() != polygon) {
        FindWay();
    } else if (handedOver == way.size()) {
        dtCrowdAgent& agent = *Navigation::Crowd()->getEditableAgent(number);
        SetCorridor(agent, CorridorOf(agent), nearest);
    }
    return true;
}

void NavAgent::FindWay()
{
    const dtPathCorridor& corridor = InCrowd(number)->corridor;
    isSearching = true;
    searchedPoint = targetPoint;
    Navigation::Ways()->Ask(*this, {corridor.getFirstPoly(), At(corridor.getPos())}, {target, targetPoint});
}

void NavAgent::TakeWay(std::span<const uint32_t> polygons, bool wasCutShort)
{
    isSearching = false;
    if (!InCrowd(number))
        return;
    if (polygons.empty()) { // the ground changed under the search
        SetDestination(destination);
        return;
    }
    // It has walked on meanwhile: from where it is now back to the way.
    dtCrowdAgent& agent = *Navigation::Crowd()->getEditableAgent(number);
    const Vec3 back = PointOn(polygons.front(), At(agent.npos));
    std::array<dtPolyRef, 64> steps;
    int count = 0;
    Navigation::Crowd()->getNavMeshQuery()->findPath(agent.corridor.getFirstPoly(), polygons.front(),
                                                     agent.npos, &back.x, Navigation::Crowd()->getFilter(0),
                                                     steps.data(), &count, int(steps.size()));
    const auto meeting =
        std::ranges::find_first_of(steps.begin(), steps.begin() + count, polygons.begin(), polygons.end());
    if (meeting == steps.begin() + count) {
        FindWay();
        return;
    }
    way.assign(steps.begin(), meeting);
    way.insert(way.end(), std::ranges::find(polygons, *meeting), polygons.end());
    goesOnFromEnd = wasCutShort && polygons.size() > 1 && way.back() != target;
    handedOver = std::min(way.size(), StretchOfCrowd);
    SetCorridor(agent, std::span(way).first(handedOver), PointOn(way[handedOver - 1], targetPoint));
}

// The crowd has room for 256 polygons, and ends the process when a way has more.
void NavAgent::HandOverWay()
{
    if (!InCrowd(number) || way.empty() || isSearching || (handedOver == way.size() && !goesOnFromEnd))
        return;
    dtCrowdAgent& agent = *Navigation::Crowd()->getEditableAgent(number);
    const std::span<const dtPolyRef> left = CorridorOf(agent);
    if (left.size() > StretchOfCrowd / 2)
        return;
    const std::span next =
        std::span(way).subspan(handedOver, std::min(StretchOfCrowd / 2, way.size() - handedOver));
    if (next.empty() || left.back() != way[handedOver - 1] || !std::ranges::all_of(next, &IsThere)) {
        FindWay();
        return;
    }
    std::vector<dtPolyRef> stretch(left.begin(), left.end());
    stretch.insert(stretch.end(), next.begin(), next.end());
    handedOver += next.size();
    SetCorridor(agent, stretch, PointOn(stretch.back(), targetPoint));
}

// After the ground has changed: as far as the way is still there, and on from there by a new one.
void NavAgent::CheckWay()
{
    if (!InCrowd(number))
        return;
    dtCrowdAgent& agent = *Navigation::Crowd()->getEditableAgent(number);
    const std::span<const dtPolyRef> corridor = CorridorOf(agent);
    const auto gap = std::ranges::find_if_not(corridor, &IsThere);
    if (gap == corridor.end())
        return;
    if (gap == corridor.begin()) {
        Leave();
        Join();
        return;
    }
    way.assign(corridor.begin(), gap);
    handedOver = way.size();
    if (!hasDestination)
        return;
    SetCorridor(agent, way, PointOn(way.back(), targetPoint));
    SetDestination(destination);
}

bool NavAgent::IsPathPending() const
{
    return isSearching;
}

bool NavAgent::HasPath() const
{
    return InCrowd(number) && hasDestination && !way.empty();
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
    const bool isWholeWay = handedOver == way.size() && !goesOnFromEnd;
    return distance + glm::distance(from, isWholeWay ? At(agent->corridor.getTarget()) : targetPoint);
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
    return IsOnMesh();
}

// The walkable mesh is only right to a hand's breadth; feet stand on what is there. That is felt a few times
// in each step, and taken as even in between.
Vec3 NavAgent::OnGround(Vec3 position)
{
    constexpr float Even = 0.15f, Reach = 0.4f, Steepest = 0.7f;
    Vec3 gone = position - ground.point;
    if (!ground.isFelt || glm::length(Vec2(gone.x, gone.z)) > Even) {
        RayHit hit;
        const bool isThere = Physics::Ray(position + Vec3(0, Reach, 0), {0, -1, 0}, 2 * Reach, hit);
        ground = {isThere ? hit.point : position, isThere && hit.normal.y > Steepest ? hit.normal : Space::Up,
                  true};
        gone = position - ground.point;
    }
    position.y = ground.point.y - (gone.x * ground.normal.x + gone.z * ground.normal.z) / ground.normal.y;
    return position;
}

void NavAgent::TellWhereItIs()
{
    const Vec3 position = Object().Position();
    if (glm::distance(position, NextPosition()) > 1) {
        Leave();
        Join();
    }
    const Vec3 step = position - std::exchange(ledTo, position);
    const float seconds = Clock::GameFrame();
    if (!InCrowd(number) || seconds < 1e-4f)
        return;
    dtCrowdAgent& agent = *Navigation::Crowd()->getEditableAgent(number);
    for (int axis = 0; axis < 3; ++axis) {
        agent.vel[axis] = step[axis] / seconds;
        agent.npos[axis] = position[axis];
    }
}

void NavAgent::Follow()
{
    if (!InCrowd(number))
        JoinAgain();
    if (isLed) {
        TellWhereItIs();
        return;
    }
    // Whoever was moved by code goes on from there, and whom the crowd carried further than it can walk, as
    // it does now and then, from where it was.
    const float step = Object().PoseVersion() != followedVersion ? 0.1f : 1 + speed * Clock::GameFrame(); // m
    if (movesObject && glm::distance(Object().Position(), NextPosition()) > step)
        Warp(Object().Position());
    if (!InCrowd(number))
        return;
    ApplySettings();
    StepOffCorner();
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

void NavAgent::CheckWays()
{
    for (NavAgent* agent : agents)
        agent->CheckWay();
}

void NavAgent::HandOverWays()
{
    for (NavAgent* agent : agents)
        agent->HandOverWay();
}

void NavAgent::FollowCrowd()
{
    for (NavAgent* agent : agents)
        agent->Follow();
}
