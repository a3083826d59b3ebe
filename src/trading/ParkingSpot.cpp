/*
 * Decides whether a parking spot is open to the player and finds out what stands on it. A spot is
 * open by a saved key or by the player's level, and UpdateParking turns that into the isUnlocked
 * flag and the lock signs. Questions about the ground use the spot's box collider, either by plain
 * geometry or by an overlap query. Cars that leave the trigger are passed on to
 * ShowroomParkingSpots, which decides whether they lose the spot.
 */
#include "trading/ParkingSpot.h"

#include "engine/core/Members.h"
#include "engine/nav/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "hud/HudPart.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "startup/FirebaseDispatch.h"
#include "state/GlobalFunctions.h"
#include "state/Progress.h"
#include "trading/ShowroomParkingSpots.h"

#include <fmt/format.h>

#include <algorithm>

KIND(ParkingSpot, Component)
{
    FIELD(ParkingId);
    FIELD(levelToUnlock);
    FIELD(lockedStuff);
    FIELD(lockedTxt);
    FIELD(levelToUnlockTxt);
}

// Registered during static initialisation; using an item of this type then leads to
// CheckifUnlocked, so such an item needs a ParkingSpot on its object.
static const Hearthforge::ItemUse spots(Hearthforge::ItemType::ParkingSpot,
                                        [](Hearthforge::ItemScript& item) {
                                            item.Get<ParkingSpot>()->CheckifUnlocked();
                                        });

static std::string UnlockKey(int32_t parkingId)
{
    return fmt::format("parkingUnlocked_{}", parkingId);
}

static bool HasReached(int32_t level)
{
    return Progress::Level() >= GlobalFunctions::LevelGate(level);
}

void ParkingSpot::Unlock()
{
    // Only the presence of the key counts, not its value. The flag and the signs don't change
    // before the next UpdateParking.
    Prefs::SetInt(UnlockKey(ParkingId), 1);
}

void ParkingSpot::UpdateParking()
{
    // This writes the key for good, so the spot stays open even if the setting is later turned
    // off.
    if (FirebaseDispatch::Instance().GetUnlockAllParkings())
        Unlock();
    const bool isLocked = !Prefs::Has(UnlockKey(ParkingId)) && !HasReached(levelToUnlock);
    // The flag is only ever raised here: a spot once opened isn't closed by a later update.
    if (!isLocked)
        isUnlocked = true;
    if (Hearthforge::ItemScript* item = Get<Hearthforge::ItemScript>())
        item->SetEnabled(false);
    HudPart::Show(lockedStuff, isLocked);
    HudPart::Show(lockedTxt, isLocked);
    HudPart::Write(levelToUnlockTxt,
                   isLocked ? fmt::format("Unlocks At Level {}", GlobalFunctions::LevelGate(levelToUnlock))
                            : "");
}

void ParkingSpot::CheckifUnlocked()
{
    ShowroomParkingSpots* showroom = ShowroomParkingSpots::instance.Get();
    // Only a spot that is still locked is offered; an open one ignores the use.
    if (!showroom || Prefs::Has(UnlockKey(ParkingId)) || HasReached(levelToUnlock))
        return;
    showroom->OfferSpot(*this);
}

// --- the ground it covers ----------------------------------------------------------------------------------

BoxCollider* ParkingSpot::Area() const
{
    if (!area)
        area = Get<BoxCollider>();
    return area.Get();
}

bool ParkingSpot::ContainsPoint(const Vec3& worldPoint) const
{
    const BoxCollider* box = Area();
    if (!box)
        return false;
    // Measured in the spot's own space, so its rotation is allowed for, and height is ignored. In
    // a box 4 wide a point 1.9 from the centre is inside and one 2.1 away is not.
    const Vec3 away = glm::abs(Object().PointToLocal(worldPoint) - box->center);
    return away.x <= box->size.x / 2 && away.z <= box->size.z / 2;
}

std::optional<GroundQuad> ParkingSpot::GetCornersXZ() const
{
    const BoxCollider* box = Area();
    if (!box)
        return std::nullopt;
    return CornersXZ(Object(), Bounds::Around(box->center, box->size * 0.5f));
}

// --- who is there ------------------------------------------------------------------------------------------

std::span<Collider*> ParkingSpot::OverlapColliders() const
{
    // The result is a view into this one array, so it holds only until the next call for any spot,
    // and no more than 64 colliders are seen.
    static std::array<Collider*, 64> found; // shared by all spots
    const BoxCollider* box = Area();
    if (!box)
        return {};
    // The size is scaled by hand for the query, and abs keeps the extents positive when the object
    // is mirrored by a negative scale.
    const Vec3 halfSize = glm::abs(box->size / 2.0f * Object().Scale());
    return std::span(found).first(
        Physics::OverlapBox(Object().PointToWorld(box->center), halfSize, Object().Rotation(), found));
}

bool ParkingSpot::HasCarInside(const SceneObject& car) const
{
    return std::ranges::any_of(OverlapColliders(), [&car](const Collider* collider) {
        // Compared by body, so any collider of the car counts, including those on its parts.
        const Body* body = collider->AttachedBody();
        return body && &body->Object() == &car;
    });
}

static bool BelongsToCharacter(const Collider& collider)
{
    const SceneObject& object = collider.Object();
    return collider.IsCharacter() || object.HasTag("Player") ||
           object.GetAbove<Hearthforge::HeroPlayerScript>(true) || object.GetAbove<NavAgent>(true);
}

bool ParkingSpot::IsPhysicallyBlocked(const SceneObject* ignoreCar, bool ignoreCharacters) const
{
    return std::ranges::any_of(OverlapColliders(), [=](const Collider* collider) {
        // Characters are judged first, because one with a body of its own would otherwise count as
        // an obstacle even when characters are to be ignored.
        if (BelongsToCharacter(*collider))
            return !ignoreCharacters;
        const Body* body = collider->AttachedBody();
        // Colliders without a body, such as fixed scenery, never block. With a null ignoreCar
        // every other body does.
        return body && &body->Object() != ignoreCar;
    });
}

void ParkingSpot::OnTriggerLeft(Collider& visitor)
{
    const Body* body = visitor.AttachedBody();
    // A collider may sit on a part of the car, so the object that owns the body is compared with
    // currentCar. Visitors that aren't the car of this spot are ignored.
    const SceneObject& whole = body ? body->Object() : visitor.Object();
    if (ShowroomParkingSpots::instance && currentCar == &whole)
        ShowroomParkingSpots::instance->OnCarColliderLeftSpot(*this, *currentCar);
}
