// On a question or an answer within a panel: it doesn't come back with the panel, when what it was about is
// gone.
#pragma once

#include "engine/core/Component.h"

class ClosesWithPanel final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnDisabled() override;
};
