// On what the player can take once in a game. What belongs to it has the same mark, and goes with it.
#pragma once

#include "engine/core/Component.h"

#include <string>

namespace Hearthforge {

class TakenForGood final : public Component {
    MEMBERS_BY_NAME

public:
    std::string mark; // a key of the save, there once it is taken

    void Keep();
    bool IsTaken() const;

protected:
    void OnStarted() override;
};

}
