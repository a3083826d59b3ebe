// An advertising board in the town, which those who have paid don't see.
#pragma once

#include "engine/core/Component.h"

class QorAdBoard final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnStarted() override;
};
