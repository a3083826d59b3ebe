// The detailer, when one talks to her.
#pragma once

#include "world/TalkingCharacter.h"

namespace Hearthforge {

class CarDetailerScript final : public TalkingCharacter {
    MEMBERS_BY_NAME

public:
    void Talk();
};

}
