// The scrapyard's owner, when one talks to him.
#pragma once

#include "world/TalkingCharacter.h"

namespace Hearthforge {

class JunkyardOwner final : public TalkingCharacter {
    MEMBERS_BY_NAME

public:
    void Talk();
};

}
