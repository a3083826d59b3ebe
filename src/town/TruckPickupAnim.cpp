/*
 * Plays the towing of a car, along a planned route if one is found and otherwise by the clip.
 * Begin settles the save first, switches off the car's colliders, hands the car to the towing
 * script and then picks one of the two. While the tow runs, OnFrame moves the HUD's slider and
 * hides vehicles that overlap the truck or the place behind it. SendCarToDealership is the end: it
 * undoes all this and destroys the object. A set currentCar marks a running tow; without it, both
 * OnFrame and SendCarToDealership return at once.
 */
#include "town/TruckPickupAnim.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/WheelCollider.h"
#include "engine/render/Drawable.h"
#include "engine/text/Texts.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "packages/people/Bystander.h"
#include "packages/traffic/TrafficVehicle.h"
#include "packages/vehicle/CarController.h"
#include "state/cars/CarFootprint.h"
#include "town/AiTowingScript.h"
#include "town/TowCinematic.h"
#include "trading/ShowroomParkingSpots.h"

#include <algorithm>
#include <array>

KIND(Hearthforge::TruckPickupAnim, Component)
{
    FIELD(CarPickupSpot);
    FIELD(TowingCar);
    FIELD(clearMargin);
    FIELD(truckHeight);
    FIELD(pathSamples);
}

namespace Hearthforge {

// A part that has no TruckPickupAnim above it counts as its own whole, so the result is never
// null.
const SceneObject* TruckPickupAnim::Above(const Component& part)
{
    const auto whole = part.Object().GetAbove<TruckPickupAnim>(true);
    return whole ? &whole->Object() : &part.Object();
}

// --- the car -----------------------------------------------------------------------------------------------

void TruckPickupAnim::Begin(SceneObject& car)
{
    // The player has paid: should the game end now, his car is at home. Until the truck has left he sees it
    // here.
    const Pose stood{car.Position(), car.Rotation()};
    // The pose is read before this call and written back after it, so the car stays in view
    // wherever the call puts it.
    ShowroomParkingSpots::instance->ReturnCarToDealership(car);
    car.SetPositionAndRotation(stood.position, stood.rotation);

    currentCar = &car;
    // Needs currentCar, and has to come before FindRoute and PlayClip, which both place the car by
    // CarBottomOffset.
    Measure();
    // Only colliders that are on now are noted, so one that was off before the tow stays off after
    // it.
    for (Collider* collider : car.GetAllBelow<Collider>(true))
        if (collider->IsEnabled()) {
            carColliders.emplace_back(collider);
            collider->SetEnabled(false);
        }
    towing = Object().GetBelow<AiTowingScript>(true).Get();
    towing->currentCar = &car;
    clip = Get<ClipPlayer>().Get();
    if (const TowRoutes::Route* route = FindRoute()) {
        cinematic = Object().Add<TowCinematic>();
        cinematic->Play(*this, *route);
    } else
        PlayClip();
}

// A car that was moved a little is put back, while the player's eyes are shut.
const TowRoutes::Route* TruckPickupAnim::FindRoute() const
{
    // The car's own place is tried first, and on a hit there the car isn't moved. Only the second
    // search, around the pickup spot, sets the car onto the route it finds.
    constexpr float Reach = 4; // metres
    if (const TowRoutes::Route* route = TowRoutes::Find(currentCar->Position(), Reach))
        return route;
    const TowRoutes::Route* route = TowRoutes::Find(CarPickupSpot->Position(), Reach);
    // The origin is raised by CarBottomOffset so that the wheels, not the origin, meet the route's
    // point: with 0.4 the origin ends 0.4 above it.
    if (route)
        currentCar->SetPositionAndRotation(route->carPosition + Space::Up * CarBottomOffset,
                                           Space::LookAlong(route->carForward));
    return route;
}

void TruckPickupAnim::Measure()
{
    // These bounds are in the car's own space with z pointing forward, so the largest z is the
    // distance to the nose.
    carBounds = CarFootprint::GetLocalBounds(*currentCar);
    CarFrontDistance = carBounds.max.z;
    CarBottomOffset = CarFootprint::RestHeight(*currentCar);
}

void TruckPickupAnim::SendCarToDealership()
{
    // The car is cleared further down, so a second call ends here and nothing is returned twice.
    SceneObject* car = currentCar.Get();
    if (!car)
        return;
    towing->DetachCar();
    ShowHidden();
    for (const Ref<Collider>& collider : carColliders)
        if (collider)
            collider->SetEnabled(true);
    // Begin returned the car too, but set it back on its spot for the show; this time it stays
    // where the call puts it.
    ShowroomParkingSpots::instance->ReturnCarToDealership(*car);
    currentCar = {};
    GameCanvas& hud = *GameCanvas::Instance;
    hud.Blink(Texts::Get("DEALERSHIP", "DEALERSHIP"));
    hud.ResetPlayerTouch();
    if (hud.towingProgress)
        hud.towingProgress->SetActive(false);
    Object().Destroy();
}

// --- where no way is planned -------------------------------------------------------------------------------

// The clip's truck passes one place, so the car is put there.
void TruckPickupAnim::PlayClip()
{
    // The clip is run through twice before it plays. The first pass clears the truck's way at
    // pathSamples + 1 poses: with 40 and a clip of 8 s, one every 0.2 s. The second looks at 201
    // moments for the one where the place behind the truck comes nearest to the pickup spot, and
    // the car is put there.
    constexpr int Moments = 200;
    const std::string& name = clip->clip;
    const float length = clip->Length(name);
    for (int i = 0; i <= pathSamples; ++i) {
        clip->Sample(name, length * float(i) / float(pathSamples));
        ClearAroundCurrentPose();
    }

    const Vec3 wanted = CarPickupSpot->Position();
    // The truck and the car are left out of the search for ground; if none is found, the point's
    // own height is used.
    const auto groundBelow = [this](const Vec3& at) {
        return TowCinematic::GroundBelow(at, &Object(), currentCar.Get()).value_or(at.y);
    };
    Vec3 place = wanted;
    Quat rotation = currentCar->Rotation();
    float nearest = std::numeric_limits<float>::max();
    for (int i = 0; i <= Moments; ++i) {
        clip->Sample(name, length * float(i) / Moments);
        const Vec3 behind = towing->TargetPosition();
        // Height doesn't count: 3 m off in x and 4 m in z is 5 m away, whatever the y. Of equally
        // near moments the first wins.
        const float away = glm::distance(Vec2(behind.x, behind.z), Vec2(wanted.x, wanted.z));
        if (away < nearest) {
            nearest = away;
            place = behind;
            rotation = Space::LookAlong(TowCinematic::Flat(towing->towPoint->Forward()));
        }
    }
    place.y = groundBelow(place) + CarBottomOffset;
    currentCar->SetPositionAndRotation(place, rotation);
    // The search leaves the truck at the clip's last moment, so it's set back to the start before
    // playing.
    clip->Sample(name, 0);
    clip->Play();
}

// --- who is in the way -------------------------------------------------------------------------------------

void TruckPickupAnim::OnFrame()
{
    constexpr double Interval = 0.15;
    if (!currentCar)
        return;
    if (GameCanvas::Instance && GameCanvas::Instance->towingProgress)
        if (Slider* bar = GameCanvas::Instance->towingProgress->GetBelow<Slider>(true))
            bar->SetValue(Progress());
    // Overlap searches run at most once per 0.15 s, about every ninth frame at 60 frames a second.
    if (Clock::GameTime() >= nextCheck) {
        nextCheck = Clock::GameTime() + Interval;
        ClearAroundCurrentPose();
    }
    Bystander::MakeWayFor(*TowingCar->Get<Body>());
    // Comes last because it destroys this object. A cinematic isn't ended here.
    if (!cinematic && !clip->IsPlaying())
        SendCarToDealership();
}

float TruckPickupAnim::Progress() const
{
    return cinematic ? cinematic->Progress() : clip->Time() / clip->Length(clip->clip);
}

void TruckPickupAnim::ClearAroundCurrentPose()
{
    const BoxCollider& shape = *TowingCar->Get<BoxCollider>();
    Bounds truck = Bounds::Around(shape.center, shape.size * 0.5f);
    // Raises the box's top to at least truckHeight above its bottom: a collider from 0.5 to 2.5 is
    // taken up to 4, a taller one stays as it is.
    truck.max.y = std::max(truck.max.y, truck.min.y + truckHeight);
    ClearBox(*TowingCar, truck);

    const SceneObject& hook = *towing->towPoint;
    // The car's bounds, moved back from the tow point: z from -2.2 to 2.2 with a towDistance of 3
    // becomes -5.2 to -0.8. This covers where the car will hang, even while it still stands
    // elsewhere.
    const Bounds behind{carBounds.min - Vec3(0, 0, towing->towDistance),
                        carBounds.max - Vec3(0, 0, towing->towDistance)};
    ClearBox(hook, behind);
}

void TruckPickupAnim::ClearBox(const SceneObject& around, const Bounds& box)
{
    std::array<Collider*, 64> found;
    // The margin is added to the half size, so the box grows by all of clearMargin on each side. A
    // call takes in at most 64 colliders.
    const size_t count = Physics::OverlapBox(around.PointToWorld(box.Center()),
                                             box.HalfSize() + Vec3(clearMargin), around.Rotation(), found);
    for (size_t i = 0; i < count; ++i)
        if (const Body* body = found[i]->AttachedBody(); body && !body->Object().IsBelow(Object()))
            Hide(body->Object());
}

static bool IsVehicle(const SceneObject& object)
{
    return object.Get<CarController>() || object.Get<TrafficVehicle>() ||
           object.GetBelow<WheelCollider>(true);
}

void TruckPickupAnim::Hide(SceneObject& vehicle)
{
    // A vehicle with several colliders turns up several times. A second record would note the body
    // as kinematic already, and ShowHidden would then leave it stuck that way.
    if (&vehicle == currentCar.Get() || !IsVehicle(vehicle) ||
        std::ranges::count(hidden, Ref<SceneObject>(&vehicle), &Hidden::vehicle) > 0)
        return;
    Body& body = *vehicle.Get<Body>();
    Hidden& record = hidden.emplace_back(&vehicle, &body, body.IsKinematic());
    body.SetKinematic(true);
    for (Drawable* renderer : vehicle.GetAllBelow<Drawable>(true))
        if (renderer->IsEnabled()) {
            record.renderers.emplace_back(renderer);
            renderer->SetEnabled(false);
        }
    for (Collider* collider : vehicle.GetAllBelow<Collider>(true))
        if (collider->IsEnabled()) {
            record.colliders.emplace_back(collider);
            collider->SetEnabled(false);
        }
}

void TruckPickupAnim::ShowHidden()
{
    // The list is emptied before the work, so the second call, from OnDestroyed after a normal
    // end, finds nothing to do. Each reference is tested because a vehicle may have gone in the
    // meantime.
    for (const Hidden& each : std::exchange(hidden, {})) {
        for (const Ref<Collider>& collider : each.colliders)
            if (collider)
                collider->SetEnabled(true);
        for (const Ref<Drawable>& renderer : each.renderers)
            if (renderer)
                renderer->SetEnabled(true);
        if (each.body)
            each.body->SetKinematic(each.wasKinematic);
    }
}

}
