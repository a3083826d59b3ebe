#include "world/SellerScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::SellerScript, Hearthforge::TalkingCharacter)
{
    FIELD(MeetingConversations);
}
