// Makes a slot below its object for every panel that the scene has none for, in the order of their numbers: a
// later one covers the earlier.
#pragma once

#include "engine/core/Component.h"

class PanelSlots final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnCreated() override;
};
