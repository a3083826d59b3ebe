/*
 * Watches the vehicles of the traffic and removes those that stand too long or sit inside another.
 * OnFrame first builds the list of watched cars, then deals with newly added vehicles on each
 * frame, and runs the full check only once per checkInterval. A full check goes in passes:
 * positions, then leaders, then the verdict on each car, because each pass reads what the one
 * before has set for all cars. Indices from the traffic's event point straight into that list, so
 * its order must stay that of the traffic's vehicles.
 */
#include "town/TrafficStuckRecovery.h"

#include "engine/content/Scenes.h"
#include "engine/core/Build.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/Startup.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Frustum.h"
#include "packages/traffic/TrafficFlow.h"
#include "packages/traffic/TrafficManager.h"
#include "packages/traffic/TrafficVehicle.h"

#include <algorithm>

static const StartupHook hook(StartupMoment::AfterFirstScene, 0, &TrafficStuckRecovery::Bootstrap);

KIND(TrafficStuckRecovery, Component)
{
    FIELD(checkInterval);
    FIELD(stuckSeconds);
    FIELD(overlapSeconds);
    FIELD(maxWaitSeconds);
    FIELD(moveTolerance);
    FIELD(minPenetration);
    FIELD(queueRange);
    FIELD(queueHalfWidth);
    FIELD(farRemoveDistance);
}

static void Attach()
{
    if (const auto traffic = Find::First<TrafficManager>(true)) // the player may let it out later
        traffic->Object().GetOrAdd<TrafficStuckRecovery>();
}

void TrafficStuckRecovery::Bootstrap()
{
    // The listener serves scenes loaded later, and the direct call serves what is loaded already.
    // GetOrAdd keeps a manager that is met twice from getting a second component.
    Scenes::Loaded().Add([](Ref<Scene>) { Attach(); });
    Attach();
}

void TrafficStuckRecovery::OnCreated()
{
    traffic = Get<TrafficManager>();
}

void TrafficStuckRecovery::OnEnabled()
{
    added = traffic->onVehicleAdded.Add([this](int32_t index) { spawned.push_back(index); });
}

void TrafficStuckRecovery::OnDisabled()
{
    if (traffic)
        traffic->onVehicleAdded.Remove(added);
}

// --- who is there ------------------------------------------------------------------------------------------

static Ref<Collider> BodyOf(const TrafficVehicle& vehicle)
{
    // Prefers the first solid collider on the vehicle's own layer, then takes any first solid one.
    // Without one the body is null, and IsOnRoad keeps such a car out of all checks.
    std::vector<Collider*> solid = vehicle.Object().GetAllBelow<Collider>(true);
    std::erase_if(solid, [](const Collider* each) { return each->isTrigger; });
    const auto own = std::ranges::find_if(
        solid, [&](const Collider* each) { return each->Object().Layer() == vehicle.Object().Layer(); });
    return own != solid.end() ? *own : solid.empty() ? nullptr : solid.front();
}

bool TrafficStuckRecovery::Acquire()
{
    // The list is filled once and then kept. While the traffic has no vehicles, it is looked up
    // again only once a second.
    if (!cars.empty() || Clock::GameTime() < nextAcquire)
        return !cars.empty();
    nextAcquire = Clock::GameTime() + 1;
    for (const Ref<TrafficVehicle>& vehicle : traffic->vehicles)
        cars.push_back({.vehicle = vehicle, .body = BodyOf(*vehicle)});
    return !cars.empty();
}

bool TrafficStuckRecovery::IsOnRoad(const Watched& car)
{
    if (!car.vehicle || !car.vehicle->Object().IsActive() || !car.body || !car.body->IsEnabled())
        return false;
    // A vehicle without a physics body, or with a kinematic one, isn't judged.
    const Body* body = car.vehicle->Get<Body>().Get();
    return body && !body->IsKinematic();
}

void TrafficStuckRecovery::OnFrame()
{
    if (!Acquire())
        return;
    RemoveSpawned();
    const double now = Clock::GameTime();
    if (now < nextCheck)
        return;
    nextCheck = now + checkInterval;
    // Passes the time that really went by, since frames overshoot the interval. The first check
    // has no predecessor and counts as one whole interval.
    CheckAll(lastCheck < 0 ? checkInterval : float(now - lastCheck));
    lastCheck = now;
}

// --- who has to go -----------------------------------------------------------------------------------------

void TrafficStuckRecovery::RemoveSpawned()
{
    // The list is swapped for an empty one first, so an index that arrives during the loop waits
    // for the next frame and can't upset the iteration.
    for (const int32_t index : std::exchange(spawned, {})) {
        Watched& car = cars[size_t(index)];
        // The vehicle may have been used elsewhere before. Untracked, it gets a fresh anchor and
        // zeroed times in the next TakePosition.
        car.tracked = false;
        if (IsOnRoad(car) && Overlapping(car))
            Remove(car, "spawned overlapping another car");
    }
}

// At most one goes each time: often that frees the others.
void TrafficStuckRecovery::CheckAll(float seconds)
{
    for (Watched& car : cars)
        TakePosition(car);
    for (Watched& car : cars)
        car.leader = car.tracked ? FindLeader(car) : -1;
    std::optional<Frustum> view;
    if (const Camera* camera = Camera::Main())
        view.emplace(camera->GetView());

    bool hasRemoved = false;
    for (size_t i = 0; i < cars.size(); ++i) {
        Watched& car = cars[i];
        if (!car.tracked)
            continue;
        // The anchor stays put while a car creeps, so slow progress adds up: at 0.5 m per check it
        // passes 1.5 m on the fourth check and its times start anew.
        if (glm::distance(car.position, car.anchor) > moveTolerance) {
            car.Rest();
            continue;
        }
        // IsStuck must come first, because it also advances the car's times. Behind hasRemoved,
        // the other cars would lose this interval whenever one is removed.
        if (!IsStuck(i, seconds) || hasRemoved || !CanRemoveUnseen(car, view))
            continue;
        hasRemoved = true;
        Remove(car, Overlapping(car) ? "locked into another car"
                                     : fmt::format("not moving for {:.0f}s", car.stillTime));
    }
}

void TrafficStuckRecovery::TakePosition(Watched& car) const
{
    const bool wasTracked = std::exchange(car.tracked, IsOnRoad(car));
    if (!car.tracked)
        return;
    car.position = car.vehicle->Object().Position();
    if (!wasTracked)
        car.Rest();
}

// Splits the way to each other car into a part along the forward direction and the rest. With the
// default limits, a car 10 m ahead and 2 m to the side is a leader, one 3 m to the side is not.
// The car itself drops out, being 0 m ahead.
int32_t TrafficStuckRecovery::FindLeader(const Watched& car) const
{
    constexpr float Beside = 0.5f; // metres ahead: no farther is no queue
    const Vec3 forward = car.vehicle->Object().Forward();
    int32_t leader = -1;
    float nearest = queueRange;
    for (size_t i = 0; i < cars.size(); ++i) {
        const Vec3 way = cars[i].position - car.position;
        const float ahead = glm::dot(way, forward);
        if (cars[i].tracked && ahead > Beside && ahead < nearest &&
            glm::length(way - forward * ahead) <= queueHalfWidth) {
            nearest = ahead;
            leader = int32_t(i);
        }
    }
    return leader;
}

// Whoever had to wait needn't be off at once when he may go: only the time in which he could have counts.
bool TrafficStuckRecovery::IsStuck(size_t index, float seconds)
{
    Watched& car = cars[index];
    const TrafficAction action = traffic->ActionOf(*car.vehicle);
    const bool mustWait = action == TrafficAction::GivingWay || action == TrafficAction::StoppingAtStopPoint;
    // Two cars that have each other as leader stand nose to nose. That is no queue, so their idle
    // time runs.
    const bool isInQueue = car.leader >= 0 && cars[size_t(car.leader)].leader != int32_t(index);
    car.stillTime += seconds;
    if (!mustWait && !isInQueue)
        car.idleTime += seconds;
    // With checks 1.5 s apart, a car with nothing to wait for is stuck at the fifth check (7.5 s),
    // an overlapping one at the second (3 s). The costly overlap test comes last.
    return car.stillTime >= maxWaitSeconds || car.idleTime >= stuckSeconds ||
           (car.stillTime >= overlapSeconds && Overlapping(car));
}

// The car must have a body, which IsOnRoad ensures for the callers. The boxes are compared first,
// to spare the exact penetration test for cars that are apart.
bool TrafficStuckRecovery::Overlapping(const Watched& car) const
{
    const Bounds box = car.body->WorldBounds();
    return std::ranges::any_of(cars, [&](const Watched& other) {
        return &other != &car && IsOnRoad(other) && box.Touches(other.body->WorldBounds()) &&
               Physics::PenetrationOf(*car.body, *other.body).depth > minPenetration;
    });
}

bool TrafficStuckRecovery::CanRemoveUnseen(const Watched& car, const std::optional<Frustum>& view) const
{
    if (traffic->MetresToCamera(car.position) > farRemoveDistance)
        return true;
    // Nearer by, the traffic has to agree and the car must be out of view. Without a main camera
    // there is no view, and the car counts as unseen.
    return traffic->MayRemove(*car.vehicle) && !(view && view->Sees(car.body->WorldBounds()));
}

void TrafficStuckRecovery::Remove(Watched& car, const std::string& reason)
{
    if (Build::IsDevelopment)
        Log::Info("TrafficStuckRecovery: removed {} ({})", car.vehicle->Object().Name(), reason);
    traffic->RemoveVehicle(car.vehicle->Object());
    car.tracked = false;
}
