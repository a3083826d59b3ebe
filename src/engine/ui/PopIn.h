// A popup grows to its size when it is shown.
#pragma once

#include "engine/core/Component.h"

class PopIn final : public Component {
    MEMBERS_BY_NAME

public:
    float from = 0.92f;
    float seconds = 0.2f;

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    float time = 0;
};
