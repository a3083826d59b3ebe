#include "meta/TutorialMarkV2.h"

#include "engine/core/Members.h"
#include "meta/HintOutline.h"

KIND(TutorialMarkV2, Component) {}

Ref<TutorialMarkV2> TutorialMarkV2::current;

SceneObject* TutorialMarkV2::Current()
{
    return current ? &current->Object() : nullptr;
}

void TutorialMarkV2::Mark(SceneObject* target)
{
    if (target == Current())
        return;
    if (current)
        current->Destroy();
    current = target ? target->Add<TutorialMarkV2>() : nullptr;
}

void TutorialMarkV2::OnFrame()
{
    if (!aimed)
        HintOutline::Pulse(Object());
}

void TutorialMarkV2::SetAimed(bool value)
{
    aimed = value;
    if (aimed)
        HintOutline::ShowAim(Object(), true);
}

void TutorialMarkV2::OnDestroyed()
{
    HintOutline::ShowAim(Object(), false);
}
