#include "ui/HideInSeconds.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"
#include "engine/ui/ElementClipPlayer.h"

KIND(HideInSeconds, Component)
{
    FIELD(secondsToHide);
    OPERATION(Hide);
}

void HideInSeconds::OnEnabled()
{
    if (const auto clips = Get<ElementClipPlayer>())
        clips->Play();
    CallLater("Hide", secondsToHide);
}

void HideInSeconds::OnDisabled()
{
    CancelCalls("Hide");
}

void HideInSeconds::Hide()
{
    if (const auto animator = Get<Animator>())
        animator->SetEnabled(false);
    Object().SetActive(false);
}
