/*
 * Decides whether a place is fit for a car and puts cars back on the ground. The map's box gives a
 * quick first test; a ray from near the car's bottom then looks for the ground. IsSafeToSave asks
 * for both and for an upright car, while TryGetGroundedPosition turns a saved place into one just
 * above the ground, or gives nothing. RestHeight, the distance from the car's bottom to its
 * origin, links the two heights throughout.
 */
#include "state/cars/CarSafety.h"

#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "startup/FirebaseDispatch.h"
#include "state/Ground.h"
#include "trading/ShowroomParkingSpots.h"

static constexpr float RayStart = 0.5f; // above the car's bottom
static constexpr float MaxGapToSave = 1;
static constexpr float MaxDropToGround = 60;
static constexpr float MaxTiltToSave = 40; // degrees
static constexpr float Clearance = 0.02f;
static constexpr float MapMargin = 30; // to each side
static constexpr float MapDepth = 10;  // below the lowest ground

static Bounds MeasureMap()
{
    std::optional<Bounds> all;
    // Only what is solid and stands still counts: triggers, characters and whatever hangs on a
    // body are left out.
    for (const Collider* collider : Find::All<Collider>())
        if (collider->IsActiveAndEnabled() && !collider->isTrigger && !collider->AttachedBody() &&
            !collider->IsCharacter())
            all = all ? all->Joined(collider->WorldBounds()) : collider->WorldBounds();
    // With nothing to measure a huge box stands in, or there would be no map to be inside of.
    Bounds map = all.value_or(Bounds::Around(Vec3(0), Vec3(50'000)));
    map.min -= Vec3(MapMargin, MapDepth, MapMargin);
    map.max += Vec3(MapMargin, 0, MapMargin);
    return map;
}

namespace CarSafety {

Bounds MapBounds()
{
    static Bounds bounds;
    static int measuredScene = -1;
    const int scene = Scene::Active()->Number();
    // Measured at the first question in a scene; colliders that come later don't widen it.
    if (measuredScene != scene) {
        measuredScene = scene;
        bounds = MeasureMap();
    }
    return bounds;
}

bool IsInsideMap(const Vec3& position)
{
    const Bounds map = MapBounds();
    // There is no upper limit, so the finite test is what turns away an infinite height.
    return Space::IsFinite(position) && position.x >= map.min.x && position.x <= map.max.x &&
           position.z >= map.min.z && position.z <= map.max.z && position.y >= map.min.y;
}

bool IsBelowAllGround(const Vec3& position)
{
    // Adds back what MeasureMap took off: with the lowest ground at -2 the box ends at -12, and -3
    // is below all ground though still inside.
    return position.y < MapBounds().min.y + MapDepth;
}

bool IsUpright(const SceneObject& car, float maxTilt)
{
    return Space::AngleBetween(Space::Up, car.Up()) <= maxTilt;
}

float RestHeight(const SceneObject& car)
{
    constexpr float OriginHeight = 0.5f; // as all cars are built
    const ShowroomParkingSpots* showroom = ShowroomParkingSpots::instance.Get();
    return showroom ? showroom->GetRestHeight(car) : OriginHeight;
}

Vec3 Bottom(const SceneObject& car, const Vec3& rootPosition)
{
    return rootPosition - Space::Up * RestHeight(car);
}

std::optional<float> TryFindGround(const Vec3& bottom, float maxDrop)
{
    // The ray starts 0.5 above the bottom to find ground that the car has sunk into, and is longer
    // by as much, so maxDrop still counts from the bottom.
    const std::optional<Vec3> ground =
        Ground::Below(bottom + Space::Up * RayStart, maxDrop + RayStart, Ground::Of::LandForCars);
    return ground ? std::optional(ground->y) : std::nullopt;
}

bool IsSafeToSave(const SceneObject& car)
{
    const Vec3 position = car.Position();
    return IsInsideMap(position) && IsUpright(car, MaxTiltToSave) &&
           TryFindGround(Bottom(car, position), MaxGapToSave);
}

std::optional<Vec3> TryGetGroundedPosition(const SceneObject& car, const Vec3& savedPosition)
{
    if (!IsInsideMap(savedPosition))
        return std::nullopt;
    const std::optional<float> ground = TryFindGround(Bottom(car, savedPosition), MaxDropToGround);
    if (!ground)
        return std::nullopt;
    // On ground at 2 with a rest height of 0.5 the origin goes to 2.52, a little clear of the
    // surface.
    return Vec3(savedPosition.x, *ground + RestHeight(car) + Clearance, savedPosition.z);
}

bool TryPutOnGroundHere(SceneObject& car)
{
    // From its own height: it may have sunk in.
    const std::optional<Vec3> place =
        TryGetGroundedPosition(car, car.Position() + Space::Up * RestHeight(car));
    if (!place)
        return false;
    Body* body = car.Get<Body>();
    // Old speed would carry the car off from its new place; a kinematic body isn't moved by speed.
    if (body && !body->IsKinematic()) {
        body->SetVelocity(Vec3(0));
        body->SetAngularVelocity(Vec3(0));
    }
    // Only the heading is kept, so a car on its roof comes down on its wheels.
    car.SetPositionAndRotation(*place, Space::Yaw(Space::ToEuler(car.Rotation()).y));
    return true;
}

void SetDown(SceneObject& car, const SceneObject& spot, const Vec3& beside)
{
    car.SetPositionAndRotation(spot.Position() + beside + Space::Up * RestHeight(car), spot.Rotation());
}

void Report(std::string_view reason, const SceneObject* car)
{
    Log::Warning("CarSafety: {} -> {}", reason, car ? std::string_view(car->Name()) : "?");
    // The reason becomes part of the event's name, so each new wording makes an event of its own.
    FirebaseDispatch::Instance().LogEvent(fmt::format("CarRecovered_{}", reason));
}

}
