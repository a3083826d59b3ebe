// Where the player leaves a car: it takes the spot that it covers most, if it may.
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "hud/GameCanvas.h"
#include "state/cars/CarCustomization.h"
#include "trading/ParkingSpot.h"
#include "trading/ShowroomParkingSpots.h"

#include <algorithm>
#include <array>

using Hearthforge::CarCustomization;
using Hearthforge::GameCanvas;

static constexpr float MinSpotOverlap = 0.15f; // the part of a car that has to stand on its spot
static constexpr float TouchingPart = 0.85f;   // the part of a car that may touch no other

// Measures how much of the car's footprint lies on each active spot that has corners, and lists
// those that reach the minimum. The list is kept between calls and refilled by the next one, so
// the returned reference shows only the latest car asked about.
const std::vector<ShowroomParkingSpots::Candidate>&
ShowroomParkingSpots::SpotsUnderCar(const SceneObject& car)
{
    candidates.clear();
    const GroundQuad footprint = CornersXZ(car, MeasuresOf(car).footprint);
    const float whole = std::abs(SignedArea(footprint));
    for (const Place& place : places) {
        const std::optional<GroundQuad> corners = place.spot->GetCornersXZ();
        if (!corners || !place.spot->Object().IsActive())
            continue;
        // This is the part of the car, not of the spot: a footprint of 8 square metres with 2 of
        // them on the spot gives 0.25, which is enough.
        const float part = IntersectionArea(footprint, *corners) / whole;
        if (part >= MinSpotOverlap)
            candidates.push_back({place.spot.Get(), part});
    }
    // The most covered spot comes first; OnCarExited relies on this when it takes the first one
    // that will do.
    std::ranges::sort(candidates, std::greater(), &Candidate::part);
    return candidates;
}

void ShowroomParkingSpots::OnCarExited(SceneObject& car)
{
    if (!IsEligible(car))
        return;
    const ParkingSpot* own = GetSpotOf(car);
    const std::vector<Candidate>& under = SpotsUnderCar(car);
    for (const Candidate& candidate : under) {
        ParkingSpot& spot = *candidate.spot;
        // A car may return to its own spot whatever this says, since that spot can count as
        // occupied by the car itself.
        const bool isFree = spot.IsUnlocked() && !spot.IsOccupied() && !spot.IsPhysicallyBlocked(&car, true);
        if (&spot == own || isFree)
            return Park(car, &spot);
    }
    // No spot under the car would do, not even its own, so it gives up the one it had.
    if (own)
        UnassignCar(car);
    // The warning speaks of the most covered spot only, and a car that stands on no spot gets
    // none.
    if (!under.empty() && GameCanvas::Instance)
        GameCanvas::Instance->Show_Warning_Not(
            under.front().spot->IsUnlocked() ? "This parking spot is taken!" : "This parking spot is locked!",
            false);
}

bool ShowroomParkingSpots::HasRoomAt(const SceneObject& car, const Vec3& position, const Quat& rotation) const
{
    // Reused by every call, so only the first count entries belong to this one.
    static std::array<Collider*, 32> found;
    const Bounds& footprint = MeasuresOf(car).footprint;
    // The box is shrunk about its middle, so that cars parked close together don't count as
    // touching: of a width of 2 m, 1.7 m are tested.
    const size_t count = Physics::OverlapBox(position + rotation * footprint.Center(),
                                             footprint.HalfSize() * TouchingPart, rotation, found);
    return std::ranges::none_of(std::span(found).first(count), [&car](const Collider* collider) {
        // Only bodies with a CarCustomization count, so walls and people don't matter here, nor do
        // the car's own colliders.
        const Body* body = collider->AttachedBody();
        return body && &body->Object() != &car && body->Get<CarCustomization>();
    });
}

bool ShowroomParkingSpots::OverlapsAnotherCar(const SceneObject& car) const
{
    return !HasRoomAt(car, car.Position(), car.Rotation());
}
