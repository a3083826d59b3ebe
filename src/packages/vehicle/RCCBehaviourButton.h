// Chooses how much the cars help their driver, from one style to the next.
#pragma once

#include "engine/core/Component.h"

class Label;

namespace RCCExtensions {

class RCCBehaviourButton final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> behaviourText;
    int32_t currentBehaviour = 0;

    void NextBehaviour();
    void SetBehaviourText() const;

protected:
    void OnEnabled() override;
};

}
