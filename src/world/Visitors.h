// People who spend the day about a market or a square: they look round and talk with each other. In the
// evening they go home with the rest of the town.
#pragma once

#include "engine/core/Component.h"

class Visitors final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnEnabled() override;

private:
    void LookAtClock();
    void DoSomething();
};
