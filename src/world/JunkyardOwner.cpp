#include "world/JunkyardOwner.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"

KIND(Hearthforge::JunkyardOwner, Hearthforge::TalkingCharacter) {}

namespace Hearthforge {

static const ItemUse owners(ItemType::JunkyardOwner, [](ItemScript& item) {
    item.Get<JunkyardOwner>()->Talk();
    GameCanvas::Instance->Show_Panel_JunkyardBuyCarTow();
});

void JunkyardOwner::Talk()
{
    StartRotation();
    Speak();
}

}
