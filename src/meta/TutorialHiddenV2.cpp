#include "meta/TutorialHiddenV2.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "meta/HiddenUntilFirstSale.h"
#include "meta/TutorialV2.h"
#include "state/EconomyService.h"

KIND(TutorialHiddenV2, Component) {}

void TutorialHiddenV2::HideJumpButton()
{
    if (SceneObject* button = TutorialV2::Active() ? Find::Object("Button_Jump", true).Get() : nullptr)
        button->GetOrAdd<TutorialHiddenV2>();
}

void TutorialHiddenV2::HideBackpack()
{
    SceneObject* button = EconomyService::IsV2() ? Find::Object("Button_Mechanics", true).Get() : nullptr;
    if (!button)
        return;
    if (HiddenUntilFirstSale* other = button->Get<HiddenUntilFirstSale>())
        other->Destroy();
    TutorialHiddenV2& hidden = *button->GetOrAdd<TutorialHiddenV2>();
    hidden.isForever = true;
    hidden.Set(true);
}

void TutorialHiddenV2::Set(bool hidden)
{
    Object().GetOrAdd<CanvasGroup>()->Show(!hidden);
}

void TutorialHiddenV2::OnFrame()
{
    constexpr double Pause = 0.5; // s
    if (Clock::UnscaledTime() < nextCheck)
        return;
    nextCheck = Clock::UnscaledTime() + Pause;
    const bool isOver = !isForever && !TutorialV2::Active();
    Set(!isOver);
    if (isOver)
        Destroy();
}
