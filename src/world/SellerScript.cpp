/*
 * Makes a seller talk when his item is used: one meeting line for each use, and the shop once they
 * are through.
 */
#include "world/SellerScript.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "world/SpeechManager.h"

KIND(Hearthforge::SellerScript, Hearthforge::TalkingCharacter)
{
    FIELD(MeetingConversations);
}

namespace Hearthforge {

static constexpr const char* HasMet = "Meet_Before_Seller";

static const ItemUse sellers(ItemType::Seller, [](ItemScript& item) { item.Get<SellerScript>()->Talk(); });

void SellerScript::Talk()
{
    StartRotation();
    // Without meeting lines the shop opens at once. With three, the fourth use opens it.
    if (Prefs::GetInt(HasMet) != 0 || MeetingConversationIndex >= MeetingConversations.size())
        return GameCanvas::Instance->Show_Panel_SellerShop();
    SpeechManager::instance->Show_Speach(MeetingConversations[MeetingConversationIndex], Name, &Object());
    if (MeetingConversationIndex + 1 < MeetingConversations.size()) {
        ++MeetingConversationIndex;
    } else {
        // Saved with the last line, so an introduction broken off earlier isn't taken for done.
        Prefs::SetInt(HasMet, 1);
        Prefs::Save();
    }
}

}
