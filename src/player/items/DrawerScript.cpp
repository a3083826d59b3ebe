#include "player/items/DrawerScript.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "hud/GameCanvas.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "player/items/TakenForGood.h"
#include "state/AudioManager.h"

#include <algorithm>

KIND(Hearthforge::DrawerScript, Component)
{
    FIELD(isOpened);
    FIELD(isLocked);
    FIELD(KeyID_ToOpen);
    FIELD(itemInDrawer);
    OPERATION(ActivateInsideCollider);
}

namespace Hearthforge {

static constexpr double TryPause = 1; // seconds

static const ItemUse drawers(ItemType::Drawer, [](ItemScript& item) {
    item.Get<DrawerScript>()->Interact();
    item.eventToInvokeWhenInteract.Raise();
});

void DrawerScript::OnStarted()
{
    if (!itemInDrawer)
        return;
    itemInDrawer->Get<Collider>()->SetEnabled(false);
    const TakenForGood* savings = itemInDrawer->Get<TakenForGood>();
    if (savings && savings->IsTaken())
        isLocked = false;
}

void DrawerScript::Interact()
{
    AudioManager& audio = *AudioManager::Instance;
    if (isOpened) {
        isOpened = false;
        audio.Play_Audio_Drawer_Open();
        return Get<ClipPlayer>()->Play("DrawerClose");
    }
    if (Clock::GameTime() - LastTimeTry < TryPause)
        return;
    LastTimeTry = Clock::GameTime();
    if (isLocked && !Unlock())
        return;
    isOpened = true;
    audio.Play_Audio_Drawer_Open();
    Get<ClipPlayer>()->Play("DrawerOpen");
    CallLater("ActivateInsideCollider", 1);
}

bool DrawerScript::Unlock()
{
    const HeroPlayerScript& hero = *HeroPlayerScript::Instance;
    if (hero.GetCurrentKey() != KeyID_ToOpen && std::ranges::count(hero.Keys_Grabbed, KeyID_ToOpen) == 0) {
        AudioManager::Instance->Play_Door_TryOpen();
        GameCanvas::Instance->Show_Warning_Not("Locked! Find the key.", false);
        return false;
    }
    isLocked = false;
    AudioManager::Instance->Play_Door_UnLock();
    return true;
}

void DrawerScript::ActivateInsideCollider()
{
    if (itemInDrawer)
        itemInDrawer->Get<Collider>()->SetEnabled(true);
}

}
