// Switches a camera between places that its states hold.
#pragma once

#include "engine/core/Component.h"

#include <string>

class Animator;

class AnimationStateController final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<AnimationStateController> instance;

    Ref<Animator> targetAnimator;

    void SetAnimationState(std::string stateName); // at once

protected:
    void OnEnabled() override;
};
