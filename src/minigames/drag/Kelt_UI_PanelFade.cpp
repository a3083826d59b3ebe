#include "minigames/drag/Kelt_UI_PanelFade.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Rectangle.h"

KIND(Kelt_UI_PanelFade, Component)
{
    FIELD(fadeDuration);
    FIELD(anchoredPositionOffset);
    FIELD(scaleOffset);
}

void Kelt_UI_PanelFade::OnCreated()
{
    defaultAnchoredPosition = Get<Rectangle>()->Position();
    defaultLocalScale = Object().LocalScale();
}

void Kelt_UI_PanelFade::OnEnabled()
{
    elapsed = 0;
    Show(0);
}

void Kelt_UI_PanelFade::OnFrame()
{
    if (elapsed >= fadeDuration)
        return;
    elapsed += Clock::UnscaledFrame();
    Show(elapsed >= fadeDuration ? 1 : Space::SmoothStep(elapsed / fadeDuration));
}

void Kelt_UI_PanelFade::Show(float part)
{
    Get<Rectangle>()->SetPosition(defaultAnchoredPosition + anchoredPositionOffset * (1 - part));
    Object().SetLocalScale(glm::mix(scaleOffset, defaultLocalScale, part));
    Get<CanvasGroup>()->SetAlpha(part);
}
