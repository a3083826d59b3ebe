#include "minigames/drag/garage/Kelt_UI_CustomizationBackButton.h"

#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "minigames/drag/garage/Kelt_MainMenuManager.h"
#include "minigames/drag/garage/Kelt_UI_Informer.h"
#include "minigames/drag/garage/Kelt_UI_OrbitCameraSetAngle.h"

KIND(Kelt_UI_CustomizationBackButton, Component)
{
    FIELD(mainMenuPanel);
}

void Kelt_UI_CustomizationBackButton::OnCreated()
{
    Get<Button>()->onClick.Add(this, [this] { OnClick(); });
}

void Kelt_UI_CustomizationBackButton::OnClick() const
{
    const Kelt_MainMenuManager& garage = *Kelt_MainMenuManager::instance;
    if (!garage.itemsInCart.empty())
        return Kelt_UI_Informer::Tell("You've left items in your cart, please clear or purchase the items!");
    garage.OpenPanel(mainMenuPanel.Get());
    if (const Kelt_UI_OrbitCameraSetAngle* view = Get<Kelt_UI_OrbitCameraSetAngle>())
        view->OnClick();
}
