#include "packages/people/Bystander.h"

#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/nav/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

#include <algorithm>
#include <array>
#include <cmath>

KIND(Bystander, Component) {}

namespace {

constexpr float SecondsAhead = 1.5f;                   // in which people see a car come
constexpr float Room = 0.55f;                          // between its side and the middle of a person
constexpr float Stroll = 1.3f, Hurry = 4, Pushed = 12; // metres a second
constexpr float ChestHeight = 0.9f;

uint32_t People()
{
    static const uint32_t layers = Layers::Mask({"Character"});
    return layers;
}

Bounds ShapeOf(const Body& car)
{
    std::optional<Bounds> whole;
    for (Collider* collider : car.Colliders())
        if (collider->GetKind().IsA(*kindOf<BoxCollider>) && &collider->Object() == &car.Object()) {
            const auto& box = static_cast<const BoxCollider&>(*collider);
            const Bounds part = Bounds::Around(box.center, box.size * 0.5f);
            whole = whole ? whole->Joined(part) : part;
        }
    return whole.value_or(Bounds::Around(Vec3(0), Vec3(1)));
}

float SpeedOf(const Body& car)
{
    return glm::dot(car.Velocity(), car.Object().Forward());
}

}

void Bystander::MakeWayFor(const Body& car)
{
    const SceneObject& object = car.Object();
    const Bounds shape = ShapeOf(car);
    const float speed = SpeedOf(car), ahead = speed * SecondsAhead;
    const float room = std::abs(speed) > 0.5f ? Room : 0; // one may walk close by a car that stands
    const Bounds seen{shape.min - Vec3(room, 1, room - std::min(ahead, 0.0f)),
                      shape.max + Vec3(room, 0, room + std::max(ahead, 0.0f))};
    std::array<Collider*, 32> found;
    const size_t count = Physics::OverlapBox(object.PointToWorld(seen.Center()), seen.HalfSize(),
                                             object.Rotation(), found, {.layers = People(), .except = &car});
    for (size_t i = 0; i < count; ++i)
        if (const Body* person = found[i]->AttachedBody(); person && person->IsKinematic())
            person->Object().GetOrAdd<Bystander>()->Notice(car, shape);
}

bool Bystander::IsTaken(const Vec3& place)
{
    std::array<Collider*, 8> found;
    const size_t count = Physics::OverlapSphere(place + Vec3(0, ChestHeight, 0), 0.4f, found,
                                                {.layers = Layers::ForRays & ~People()});
    return std::any_of(found.begin(), found.begin() + count,
                       [](const Collider* each) { return each->AttachedBody(); });
}

bool Bystander::IsMakingWay(const SceneObject& person)
{
    const Bystander* bystander = person.Get<Bystander>();
    return bystander && !bystander->cars.empty();
}

// Whoever walks is moved by code, and would push a car off the road.
void Bystander::OnCreated()
{
    Get<Body>()->SetFelt(false);
}

void Bystander::Notice(const Body& newCar, const Bounds& newShape)
{
    noticedAt = Clock::GameTime();
    if (std::ranges::count(cars, &newCar))
        return;
    cars.push_back(&newCar);
    if (cars.size() > 1) // it tows the other
        return;
    shape = newShape;
    NavAgent* agent = Get<NavAgent>();
    if (agent)
        agent->isLed = true;
    if (!home && !(agent && agent->IsEnabled())) // or he finds back by himself
        home = Pose{Object().Position(), Object().Rotation()};
    leftAt = Object().Position();
    SetEnabled(true);
}

void Bystander::LetGo()
{
    cars.clear();
    side = 0;
    if (NavAgent* agent = Get<NavAgent>())
        agent->isLed = false;
}

void Bystander::OnDisabled()
{
    LetGo();
}

void Bystander::OnFrame()
{
    constexpr double Memory = 0.2; // seconds
    const Body* car = cars.empty() ? nullptr : cars.front().Get();
    if (car && Clock::GameTime() - noticedAt < Memory)
        StepAside(*car);
    else if (!cars.empty())
        LetGo();
    else if (home)
        GoBack();
    else
        SetEnabled(false);
}

void Bystander::StepAside(const Body& car)
{
    const SceneObject& object = car.Object();
    const Vec3 place = object.PointToLocal(Object().Position());
    const float speed = SpeedOf(car);
    const float ahead = speed < 0 ? shape.min.z - place.z : place.z - shape.max.z;
    // Where it will pass him, as it steers now.
    const float bend = car.AngularVelocity().y / std::max(std::abs(speed), 3.0f);
    const float aside = place.x - (ahead > 0 ? bend * ahead * ahead / 2 : 0);
    if (side == 0)
        side = aside < 0 ? -1 : 1;
    const float missing = shape.HalfSize().x + Room - aside * side;
    if (missing <= 0) {
        TurnTo(object.Position() - Object().Position());
        return ShowSpeed(0);
    }
    const float seconds = std::max(ahead, 0.0f) / std::max(std::abs(speed), 0.1f);
    const float pace =
        std::clamp(missing / std::max(seconds - 0.3f, 0.01f), Stroll, ahead > 0 ? Hurry : Pushed);
    const Vec3 way = Vec3(object.Right().x, 0, object.Right().z) * side;
    const bool hasRoom = Walk(way * std::min(pace * Clock::GameFrame(), missing));
    if (!hasRoom && missing > Room) // or he presses himself against the wall
        side = -side;
    ShowSpeed(pace);
}

void Bystander::GoBack()
{
    const Vec3 way = home->position - Object().Position();
    const float metres = glm::length(Vec2(way.x, way.z));
    if (glm::distance(Object().Position(), leftAt) > 0.05f) {
        home = {};
    } else if (IsTaken(home->position)) {
        ShowSpeed(0);
    } else if (metres > 0.05f) {
        Walk(Vec3(way.x, 0, way.z) * std::min(Stroll * Clock::GameFrame() / metres, 1.0f));
        ShowSpeed(Stroll);
    } else {
        ShowSpeed(0);
        Object().SetRotation(
            Space::TurnTowards(Object().Rotation(), home->rotation, 240 * Clock::GameFrame()));
        if (Space::AngleBetween(Object().Rotation(), home->rotation) < 1) {
            Object().SetPosition(home->position);
            home = {};
        }
    }
}

bool Bystander::Walk(const Vec3& way)
{
    const float metres = glm::length(way);
    const Among things{.layers = Layers::ForRays & ~People(),
                       .except = cars.empty() ? nullptr : cars.front().Get()};
    RayHit hit;
    const Vec3 chest = Object().Position() + Vec3(0, ChestHeight, 0);
    if (metres < 1e-4f || Physics::SphereCast(chest, 0.2f, way, metres + 0.1f, hit, things) ||
        !Physics::Ray(chest + way, {0, -1, 0}, 2 * ChestHeight, hit, things))
        return false;
    Object().SetPosition(hit.point);
    TurnTo(way);
    leftAt = hit.point;
    return true;
}

void Bystander::TurnTo(const Vec3& way)
{
    Object().SetRotation(Space::TurnTowards(Object().Rotation(), Space::Yaw(Space::YawTowards(way)),
                                            400 * Clock::GameFrame()));
}

// Those who find their own ways show it themselves.
void Bystander::ShowSpeed(float speed)
{
    if (Animator* body = Get<Animator>(); body && !Get<NavAgent>())
        body->SetFloat("Speed", speed, 0.1f);
}
