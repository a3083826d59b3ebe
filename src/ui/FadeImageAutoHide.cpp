#include "ui/FadeImageAutoHide.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"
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
    if (graphic)
        graphic->SetEnabled(false);
}
