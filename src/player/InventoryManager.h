// The player's furniture: what he has bought, and where it stands.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class InventoryManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<InventoryManager> Instance;

    // Nothing can be bought yet.
    void LoadBuiltObjects() {}
    void LoadAllObjects() {}
    void LoadMyInventory() {}
    void CancelLocating() {}

protected:
    void OnCreated() override { Instance = this; }
};

}
