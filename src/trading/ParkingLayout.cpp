/*
 * Finds the anchor that a building has for a parking number, and gives null for a negative number
 * or one past the list.
 */
#include "trading/ParkingLayout.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"

KIND(ParkingLayout, Component)
{
    FIELD(anchors);
    FIELD(dealershipArea);
    FIELD(overflowPoint);
    FIELD(playerSpawnPoint);
}

SceneObject* ParkingLayout::GetAnchor(int32_t parkingId) const
{
    return parkingId >= 0 && size_t(parkingId) < anchors.size() ? anchors[size_t(parkingId)].Get() : nullptr;
}
