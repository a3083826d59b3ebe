#include "ui/menus/PausePopup.h"

#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "ui/KeyPress.h"
#include "ui/panels/MultipleSelection_Panel.h"

KIND(PausePopup, Component)
{
    FIELD(ContinueBtn);
    OPERATION(ShowControlsPopup);
    OPERATION(ShowGraphicsPopup);
    OPERATION(ShowGameplayPopup);
    OPERATION(ShowLanguagePopup);
    OPERATION(ClosePopup);
}

void PausePopup::ShowTab(int index)
{
    Get<QorMenu::MultipleSelection_Panel>()->SelectPanel(index);
}

void PausePopup::ShowControlsPopup()
{
    ShowTab(0);
}

void PausePopup::ShowGraphicsPopup()
{
    ShowTab(1);
}

void PausePopup::ShowGameplayPopup()
{
    ShowTab(2);
}

void PausePopup::ShowLanguagePopup()
{
    ShowTab(3);
}

void PausePopup::ClosePopup()
{
    if (ContinueBtn && ContinueBtn->Object().IsActive())
        ContinueBtn->Press();
}

// Whoever is quicker than the button gets back when it comes.
void PausePopup::OnFrame()
{
    isLeaving = isLeaving || KeyPress::TakeFor(Object(), Key::Escape);
    if (isLeaving)
        ClosePopup();
}
