// A mechanic, when one talks to him.
#pragma once

#include "world/TalkingCharacter.h"

namespace Hearthforge {

class CarMechanicScript final : public TalkingCharacter {
    MEMBERS_BY_NAME

public:
    void Talk();
};

}
