#include "ui/FadeImageAutoHide.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"
#include "engine/ui/ElementClipPlayer.h"
#include "engine/ui/Graphic.h"

KIND(FadeImageAutoHide, Component)
{
    FIELD(hideAfterSeconds);
    OPERATION(Hide);
}

void FadeImageAutoHide::OnCreated()
{
    graphic = Get<Graphic>();
    animator = Get<Animator>();
    clips = Get<ElementClipPlayer>();
}

void FadeImageAutoHide::OnEnabled()
{
    CancelCalls("Hide");
    if (graphic)
        graphic->SetEnabled(true);
    if (animator) {
        animator->SetEnabled(true);
        animator->Rewind();
    }
    if (clips)
        clips->Play();
    CallLater("Hide", hideAfterSeconds);
}

void FadeImageAutoHide::OnDisabled()
{
    CancelCalls("Hide");
}

void FadeImageAutoHide::Hide()
{
    if (animator)
        animator->SetEnabled(false);
    if (clips)
        clips->Stop();
    if (graphic)
        graphic->SetEnabled(false);
}
