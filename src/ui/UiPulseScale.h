// An element grows and shrinks without end.
#pragma once

#include "engine/core/Component.h"

class UiPulseScale final : public Component {
    MEMBERS_BY_NAME

public:
    float minScale = 1;
    float maxScale = 1.3f;
    float period = 1.2f;

protected:
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    float time = 0;
};
