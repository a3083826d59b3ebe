#include "ui/HideInSeconds.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"

KIND(HideInSeconds, Component)
{
    FIELD(secondsToHide);
    OPERATION(Hide);
}

void HideInSeconds::OnEnabled()
{
    CallLater("Hide", secondsToHide);
}

void HideInSeconds::OnDisabled()
{
    CancelCalls("Hide");
}

void HideInSeconds::Hide()
{
    if (auto* animator = Get<Animator>())
        animator->SetEnabled(false);
    Object().SetActive(false);
}
