// The arm in front of the first-person camera, which carries bags and is lent to scenes of the hand.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class FPSArms final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<FPSArms> Instance;

    static bool IsHandsFull() { return Instance && (Instance->busy || Instance->borrowed); }

    bool busy = false;     // it picks something up or throws it
    bool borrowed = false; // a scene moves it

protected:
    void OnCreated() override;
};

}
