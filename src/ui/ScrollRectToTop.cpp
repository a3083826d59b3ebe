#include "ui/ScrollRectToTop.h"

#include "engine/core/Members.h"
#include "engine/ui/LayoutPass.h"
#include "engine/ui/ScrollView.h"

KIND(ScrollRectToTop, Component)
{
    FIELD(scrollRect);
}

void ScrollRectToTop::OnEnabled()
{
    if (!scrollRect)
        scrollRect = Get<ScrollView>();
    if (!scrollRect)
        return;
    LayoutPass::Run();
    scrollRect->SetNormalizedPosition({scrollRect->NormalizedPosition().x, 1});
    LayoutPass::Run();
}
