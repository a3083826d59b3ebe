#include "engine/ui/PopIn.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Motion.h"

KIND(PopIn, Component)
{
    FIELD(from);
    FIELD(seconds);
}

void PopIn::OnEnabled()
{
    time = 0;
    Object().SetLocalScale(Vec3(from));
    if (CanvasGroup* group = Get<CanvasGroup>())
        group->SetAlpha(0);
}

void PopIn::OnFrame()
{
    if (time >= seconds)
        return;
    time += Clock::UnscaledFrame();
    const float part = time / seconds;
    Object().SetLocalScale(Vec3(glm::mix(from, 1.0f, Motion::BackOut(part))));
    if (CanvasGroup* group = Get<CanvasGroup>())
        group->SetAlpha(Motion::EaseOut(part));
}
