#include "town/JunkyardSpot.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "player/HeroPlayerScript.h"
#include "startup/Analytics/Telemetry.h"
#include "state/Progress.h"
#include "town/UnlockSpots.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/panels/PopupQueue.h"

KIND(Hearthforge::JunkyardSpot, Component)
{
    FIELD(UnlockLevel);
    FIELD(EntryObject);
    FIELD(Sellers);
    FIELD(JunkYardOwner);
    FIELD(TowingTruck);
}

namespace Hearthforge {

Ref<JunkyardSpot> JunkyardSpot::instance;

static constexpr double Awake = 1; // seconds; who is here by then was here when the game began

// Whoever has bought the truck keeps it.
bool JunkyardSpot::IsUnlocked() const
{
    return Progress::CanScrap.Exists() || Progress::OwnsTowTruck.Exists() || Progress::Level() >= UnlockLevel;
}

void JunkyardSpot::OnStarted()
{
    begunAt = Clock::GameTime();
    if (TowingTruck)
        truckPlace = {TowingTruck->Position(), TowingTruck->Rotation()};
    CheckStatus();
}

void JunkyardSpot::CheckStatus()
{
    const bool isUnlocked = IsUnlocked();
    if (!isUnlocked && !EntryObject)
        return;
    if (isUnlocked && !Progress::CanScrap.Exists()) {
        Progress::CanScrap.Set(1);
        Prefs::Save();
        Telemetry::FeatureUnlocked("junkyard", "level", 0);
        PopupQueue::Show(GameCanvas::Instance->JunkyardUnlockedPopup);
    }
    HudPart::Show(EntryObject, !isUnlocked);
    HudPart::Show(Sellers, isUnlocked);
    HudPart::Show(JunkYardOwner, isUnlocked && !Progress::OwnsTowTruck.Exists());
    HudPart::Show(TowingTruck, isUnlocked);
}

void JunkyardSpot::OnTriggerEntered(Collider& visitor)
{
    if (!visitor.Object().HasTag("Player") || isInside)
        return;
    isInside = true;
    if (!IsUnlocked() && Clock::GameTime() - begunAt > Awake)
        UnlockSpots::Show(2, UnlockLevel);
}

void JunkyardSpot::OnFrame()
{
    isInside = isInside && !HeroPlayerScript::IsFarFrom(*this);
}

void JunkyardSpot::OnTriggerLeft(Collider& visitor)
{
    if (visitor.Object().HasTag("Player"))
        isInside = false;
}

void JunkyardSpot::BringTruckBack()
{
    ShowroomParkingSpots::instance->MoveCarTo(*TowingTruck, truckPlace.position, truckPlace.rotation);
}

}
