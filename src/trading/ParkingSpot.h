// One of the yard's places for a car: a box on the ground, locked until it is bought or the player's level is
// high enough.
#pragma once

#include "engine/core/Component.h"
#include "trading/GroundQuad.h"

#include <optional>
#include <span>

class BoxCollider;
class Label;

class ParkingSpot final : public Component {
    MEMBERS_BY_NAME

public:
    int32_t ParkingId = 0; // which of a building's anchors it takes
    int32_t levelToUnlock = 0;
    Ref<SceneObject> lockedStuff; // what stands there while it is locked
    Ref<SceneObject> lockedTxt;
    Ref<Label> levelToUnlockTxt;

    Ref<SceneObject> currentCar; // the yard alone sets it

    bool IsUnlocked() const { return isUnlocked; }
    bool IsOccupied() const { return bool(currentCar); }

    void Unlock(); // for good
    void UpdateParking();
    void CheckifUnlocked(); // the player uses it: then he may buy it

    bool ContainsPoint(const Vec3& worldPoint) const; // however high
    std::optional<GroundQuad> GetCornersXZ() const;   // none without a box

    // Who is there now, wherever the car was parked.
    bool HasCarInside(const SceneObject& car) const;
    bool IsPhysicallyBlocked(const SceneObject* ignoreCar, bool ignoreCharacters) const;

protected:
    void OnTriggerLeft(Collider& visitor) override;

private:
    BoxCollider* Area() const;
    std::span<Collider*> OverlapColliders() const; // good until the next call

    bool isUnlocked = false;
    mutable Ref<BoxCollider> area;
};
