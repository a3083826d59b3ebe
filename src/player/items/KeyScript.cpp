#include "player/items/KeyScript.h"

#include "engine/core/Members.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "player/items/TakenThing.h"
#include "state/AudioManager.h"

KIND(Hearthforge::KeyScript, Component)
{
    FIELD(KeyID);
}

namespace Hearthforge {

static const ItemUse keys(ItemType::Key, [](ItemScript& item) {
    KeyScript& key = *item.Get<KeyScript>();
    AudioManager::Instance->Play_Item_Grab();
    key.isGrabbed = true;
    HeroPlayerScript::Instance->Grab_Key(key.KeyID);
    item.eventToInvokeWhenInteract.Raise();
    TakenThing::Show(item.Object());
    item.Object().Destroy();
});

}
