/*
 * Adds up the groups from an element to the root of its tree: opacities multiply, and one false
 * flag is enough to switch touch off. Opacity is part of the gathered corners, so each change of
 * it is noted with the canvas.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/core/Members.h"
#include "engine/ui/Canvas.h"

KIND(CanvasGroup, Component)
{
    FIELD(interactable);
    FIELD(blocksTouches);
    FIELD(ignoresGroupsAbove);
    FIELD(alpha);
}

void CanvasGroup::SetAlpha(float newAlpha)
{
    newAlpha = std::clamp(newAlpha, 0.0f, 1.0f);
    if (newAlpha == alpha)
        return;
    alpha = newAlpha;
    Canvas::NoteChange(Object());
}

void CanvasGroup::Show(bool isShown)
{
    SetAlpha(isShown ? 1.0f : 0.0f);
    interactable = blocksTouches = isShown;
}

CanvasGroup::Sum CanvasGroup::Of(const SceneObject& element)
{
    Sum sum;
    for (const SceneObject* object = &element; object; object = object->Parent()) {
        const CanvasGroup* group = object->Get<CanvasGroup>();
        if (!group || !group->IsEnabled())
            continue;
        sum.alpha *= group->alpha;
        sum.interactable &= group->interactable;
        sum.blocksTouches &= group->blocksTouches;
        // A group that ignores those above still counts itself: 0.5 here under 0.5 above gives
        // 0.5, not 0.25.
        if (group->ignoresGroupsAbove)
            break;
    }
    return sum;
}

void CanvasGroup::OnEnabled()
{
    Canvas::NoteChange(Object());
}

void CanvasGroup::OnDisabled()
{
    Canvas::NoteChange(Object());
}
