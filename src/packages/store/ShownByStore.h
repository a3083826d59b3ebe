// On what only the test store shows, or only a game without any store.
#pragma once

#include "engine/core/Component.h"

class ShownByStore final : public Component {
    MEMBERS_BY_NAME

public:
    bool isConnected = true;

protected:
    void OnCreated() override;
};
