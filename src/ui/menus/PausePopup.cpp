#include "ui/menus/PausePopup.h"

#include "engine/core/Handlers.h"
#include "engine/ui/Button.h"
#include "ui/KeyPress.h"
#include "ui/panels/MultipleSelection_Panel.h"

KIND(PausePopup, Component)
{
    FIELD(ContinueBtn);
    HANDLER(ShowControlsPopup, self.Show(PausePopup::Page::Controls));
    HANDLER(ShowGraphicsPopup, self.Show(PausePopup::Page::Graphics));
    HANDLER(ShowGameplayPopup, self.Show(PausePopup::Page::Gameplay));
    HANDLER(ShowLanguagePopup, self.Show(PausePopup::Page::Language));
    OPERATION(ClosePopup);
}

void PausePopup::Show(Page page)
{
    Get<QorMenu::MultipleSelection_Panel>()->SelectPanel(int(page));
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
