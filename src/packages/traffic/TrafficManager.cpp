/*
 * Keeps a fixed number of vehicles and shows traffic with them around the cameras. An index means
 * the same car in vehicles and in the flow, which decides where each one drives; the vehicles only
 * follow. Physics steps look for obstacles, advance the flow and move the vehicles, in that order.
 * Frames give bare vehicles their models, and four times a second take far cars off the road and
 * bring new ones in. Cars that leave are switched off and used again.
 */
#include "packages/traffic/TrafficManager.h"

#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "packages/people/Sight.h"
#include "packages/traffic/RoadNetwork.h"
#include "packages/traffic/TrafficFlow.h"
#include "packages/traffic/TrafficVehicle.h"

#include <algorithm>

Ref<TrafficManager> TrafficManager::Instance;

KIND(TrafficManager, Component)
{
    FIELD(vehicleCount);
    FIELD(models);
    FIELD(drivers);
    FIELD(paints);
}

namespace {

constexpr float Nearest = 45, Farthest = 240; // metres from a camera where cars come
constexpr float Gone = 290;                   // and from where on they go
constexpr float Noticed = 12;                 // metres from a camera within which one hears them vanish
constexpr float MetresEach = 95;              // of lane for each car
constexpr double FirstSeconds = 4;            // of a scene, in which nobody wonders where cars come from

}

TrafficManager::TrafficManager() = default;
TrafficManager::~TrafficManager() = default;

void TrafficManager::OnCreated()
{
    Instance = this;
    created = Clock::GameTime();
    random = Random(uint64_t(Random::Shared().Below(1 << 30)));
    // The flow gets a seed of its own, so its choices don't depend on how often the manager draws
    // numbers.
    flow = std::make_unique<TrafficFlow>(*Content::Load<RoadNetwork>("RoadNetwork"), size_t(vehicleCount),
                                         random.Below(1 << 30));
    for (int32_t i = 0; i < vehicleCount; ++i) {
        SceneObject* car = SceneObject::Create("Traffic car " + std::to_string(i), &Object());
        car->SetLayer(Layers::Named("Traffic"));
        TrafficVehicle* vehicle = car->Add<TrafficVehicle>();
        vehicle->index = i;
        vehicles.push_back(vehicle);
        // They wait switched off, until they have a model and Place puts them on the road.
        car->SetActive(false);
    }
    for (const std::string& model : models)
        cars.push_back(Content::RequestTemplate(model));
}

// The vehicles stay in the list, only off the road, so the indices remain valid.
void TrafficManager::OnDisabled()
{
    for (size_t i = 0; i < vehicles.size(); ++i)
        TakeOff(i);
}

// --- who is on the road ------------------------------------------------------------------------------------

// One a frame: making a car takes a moment.
void TrafficManager::DressVehicles()
{
    // These are the requested models, not the flow's cars. Once the list is empty, dressing is
    // over.
    if (cars.empty())
        return;
    const auto bare = std::ranges::find_if(vehicles, [](const auto& each) { return !each->hasModel; });
    const auto isMissing = [](const ContentRequest& each) { return each.IsDone() && !each.Template(); };
    // Either all are dressed or a model couldn't be loaded. In the second case the remaining
    // vehicles stay bare, and AddVehicle passes over them.
    if (bare == vehicles.end() || std::ranges::any_of(cars, isMissing)) {
        cars.clear(); // the vehicles hold what they need
        return;
    }
    const size_t index = size_t((*bare)->index);
    // Models are dealt out in turn: with three of them, vehicle 7 gets the one at index 1. If that
    // is still loading, the same vehicle is tried again in the next frame.
    const ContentRequest& car = cars[index % cars.size()];
    if (!car.IsDone())
        return;
    const Color& paint = paints[size_t(random.Below(int32_t(paints.size())))];
    (*bare)->TakeModel(*car.Template(), paint, *Content::Template(drivers[index % drivers.size()]));
    (*bare)->SetLights(areLightsOn);
}

float TrafficManager::MetresToCamera(const Vec3& position) const
{
    // Without any camera the result stays at Nothing, farther than every limit, so no car is
    // added.
    float nearest = TrafficCar::Nothing;
    for (const Ref<SceneObject>& camera : activeCameras)
        if (camera)
            nearest = std::min(nearest, glm::distance(camera->Position(), position));
    // The main camera counts only if no active ones are listed.
    if (const Camera* main = Camera::Main(); main && activeCameras.empty())
        nearest = glm::distance(main->Object().Position(), position);
    return nearest;
}

bool TrafficManager::MayRemove(const TrafficVehicle& vehicle) const
{
    const Vec3 position = vehicle.Object().Position();
    // Being hidden isn't enough: close to a camera one would hear it vanish.
    return MetresToCamera(position) > Noticed && Sight::IsHidden(position, Sight::Car);
}

void TrafficManager::RemoveVehicle(SceneObject& vehicle)
{
    if (const TrafficVehicle* found = vehicle.GetAbove<TrafficVehicle>(true))
        TakeOff(size_t(found->index));
}

void TrafficManager::TakeOff(size_t index)
{
    flow->cars[index].isOn = false;
    if (vehicles[index])
        vehicles[index]->Object().SetActive(false);
}

void TrafficManager::LookAround()
{
    for (size_t i = 0; i < vehicles.size(); ++i) {
        const Vec3 position = vehicles[i]->Object().Position();
        // Cars come within 240 m and go beyond 290, so one that has just come doesn't go again at
        // the edge. One that can still be seen stays.
        if (flow->cars[i].isOn && MetresToCamera(position) > Gone && Sight::IsHidden(position, Sight::Car))
            TakeOff(i);
    }
    float lanes = 0;
    // Each point near a camera stands for one step of lane, which adds up to the metres in reach.
    for (const Lane& lane : flow->Map().lanes)
        if (!lane.isTurn)
            lanes += lane.step * float(std::ranges::count_if(lane.points, [this](const Vec3& point) {
                         return MetresToCamera(point) < Farthest;
                     }));
    const auto onRoad = std::ranges::count_if(flow->cars, &TrafficCar::isOn);
    // With 1900 m of lane 20 cars are wanted; if 18 are there, it tries twice. A try that places
    // nothing counts as well, and the next look makes up for it.
    for (int32_t tries = 0; tries < 4 && float(onRoad + tries) < lanes / MetresEach; ++tries)
        AddVehicle();
}

// No parked car or person stands there.
static bool IsFree(const Lane& lane, float along)
{
    // The box lies along the lane, whose direction comes from the points a metre before and after.
    const Quat way = Space::LookAlong(lane.At(along + 1) - lane.At(along - 1));
    std::array<Collider*, 16> found;
    const size_t count = Physics::OverlapBox(lane.At(along) + Vec3(0, 0.8f, 0), {1.2f, 0.4f, 4}, way, found);
    // Only the first count entries are filled. Colliders without a body, unless they are
    // characters, don't count as being in the way.
    return std::none_of(found.begin(), found.begin() + count,
                        [](const Collider* each) { return each->AttachedBody() || each->IsCharacter(); });
}

void TrafficManager::AddVehicle()
{
    // The search starts at a random vehicle, so the same few models aren't always the first to be
    // used.
    const size_t first = size_t(random.Below(int32_t(vehicles.size())));
    for (size_t k = 0; k < vehicles.size(); ++k) {
        const size_t index = (first + k) % vehicles.size();
        if (flow->cars[index].isOn || !vehicles[index]->hasModel)
            continue;
        const int32_t lane = random.Below(int32_t(flow->Map().lanes.size()));
        const Lane& there = flow->Map().lanes[size_t(lane)];
        const float along = there.length * random.Value();
        const float away = MetresToCamera(there.At(along));
        // In the first seconds cars may appear in plain sight and from 22.5 m on, so that the
        // streets aren't empty when the scene begins.
        const bool isNew = Clock::GameTime() - created < FirstSeconds;
        // The cheap tests come first and the physics query last, as it runs only if all others
        // have passed.
        if (!there.isTurn && away > (isNew ? Nearest / 2 : Nearest) && away < Farthest &&
            flow->HasRoom(lane, along, 25) && (isNew || Sight::IsHidden(there.At(along), Sight::Car)) &&
            IsFree(there, along))
            Place(index, lane, along);
        // One random spot for each call, whether it was free or not; LookAround calls again.
        return;
    }
}

void TrafficManager::Place(size_t index, int32_t lane, float along)
{
    // Put keeps the length when it resets the car, and PoseOf needs it for the axles, so it has to
    // be set first.
    flow->cars[index].length = vehicles[index]->length;
    flow->Put(index, lane, along);
    vehicles[index]->Enter(flow->PoseOf(flow->cars[index]), flow->cars[index].speed);
    // Raised last, when the car is on its lane and the vehicle in its place.
    onVehicleAdded.Raise(int32_t(index));
}

// --- how it drives -----------------------------------------------------------------------------------------

void TrafficManager::OnPhysicsStep()
{
    constexpr size_t Turns = 5; // each driver looks ahead ten times a second
    ++steps;
    // Each step takes every fifth vehicle: step 7 looks for 2, 7, 12 and so on. In between, a car
    // drives by the obstacle it found last.
    for (size_t i = steps % Turns; i < vehicles.size(); i += Turns)
        if (flow->cars[i].isOn)
            FindObstacle(i);
    // All cars move in the flow before any vehicle follows.
    flow->Step(Clock::PhysicsStep);
    for (size_t i = 0; i < vehicles.size(); ++i)
        if (const TrafficCar& car = flow->cars[i]; car.isOn)
            vehicles[i]->Follow(flow->PoseOf(car), car.speed);
}

TrafficAction TrafficManager::ActionOf(const TrafficVehicle& vehicle) const
{
    return flow->cars[size_t(vehicle.index)].action;
}

// --- what one sees -----------------------------------------------------------------------------------------

void TrafficManager::SetLights(bool areOn)
{
    // Remembered for vehicles that get their model later.
    areLightsOn = areOn;
    for (const Ref<TrafficVehicle>& vehicle : vehicles)
        vehicle->SetLights(areOn);
}

void TrafficManager::ShowVehicle(size_t index)
{
    const TrafficCar& car = flow->cars[index];
    TrafficVehicle& vehicle = *vehicles[index];
    const Lane& lane = flow->Map().lanes[size_t(car.way[1])];
    // Within 35 m of the lane's end it already signals for the turn that it will take.
    const bool isNearTurn = !lane.isTurn && lane.length - car.place < 35;
    const Lane& turn = isNearTurn ? flow->Map().lanes[size_t(car.way[2])] : lane;
    const Vec3 ahead =
        flow->PointBefore(car, car.length * 0.3f + 2) - flow->PointBefore(car, car.length * 0.3f);
    constexpr float Lock = 35; // degrees
    // The angle between where the car points and where its way goes 2 m beyond the front axle. The
    // wheels turn half as much again: 20 degrees become 30, and 30 are held at 35.
    const float bend =
        Space::DeltaAngle(Space::YawTowards(vehicle.Object().Forward()), Space::YawTowards(ahead));
    // Turning round takes full lock, to the left forwards and to the right backwards, so the car
    // keeps swinging the same way.
    const float steering =
        car.turning > 0 ? (car.speed < 0 ? Lock : -Lock) : std::clamp(bend * 1.5f, -Lock, Lock);
    const float steers = car.wishedAside - car.aside;
    // Turning round comes before passing something, and that before the turn ahead; -1 is left.
    const int32_t turnsTo = car.turning > 0           ? -1
                            : std::abs(steers) > 0.5f ? (steers > 0 ? -1 : 1)
                                                      : turn.side;
    // The brake lights also shine while it stands or reverses, as its speed is then below 0.1.
    vehicle.Show({.isBraking = car.speed < 0.1f || car.acceleration < -0.7f, .turnsTo = turnsTo}, car.speed,
                 steering, MetresToCamera(vehicle.Object().Position()));
}

void TrafficManager::OnFrame()
{
    DressVehicles();
    // Looking around measures every lane point against the cameras, so it isn't done each frame.
    if (const double now = Clock::GameTime(); now >= nextLook) {
        nextLook = now + 0.25;
        LookAround();
    }
    for (size_t i = 0; i < vehicles.size(); ++i)
        if (flow->cars[i].isOn)
            ShowVehicle(i);
}
