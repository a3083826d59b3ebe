// The player's furniture: what he has bought, and where it stands.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class InventoryManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<InventoryManager> Instance;

    void LoadBuiltObjects() {} // nothing can be bought yet

protected:
    void OnCreated() override { Instance = this; }
};

}
