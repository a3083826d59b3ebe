/*
 * The common part of places that open at a level. CheckStatus stores and announces an opening once
 * and then has the spot show its state, while the trigger methods follow the visitor and let the
 * spot answer once per visit. Place, ShowStatus and Answer are where a particular spot fits itself
 * in.
 */
#include "town/LockedSpot.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Label.h"
#include "player/HeroPlayerScript.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "town/UnlockSpots.h"
#include "ui/panels/PopupQueue.h"

KIND(LockedSpot, Component)
{
    FIELD(UnlockLevel);
}

static constexpr double Awake = 1; // seconds; who is here by then was here when the game began

bool LockedSpot::IsUnlocked() const
{
    const std::optional<LockedPlace> place = Place();
    // A spot without a place is open to all. The stored mark is enough without the level;
    // otherwise reaching UnlockLevel exactly will do.
    return !place || PlaceLock::Of(*place).isOpen.Exists() || Progress::Level() >= UnlockLevel;
}

static void NameAsOnMap(const PlaceLock& lock)
{
    if (EconomyService::IsV2() && lock.newsTitleV2)
        PanelHandle(lock.news).Load()->FindPath("Plate/Title")->Get<Label>()->SetTerm(lock.newsTitleV2);
}

void LockedSpot::CheckStatus()
{
    const std::optional<LockedPlace> place = Place();
    // The missing mark is what makes the opening new; it is set and saved before the news is
    // queued, so that the next check stays quiet.
    if (place && IsThere() && IsUnlocked() && !PlaceLock::Of(*place).isOpen.Exists()) {
        const PlaceLock& lock = PlaceLock::Of(*place);
        lock.isOpen.Set(1);
        Prefs::Save();
        Telemetry::FeatureUnlocked(lock.feature, "level", 0);
        PopupQueue::Show(lock.news, [&lock] { NameAsOnMap(lock); });
    }
    ShowStatus();
}

// The place has to count as unlocked before this is called, or the spots just show their lock
// again.
void LockedSpot::OpenEarly(LockedPlace place)
{
    for (LockedSpot* spot : Find::All<LockedSpot>()) {
        if (spot->Place() != place)
            continue;
        spot->CheckStatus();
        // A visitor who already stands inside causes no new enter event, so he is answered here,
        // after the status is up to date.
        if (spot->isInside)
            spot->Answer();
    }
}

void LockedSpot::ShowLock() const
{
    // Needs a spot that has a place. One without counts as unlocked and has no lock to show.
    UnlockSpots::Show(*Place(), UnlockLevel);
}

// --- who is there ------------------------------------------------------------------------------------------

bool LockedSpot::IsVisitor(const SceneObject& who) const
{
    return who.HasTag("Player");
}

bool LockedSpot::HasGone() const
{
    return Hearthforge::HeroPlayerScript::IsFarFrom(*this);
}

void LockedSpot::OnStarted()
{
    begunAt = Clock::GameTime();
    CheckStatus();
}

// Who begins the game here has to leave first.
void LockedSpot::OnTriggerEntered(Collider& visitor)
{
    if (isInside || !IsVisitor(visitor.Object()))
        return;
    isInside = true;
    // Someone inside at the start is noted but not answered: begun at 10.0 seconds, an entry at
    // 10.4 is ignored and one at 11.0 gets its answer.
    if (Clock::GameTime() - begunAt >= Awake)
        Answer();
}

void LockedSpot::OnFrame()
{
    // Ends the visit also when the visitor goes away without a leave event, so that his next entry
    // is answered.
    isInside = isInside && !HasGone();
}

void LockedSpot::OnTriggerLeft(Collider& visitor)
{
    if (IsVisitor(visitor.Object()))
        isInside = false;
}
