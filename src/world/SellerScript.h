// Whoever sells furniture, and introduces himself first.
#pragma once

#include "world/TalkingCharacter.h"

#include <vector>

namespace Hearthforge {

class SellerScript final : public TalkingCharacter {
    MEMBERS_BY_NAME

public:
    std::vector<std::string> MeetingConversations; // at the first meeting, one after the other

    void Talk();

private:
    size_t MeetingConversationIndex = 0; // of the next line
};

}
