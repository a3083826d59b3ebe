#include "services/AnimationStateController.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"

KIND(AnimationStateController, Component)
{
    FIELD(targetAnimator);
    OPERATION(SetAnimationState);
}

Ref<AnimationStateController> AnimationStateController::instance;

void AnimationStateController::OnEnabled()
{
    instance = this;
    targetAnimator = Get<Animator>();
}

void AnimationStateController::SetAnimationState(std::string stateName)
{
    if (targetAnimator)
        targetAnimator->CrossFade(stateName, 0);
}
