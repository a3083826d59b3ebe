#include "ui/QorUIHelper.h"

#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/CanvasGroup.h"

#include <algorithm>

namespace {

void SetTouchable(CanvasGroup& group, bool isTouchable)
{
    group.interactable = isTouchable;
    group.blocksTouches = isTouchable;
}

// To 0 or 1; it ends early with the panel.
Routine Fade(Ref<CanvasGroup> group, float goal, bool animated, float multiplier)
{
    const float direction = goal > 0 ? 1.0f : -1.0f;
    float alpha = 1 - goal;
    group->SetAlpha(alpha);
    while (animated && group && alpha != goal) {
        alpha = std::clamp(alpha + direction * Clock::UnscaledFrame() * multiplier, 0.0f, 1.0f);
        group->SetAlpha(alpha);
        co_await Wait::Frame();
    }
    if (group)
        group->SetAlpha(goal);
}

void Finish(const std::function<void()>& completion)
{
    if (completion)
        completion();
}

}

CanvasGroup* QorUIHelper::AddOrGetCanvasGroup(SceneObject* object)
{
    return object && !object->IsDestroyed() ? object->GetOrAdd<CanvasGroup>() : nullptr;
}

void QorUIHelper::HideImmediately(SceneObject* object)
{
    if (CanvasGroup* group = AddOrGetCanvasGroup(object)) {
        group->SetAlpha(0);
        SetTouchable(*group, false);
        object->SetActive(false);
    }
}

void QorUIHelper::ShowImmediately(SceneObject* object)
{
    if (CanvasGroup* group = AddOrGetCanvasGroup(object)) {
        group->SetAlpha(1);
        SetTouchable(*group, true);
        object->SetActive(true);
    }
}

Routine QorUIHelper::FadeOutAndHide(Ref<SceneObject> object, std::function<void()> completion, bool animated,
                                    float fadeMultiplier, float delay)
{
    co_await Wait::RealSeconds{delay};
    if (const Ref<CanvasGroup> group = AddOrGetCanvasGroup(object.Get())) {
        co_await Fade(group, 0, animated, fadeMultiplier);
        if (group)
            SetTouchable(*group, false);
    }
    if (object)
        object->SetActive(false);
    Finish(completion);
}

Routine QorUIHelper::FadeInAndShow(Ref<SceneObject> object, std::function<void()> completion, bool animated,
                                   float fadeMultiplier, float delay)
{
    co_await Wait::RealSeconds{delay};
    if (object)
        object->SetActive(true);
    if (const Ref<CanvasGroup> group = AddOrGetCanvasGroup(object.Get())) {
        co_await Fade(group, 1, animated, fadeMultiplier);
        if (group)
            SetTouchable(*group, true);
    }
    Finish(completion);
}
