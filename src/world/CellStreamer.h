// Brings in the part of the town that the player can see.
#pragma once

#include "engine/core/Component.h"

class CellStreamer final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<CellStreamer> Active;

    bool IsTeleporting() const { return false; } // the town around him isn't there yet

protected:
    void OnCreated() override { Active = this; }
};
