// The attendant of the automatic wash, when one talks to her.
#pragma once

#include "world/TalkingCharacter.h"

namespace Hearthforge {

class AutomaticCarWashScript final : public TalkingCharacter {
    MEMBERS_BY_NAME

public:
    void Talk();
};

}
