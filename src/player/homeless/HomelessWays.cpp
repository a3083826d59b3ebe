// How the homeless man gets from one place to another.
#include "engine/core/Clock.h"
#include "engine/nav/NavAgent.h"
#include "engine/nav/Navigation.h"
#include "packages/people/Bystander.h"
#include "player/homeless/HomelessNpc.h"
#include "state/Ground.h"

static constexpr float MeshRange = 3;      // metres
static constexpr float LongestWalk = 60;   // seconds
static constexpr float TurnsWalking = 360; // degrees a second
static constexpr float TurnsStanding = 300;

static float DistanceOnGround(const Vec3& from, const Vec3& to)
{
    // Height is left out, so a spot on a kerb counts as reached when he stands beside it at
    // another level.
    return glm::distance(Vec2(from.x, from.z), Vec2(to.x, to.z));
}

std::optional<float> HomelessNpc::GroundHeight(const Vec3& point)
{
    // Not the roof that he stands under.
    const auto ground = Ground::Below(point + Vec3(0, 0.5f, 0), 3);
    return ground ? std::optional(ground->y) : std::nullopt;
}

// Waits until no bystander has the spot, walks to the walkable point nearest to it and goes the
// rest in a straight line, since the spot itself may lie off the mesh. Within 15 cm he only turns.
Routine HomelessNpc::GoToSpot()
{
    const Vec3 spot = SpotPosition();
    while (Bystander::IsTaken(spot))
        co_await Wait::Seconds(1);
    if (DistanceOnGround(Object().Position(), spot) > 0.15f) {
        if (const auto nearby = Navigation::NearestPoint(spot, MeshRange))
            co_await WalkTo(*nearby, 0.1f, false);
        agent->SetEnabled(false);
        co_await Step(spot);
    }
    co_await Turn(SpotRotation());
}

// Ends without telling why: he arrived, found no path, ran out of time or went off duty. Callers
// must check for themselves what still holds, as Collect does.
Routine HomelessNpc::WalkTo(Vec3 target, float stopDistance, bool working)
{
    if (!agent->IsEnabled()) {
        const auto start = Navigation::NearestPoint(Object().Position(), MeshRange);
        if (!start)
            co_return;
        co_await Step(*start);
        agent->SetEnabled(true);
        // Step has brought him to this point; the agent must start from there too, not from where
        // it was switched off.
        agent->Warp(*start);
    }
    if (!agent->IsOnMesh())
        co_return;
    agent->stoppingDistance = stopDistance;
    agent->SetStopped(false);
    if (!agent->SetDestination(target))
        co_return;
    // A pending path counts as being on the way, or the walk could end before it began. With a
    // stopDistance of 0.4 he has arrived at 0.45 m.
    const auto isOnWay = [&] {
        return (!working || OnDuty()) &&
               (agent->IsPathPending() || agent->RemainingDistance() > stopDistance + 0.05f);
    };
    for (float time = 0; time < LongestWalk && agent->IsOnMesh() && isOnWay(); time += Clock::GameFrame())
        co_await Wait::Frame();
    if (agent->IsOnMesh()) {
        agent->SetStopped(true);
        agent->ClearVelocity();
    }
}

void HomelessNpc::FollowAgent()
{
    const Vec3 next = agent->NextPosition();
    // The mesh only approximates the floor, so the height comes from the ground below and from the
    // agent only where none is found.
    Object().SetPosition({next.x, GroundHeight(next).value_or(next.y), next.z});
}

Routine HomelessNpc::Step(Vec3 to)
{
    const Vec3 from = Object().Position();
    // 2.5 m at 1.25 m/s take 2 seconds. Under 0.02 seconds, about 2.5 cm, he is simply put there,
    // which also spares LookAlong a direction without length.
    const float duration = DistanceOnGround(from, to) / walkSpeed;
    if (duration > 0.02f) {
        const Quat heading = Space::LookAlong({to.x - from.x, 0, to.z - from.z});
        stepSpeed = walkSpeed;
        for (float time = 0; time < duration; time += Clock::GameFrame()) {
            Object().SetPositionAndRotation(
                glm::mix(from, to, time / duration),
                Space::TurnTowards(Object().Rotation(), heading, TurnsWalking * Clock::GameFrame()));
            co_await Wait::Frame();
        }
        stepSpeed = 0;
    }
    Object().SetPosition(to);
}

Routine HomelessNpc::Turn(Quat rotation)
{
    constexpr float closeEnough = 2; // degrees
    while (Space::AngleBetween(Object().Rotation(), rotation) > closeEnough) {
        Object().SetRotation(
            Space::TurnTowards(Object().Rotation(), rotation, TurnsStanding * Clock::GameFrame()));
        co_await Wait::Frame();
    }
    // The loop stops within 2 degrees; this takes up the rest.
    Object().SetRotation(rotation);
}

Routine HomelessNpc::TurnTo(Vec3 point)
{
    const Vec3 way = point - Object().Position();
    // A point less than a centimetre away on the ground gives no direction to turn to.
    if (way.x * way.x + way.z * way.z > 0.0001f)
        co_await Turn(Space::Yaw(Space::YawTowards(way)));
}
