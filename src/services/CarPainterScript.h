// The painter, when one talks to him.
#pragma once

#include "world/TalkingCharacter.h"

namespace Hearthforge {

class CarPainterScript final : public TalkingCharacter {
    MEMBERS_BY_NAME

public:
    void Talk();
};

}
