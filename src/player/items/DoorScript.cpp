/*
 * Swings doors open and shut, together with the nearest other door within 7 metres, and unlocks
 * them with a key that the player has. Use of the item leads to TryToOpen, which passes the
 * attempt on to the partner before it swings its own door. LastTimeTry limits attempts to one a
 * second and also stops two partners from calling each other without end.
 */
#include "player/items/DoorScript.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "hud/GameCanvas.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "state/AudioManager.h"

#include <algorithm>
#include <array>

KIND(Hearthforge::DoorScript, Component)
{
    FIELD(isLocked);
    FIELD(giveLockMessage);
    FIELD(isOpened);
    FIELD(KeyID_ToOpen);
    FIELD(leftDoor);
    OPERATION(UnlockAndOpen);
}

namespace Hearthforge {

static constexpr float PartnerDistance = 7; // metres
static constexpr double TryPause = 1;       // seconds

static const ItemUse doors(ItemType::Door, [](ItemScript& item) { item.Get<DoorScript>()->TryToOpen(); });

// The nearest; of two that are as near, the one that stands first in the scene.
DoorScript* DoorScript::Partner() const
{
    std::array<Collider*, 256> found;
    const Vec3 here = Object().Position();
    const size_t count =
        Physics::OverlapSphere(here, PartnerDistance, found, {.triggers = Triggers::Include});
    DoorScript* partner = nullptr;
    float nearest = 0;
    for (const Collider* collider : std::span(found.data(), count)) {
        DoorScript* door = collider->Get<DoorScript>();
        if (!door || door == this)
            continue;
        const float away = glm::distance(here, door->Object().Position());
        if (!partner || away < nearest ||
            (away == nearest && door->Object().StandsBefore(partner->Object()))) {
            partner = door;
            nearest = away;
        }
    }
    return partner;
}

void DoorScript::TryToOpen()
{
    if (Clock::GameTime() - LastTimeTry < TryPause)
        return;
    // Must be set before the partner is called, because the partner calls back.
    LastTimeTry = Clock::GameTime();
    AudioManager& audio = *AudioManager::Instance;
    if (!isLocked) {
        if (DoorScript* partner = Partner())
            partner->TryToOpen(); // it has just tried this one, which ends it there
        return Swing();
    }
    // The key isn't used up, and the partner is unlocked with it whatever key it asks for itself.
    if (std::ranges::count(HeroPlayerScript::Instance->Keys_Grabbed, KeyID_ToOpen) > 0) {
        audio.Play_Door_UnLock();
        if (DoorScript* partner = Partner())
            partner->UnlockAndOpen();
        return UnlockAndOpen();
    }
    audio.Play_Door_TryOpen();
    if (giveLockMessage)
        GameCanvas::Instance->Show_Warning_Not("It is locked. Need the right Key!", false);
}

void DoorScript::Swing()
{
    ClipPlayer& hinge = *Get<ClipPlayer>();
    const char* clip = leftDoor ? "Custom_Animation_DoorLeft_Open" : "Custom_Animation_DoorRight_Open";
    isOpened = !isOpened;
    if (isOpened) {
        hinge.Play(clip);
        AudioManager::Instance->Play_Door_Wooden_Open();
    } else {
        // Closing is the opening clip played backwards from its end.
        hinge.Play(clip, hinge.Length(clip), -1);
        AudioManager::Instance->Play_Door_Close();
    }
}

void DoorScript::UnlockAndOpen()
{
    isLocked = false;
    StartRoutine(OpenTheDoor());
}

Routine DoorScript::OpenTheDoor()
{
    // Takes the pause off the attempt that turned the key. Tried at 10.0, it counts as 9.0, so the
    // call at 10.5 passes; otherwise half a second would be too short. When both partners wait
    // here, the first to wake swings both, and the second's own call falls within the new pause,
    // so neither shuts again.
    LastTimeTry -= TryPause;
    co_await Wait::Seconds{0.5f};
    TryToOpen();
}

}
