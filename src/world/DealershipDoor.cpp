/*
 * Handles opening the dealership, the look of its doors and getting the player out at night. Using
 * the door or sign, or putting a car on sale, first passes MayOpen, which refuses at night or over
 * unpaid bills and tells the player why. Open then sets the showroom's flag, and doors, signs and
 * HUD follow it. At nightfall the day clock closes the doors and starts MoveOut, which waits until
 * the player can walk and puts him at the nearest exit. Whether it is dark is always asked of
 * DayNightManager and never stored here.
 */
#include "world/DealershipDoor.h"

#include "engine/anim/Animator.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "meta/TutorialDoorV2.h"
#include "meta/TutorialV2.h"
#include "player/CameraScript.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "startup/Analytics/Telemetry.h"
#include "state/Bills.h"
#include "state/Progress.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/menus/UpgradeMenu.h"
#include "ui/notifications/NotificationBand.h"
#include "ui/panels/PopupQueue.h"
#include "world/DayNightManager.h"
#include "world/DealershipOpenSign.h"
#include "world/OutlineEffectBuyer.h"

#include <algorithm>

using Hearthforge::CameraScript;
using Hearthforge::CarInfoRandomizer;
using Hearthforge::FirstPersonController;
using Hearthforge::GameCanvas;
using Hearthforge::HeroPlayerScript;

KIND(DealershipDoor, Component)
{
    FIELD(DealershipNames);
    FIELD(HudElementDealership);
    FIELD(DoorMesh);
    FIELD(LinkedDoors);
    FIELD(LinkedDoorMeshes);
    FIELD(LinkedDoorBlockers);
    FIELD(InteriorArea);
    FIELD(NightExitPoints);
    FIELD(OpenSigns);
    OPERATION(OpenDoors);
    OPERATION(CloseDoors);
}

Ref<DealershipDoor> DealershipDoor::Instance;

// --- the player opens for the day --------------------------------------------------------------------------

static void Report(std::string_view result, std::string_view trigger = "")
{
    Telemetry::DealershipDoor(result, ShowroomParkingSpots::TelemetryCarsOnSale(),
                              DealershipDoor::IsPlayerInsideBuilding(), trigger);
}

static void Tell(std::string_view text, bool isPositive)
{
    // Needs the HUD to exist; nothing is checked here, so callers must run only while the game
    // screen is up.
    GameCanvas::Instance->Show_Warning_Not(std::string(text), isPositive);
}

static bool IsDark()
{
    // Without a clock it counts as day, so a scene that has none doesn't block the doors.
    return DayNightManager::Instance && DayNightManager::Instance->isDark;
}

// False: night or bills forbid it, and he has been told.
static bool MayOpen()
{
    // Night comes before bills: a player who owes taxes is sent to bed first and hears about the
    // bills when he tries again by day.
    if (IsDark()) {
        Report("blocked_dark");
        Tell("Go Home and Sleep and come back tomorrow to open the dealership!", false);
        return false;
    }
    if (!Bills::KeepOfficeShut())
        return true;
    Report("blocked_taxes");
    Tell("Please Pay Your dealership taxes to open your dealership!", false);
    UpgradeMenu::Open(UpgradeMenu::BillsPageIndex);
    PopupQueue::ShowNow(Hearthforge::GameCanvas::Instance->UpgradeMenuObj.Instance(),
                        PopupQueue::Kind::Answer); // the clock waits while he reads what shuts him out
    return false;
}

// A static object, so the handler is registered at program start. It answers the use of either a
// door or a sign, and its checks run from the cheapest answer to the actual opening.
static const Hearthforge::ItemUse
    signsAndDoors(Hearthforge::ItemType::DealershipOpen, [](Hearthforge::ItemScript& item) {
        if (!IsDark() && ShowroomParkingSpots::instance->DealershipOpen) {
            Tell("Dealership Already Opened!", false);
            // Only a sign has this component above it; a door used the same way just gives the
            // warning.
            if (DealershipOpenSign* sign = item.Object().GetAbove<DealershipOpenSign>())
                sign->Slap();
            return;
        }
        // Whoever is still inside at night is put out, which brings its own message. If he is
        // outside, or no exit point exists, this returns false and MayOpen refuses him because of
        // the dark.
        if (IsDark() && DealershipDoor::Instance && DealershipDoor::Instance->TryMovePlayerOut("door", true))
            return;
        if (!MayOpen())
            return;
        DealershipDoor::OpenForTheDay("");
        TutorialDoorV2::DoorOpened();
    });

static void Open()
{
    GameCanvas& hud = *GameCanvas::Instance;
    // The flag is what decides whether the showroom is open; all that follows in this function
    // only shows it.
    ShowroomParkingSpots::instance->DealershipOpen = true;
    hud.ShowWhetherOpen(true);
    if (DealershipDoor* door = DealershipDoor::Instance.Get()) {
        door->OpenDoors();
        door->SetDoorsOutline(false);
    }
    if (hud.OpenDoorArrows)
        hud.OpenDoorArrows->SetActive(false);
    Tell("DEALERSHIP OPEN", true);
}

// Puts things back as they were, so unlike OpenForTheDay it neither counts a deed nor reports an
// opening. Otherwise each return to the town would look like another day's opening.
void DealershipDoor::OpenAgain()
{
    Open();
    ShowroomParkingSpots::instance->PutAllCarsOnSale();
}

void DealershipDoor::OpenForTheDay(std::string_view trigger)
{
    OpenAgain();
    Deeds::Count(Deeds::OfficeOpened);
    Report("opened", trigger);
}

// True means that the sale may go ahead, not that the doors are open: during the tutorial it
// returns true and leaves them shut.
bool DealershipDoor::OpenToSell()
{
    const bool isOpen = ShowroomParkingSpots::instance->DealershipOpen;
    // The flag alone isn't enough: in the dark, MayOpen still has to refuse him and say why.
    if (isOpen && !IsDark())
        return true;
    if (!MayOpen())
        return false;
    if (!TutorialV2::Active()) // there, it opens with the first car on sale
        OpenForTheDay("my_cars");
    return true;
}

// True only when the player's object is active and his walking controller is enabled. It also
// vouches for the HUD, so code that has waited for it may use GameCanvas::Instance without asking.
static bool CanPlayerWalk()
{
    return GameCanvas::Instance && HeroPlayerScript::Instance &&
           HeroPlayerScript::Instance->Object().IsActive() && FirstPersonController::Instance &&
           FirstPersonController::Instance->IsEnabled();
}

// --- the building ------------------------------------------------------------------------------------------

void DealershipDoor::OnStarted()
{
    // Instance still names the older building here, so it must be destroyed before the next line
    // replaces it.
    if (Instance && Instance != this)
        Instance->Object().Destroy();
    Instance = this;
    ApplyDealershipName();
    // A new building may start while the dealership is open, so its doors take the present state.
    // Without a showroom they are shut.
    MoveDoors(ShowroomParkingSpots::instance && ShowroomParkingSpots::instance->DealershipOpen);
    StartRoutine(RemindToOpen());
}

static bool HasListedCar(const ShowroomParkingSpots& showroom)
{
    return std::ranges::any_of(showroom.GetOwnedCars(),
                               [&showroom](const SceneObject* car) { return showroom.HasPrice(*car); });
}

// It is shut after a restart, and in a new building: whoever has a car on sale would wait for buyers in vain.
Routine DealershipDoor::RemindToOpen()
{
    // The cars must have been spawned first, or HasListedCar would look through an empty showroom
    // and no reminder would come.
    co_await Wait::Until([] {
        return ShowroomParkingSpots::instance && ShowroomParkingSpots::instance->HasSpawnedCars() &&
               CanPlayerWalk();
    });
    co_await Wait::Seconds(1.5f); // a sales rep opens it himself
    const ShowroomParkingSpots& showroom = *ShowroomParkingSpots::instance;
    // Two reasons to remind him: buyers came to the building that this one replaces, or a car
    // already has a price.
    const bool isMissed = replacesOpenOne || HasListedCar(showroom);
    // Asked only after the waits, since he may have opened, or night may have fallen, in the
    // meantime.
    if (showroom.DealershipOpen || IsDark() || TutorialV2::Active() || !isMissed)
        co_return;
    NotificationBand::ShowAfterPopups("Open the door, or nobody comes to buy!", NotificationKind::Error);
    HudPart::Show(GameCanvas::Instance->OpenDoorArrows, true);
}

// The door mesh hangs on a parent that gives the place and direction; without a mesh the building
// itself stands in. A mesh that is set must have a parent.
const SceneObject& DealershipDoor::Doorway() const
{
    return DoorMesh ? *DoorMesh->Parent() : Object();
}

void DealershipDoor::ApplyDealershipName()
{
    ApplyTextRealtime(Progress::DealershipName.Get());
}

// Changes only the signs and stores nothing, so it can follow a name while it is being typed;
// ApplyDealershipName brings back the stored one.
void DealershipDoor::ApplyTextRealtime(const std::string& newName)
{
    for (const Ref<Label>& sign : DealershipNames)
        if (sign) {
            // Switched off before the text is set, so that characters in a name that look like
            // markup are shown as they are.
            sign->hasTags = false; // players write what they like
            sign->SetText(newName);
        }
}

// --- the doors ---------------------------------------------------------------------------------------------

static void Move(ClipPlayer& door, bool open)
{
    // Only opening is animated. To close, the same clip is started and frozen, so the door is at
    // its first frame at once.
    door.Play();
    if (!open)
        door.SetSpeed(0); // held at its beginning
}

// The main door uses the building's animator if there is one, else a clip player found above the
// mesh. Linked doors move in both cases. Blockers do the opposite of the doors: they are switched
// off while open so that one can walk through.
void DealershipDoor::MoveDoors(bool open)
{
    if (Animator* animator = Get<Animator>())
        animator->Play(open ? "Dealershipdoor" : "DealershipDoorClose");
    else if (ClipPlayer* door = DoorMesh ? DoorMesh->GetAbove<ClipPlayer>(true) : nullptr)
        Move(*door, open);
    for (const Ref<ClipPlayer>& door : LinkedDoors)
        if (door)
            Move(*door, open);
    for (const Ref<Collider>& blocker : LinkedDoorBlockers)
        if (blocker)
            blocker->SetEnabled(!open);
}

void DealershipDoor::ShowSigns(bool open)
{
    for (const Ref<DealershipOpenSign>& sign : OpenSigns)
        if (sign)
            sign->Show(open, true);
}

void DealershipDoor::OpenDoors()
{
    MoveDoors(true);
    ShowSigns(true);
}

void DealershipDoor::CloseDoors()
{
    MoveDoors(false);
    ShowSigns(false);
}

static void Outline(const Ref<SceneObject>& mesh, bool enabled)
{
    // The effect is added the first time it is needed and afterwards only switched, so repeated
    // calls don't stack outlines.
    if (mesh)
        mesh->GetOrAdd<OutlineEffectBuyer>()->SetEnabled(enabled);
}

void DealershipDoor::SetDoorsOutline(bool enabled)
{
    Outline(DoorMesh, enabled);
    for (const Ref<SceneObject>& mesh : LinkedDoorMeshes)
        Outline(mesh, enabled);
}

// --- who is inside at night --------------------------------------------------------------------------------

bool DealershipDoor::IsPlayerInsideBuilding()
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    // False as soon as anything is missing or the player's object is inactive. True therefore
    // guarantees that the player and the HUD exist, on which TryMovePlayerOut relies.
    return Instance && Instance->InteriorArea && GameCanvas::Instance && hero && hero->Object().IsActive() &&
           Instance->InteriorArea->Contains(hero->Object().Position());
}

// Returns true only if he was inside and has really been moved; callers go on with their own
// answer otherwise.
bool DealershipDoor::TryMovePlayerOut(const std::string& trigger, bool announce)
{
    if (!IsPlayerInsideBuilding())
        return false;
    HeroPlayerScript& hero = *HeroPlayerScript::Instance;
    const SceneObject* exit = nullptr;
    float nearest = 0;
    for (const Ref<SceneObject>& point : NightExitPoints) {
        if (!point)
            continue;
        const float away = glm::distance(point->Position(), hero.Object().Position());
        // The first valid point is taken whatever its distance, later ones only if nearer: with
        // exits 9 and 4 metres away, the second wins. Equal distances keep the earlier one.
        if (!exit || away < nearest) {
            exit = point.Get();
            nearest = away;
        }
    }
    if (!exit)
        return false;

    hero.StandAt(*exit);
    // Turns him the way the exit point faces and levels his view.
    if (CameraScript* eyes = CameraScript::Instance.Get()) // he may have looked down at his desk
        eyes->SetYawPitch(Space::ToEuler(exit->Rotation()).y, 0);
    if (announce) {
        const char* closed = "The dealership closed for the night. Go home and sleep!";
        GameCanvas::Instance->Show_Warning_Not(closed, false);
    }
    // Inside is given as true and not asked again: he already stands outside, but the report is
    // about where he was found.
    Telemetry::DealershipDoor("moved_out_night", ShowroomParkingSpots::TelemetryCarsOnSale(), true, trigger);
    return true;
}

// An earlier routine is stopped first, so that no two of them wait to move him and only the newest
// trigger is reported.
void DealershipDoor::MovePlayerOutWhenFree(const std::string& trigger)
{
    nightMoveOut.Stop();
    nightMoveOut = StartRoutine(MoveOut(trigger));
}

// The trigger is taken by value because the routine outlives the call and the caller's string may
// be gone by the time it runs on.
Routine DealershipDoor::MoveOut(std::string trigger)
{
    // Looks again each frame while he can't walk, for example with a menu open, and gives up when
    // morning comes.
    while (IsDark() && !CanPlayerWalk())
        co_await Wait::Frame();
    // The loop also ends at sunrise, so darkness is asked once more, or he would be put out of a
    // building that he may enter again.
    if (IsDark())
        TryMovePlayerOut(trigger, true);
}
