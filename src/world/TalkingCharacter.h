// Somebody at his place of work who turns to whoever talks to him.
#pragma once

#include "engine/core/Component.h"

#include <string>

namespace Hearthforge {

class TalkingCharacter : public Component {
    MEMBERS_BY_NAME

public:
    std::string Name;
};

}
