/*
 * Opens a cupboard once and keeps the thing inside out of reach until then. OnStarted switches
 * that thing's collider off; Open plays the clip and has it switched on a second later.
 */
#include "player/items/CabinetScript.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "state/AudioManager.h"

KIND(Hearthforge::CabinetScript, Component)
{
    FIELD(itemInCabinet);
    OPERATION(ActivateInsideCollider);
}

namespace Hearthforge {

static const ItemUse cabinets(ItemType::Cabinet, [](ItemScript& item) {
    item.Get<CabinetScript>()->Open();
    item.eventToInvokeWhenInteract.Raise();
});

void CabinetScript::OnStarted()
{
    if (itemInCabinet)
        itemInCabinet->Get<Collider>()->SetEnabled(false);
}

void CabinetScript::Open()
{
    if (isOpened)
        return;
    isOpened = true;
    AudioManager::Instance->Play_Audio_Cabinet_Open();
    Get<ClipPlayer>()->Play("Open");
    Get<SphereCollider>()->SetEnabled(false);
    // Called by name, so the string must match the OPERATION above.
    CallLater("ActivateInsideCollider", 1);
}

void CabinetScript::ActivateInsideCollider()
{
    // The thing may be gone by now, or never have been set.
    if (itemInCabinet)
        itemInCabinet->Get<Collider>()->SetEnabled(true);
}

}
