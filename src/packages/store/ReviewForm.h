// Asks the player for his stars. Whoever has given some isn't asked again.
#pragma once

#include "engine/core/Component.h"

class ReviewForm final : public Component {
    MEMBERS_BY_NAME

public:
    static bool IsAnswered();
    void Give(); // any number
};
