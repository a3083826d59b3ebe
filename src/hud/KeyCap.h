// The cap of a key beside what that key does. Who plays by touch has no keys and sees none.
#pragma once

#include "engine/core/Component.h"

class KeyCap final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnEnabled() override;
};
