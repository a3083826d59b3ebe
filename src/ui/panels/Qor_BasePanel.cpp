#include "ui/panels/Qor_BasePanel.h"

#include "engine/core/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/QorUIHelper.h"

KIND(QorMenu::Qor_BasePanel, Component) {}

namespace QorMenu {

static constexpr float FadeMultiplier = 5;

void Qor_BasePanel::Hide(bool animated, std::function<void()> completion)
{
    if (Object().IsActive())
        StartRoutine(
            QorUIHelper::FadeOutAndHide(&Object(), std::move(completion), animated, FadeMultiplier, 0));
    else if (completion)
        completion();
}

void Qor_BasePanel::Show(bool animated, std::function<void()> completion)
{
    Object().SetActive(true);
    QorUIHelper::AddOrGetCanvasGroup(&Object())->SetAlpha(0);
    StartRoutine(QorUIHelper::FadeInAndShow(&Object(), std::move(completion), animated, FadeMultiplier, 0));
}

}
