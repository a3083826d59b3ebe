/*
 * Shows the scrapyard as locked or open and remembers where its truck belongs. Buying the truck
 * opens the yard for good, whatever the level, and makes the owner disappear.
 */
#include "town/JunkyardSpot.h"

#include "engine/core/Members.h"
#include "hud/HudPart.h"
#include "state/Progress.h"
#include "trading/ShowroomParkingSpots.h"

KIND(Hearthforge::JunkyardSpot, LockedSpot)
{
    FIELD(EntryObject);
    FIELD(Sellers);
    FIELD(JunkYardOwner);
    FIELD(TowingTruck);
}

namespace Hearthforge {

Ref<JunkyardSpot> JunkyardSpot::instance;

// Whoever has bought the truck keeps it.
bool JunkyardSpot::IsUnlocked() const
{
    return LockedSpot::IsUnlocked() || Progress::OwnsTowTruck.Exists();
}

void JunkyardSpot::OnStarted()
{
    // Noted at the start, as the place to which BringTruckBack returns the truck after it has been
    // moved.
    if (TowingTruck)
        truckPlace = {TowingTruck->Position(), TowingTruck->Rotation()};
    LockedSpot::OnStarted();
}

void JunkyardSpot::ShowStatus()
{
    const bool isUnlocked = IsUnlocked();
    // With no entry object to stand for the lock, the scene is left as it is.
    if (!isUnlocked && !EntryObject)
        return;
    HudPart::Show(EntryObject, !isUnlocked);
    HudPart::Show(Sellers, isUnlocked);
    HudPart::Show(JunkYardOwner, isUnlocked && !Progress::OwnsTowTruck.Exists());
    HudPart::Show(TowingTruck, isUnlocked);
}

void JunkyardSpot::Answer()
{
    if (!IsUnlocked())
        ShowLock();
}

void JunkyardSpot::BringTruckBack()
{
    // Needs the showroom and the truck to be there; neither is tested.
    ShowroomParkingSpots::instance->MoveCarTo(*TowingTruck, truckPlace.position, truckPlace.rotation);
}

}
