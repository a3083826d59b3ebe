// The panel in which the player chooses a tool.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class MechanicSelectionManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<MechanicSelectionManager> Instance;

    void Toogle_Panel_MechanicSelection(bool Forceclose = false);

protected:
    void OnCreated() override { Instance = this; }
};

}
