#include "packages/vehicle/DrivingCamera.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "packages/vehicle/CarController.h"

#include <algorithm>
#include <cmath>

KIND(DrivingCamera, Component)
{
    FIELD(mode);
    FIELD(distance);
    FIELD(height);
}

Ref<DrivingCamera> DrivingCamera::Active;

void DrivingCamera::OnEnabled()
{
    Active = this;
    followed = nullptr;
}

void DrivingCamera::SetTarget(Ref<CarController> car)
{
    target = car;
}

void DrivingCamera::JumpBehind(const CarController& car)
{
    followed = &car;
    yaw = Space::YawTowards(car.Object().Forward());
    reach = distance;
    if (fieldOfView == 0)
        fieldOfView = Get<Camera>()->fieldOfView;
}

static bool IsThin(const Collider& thing)
{
    const Vec3 half = thing.WorldBounds().HalfSize();
    return std::max(half.x, half.z) < 0.4f;
}

// How far the camera gets that way before something stands there. It looks past trunks and posts, but never
// out of one.
static float Room(const Vec3& from, const Vec3& way, float wish, const Body* car)
{
    constexpr float Girth = 0.3f, Beyond = 0.8f;
    const Among among{.layers = Layers::ForBodies, .except = car};
    float gone = 0;
    RayHit hit;
    for (int posts = 0; Physics::SphereCast(from + way * gone, Girth, way, wish - gone, hit, among);
         ++posts) {
        gone += hit.distance;
        if (posts == 3 || !IsThin(*hit.collider) || gone + Beyond > wish)
            return std::max(gone - 0.1f, 0.8f);
        gone += 0.01f; // touching it already, it isn't met again
    }
    return wish;
}

// With a wall close behind the car it rises along that, or it would sit between the seats.
static Vec3 OverTheRoof(const Vec3& focus, const Vec3& behind, const Body* car)
{
    constexpr float Nearest = 4.2f;
    const float far = glm::length(behind);
    if (far >= Nearest)
        return behind;
    const Vec3 flat(behind.x, 0, behind.z);
    const Vec3 way = (flat + Space::Up * std::sqrt(Nearest * Nearest - glm::dot(flat, flat))) / Nearest;
    return way * Room(focus, way, Nearest, car);
}

void DrivingCamera::OnLateFrame()
{
    const CarController* car = target ? target.Get() : CarController::ActivePlayerCar.Get();
    if (!car || !Get<Camera>())
        return;
    if (followed != car)
        JumpBehind(*car);

    // It looks between where the nose points and where the car really goes, so that a slide is seen.
    const Body* body = car->Get<Body>();
    const Vec3 velocity = body ? body->Velocity() : Vec3(0);
    const float speed = glm::length(velocity);
    const float frame = Clock::GameFrame();
    float wanted = Space::YawTowards(car->Object().Forward());
    if (car->Speed() > 10)
        wanted += 0.45f * std::clamp(Space::DeltaAngle(wanted, Space::YawTowards(velocity)), -50.0f, 50.0f);
    yaw += Space::DeltaAngle(yaw, wanted) * (1 - std::exp(-5 * frame));

    const Vec3 focus = car->Object().Position() + Vec3(0, 0.75f, 0);
    const Vec3 back = Space::Yaw(yaw) * Vec3(0, 0, -1);
    constexpr float FartherWithTrailer = 7.5f, AboveTrailer = 4.6f; // over what hangs behind
    const float wish = distance + std::min(speed * 0.02f, 1.2f) + (car->trailer ? FartherWithTrailer : 0);
    const Vec3 way =
        glm::normalize(back * wish + Vec3(0, car->trailer ? std::max(height, AboveTrailer) : height, 0));
    const float room = Room(focus, way, wish, body);
    reach = room < reach ? room : std::min(reach + 4 * frame, room); // in at once, out again slowly

    const Vec3 place = focus + OverTheRoof(focus, way * reach, body);
    const Vec3 ahead =
        focus + Vec3(0, 0.35f, 0) - back * (2 + 0.4f * std::max(place.y - focus.y - height, 0.0f));
    Object().SetPositionAndRotation(place, Space::LookAlong(ahead - place));
    Get<Camera>()->fieldOfView = fieldOfView + std::min(speed * 0.22f, 12.0f);
}
