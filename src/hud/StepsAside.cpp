#include "hud/StepsAside.h"

#include "engine/core/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "hud/GameCanvas.h"
#include "packages/vehicle/CarController.h"

#include <algorithm>

KIND(StepsAside, Component) {}

void StepsAside::OnEnabled()
{
    drivenBefore = CarController::ActivePlayerCar;
}

void StepsAside::OnLateFrame()
{
    const Hearthforge::GameCanvas* hud = Hearthforge::GameCanvas::Instance.Get();
    if (!hud)
        return;
    if (CarController::ActivePlayerCar && CarController::ActivePlayerCar != drivenBefore) // he drives off
        return Object().SetActive(false);
    const auto carPanels = {hud->PanelPutOnSale, hud->Panel_CarOptions, hud->Panel_CarSeller};
    const bool isAside = PanelHandle(PanelId::Panel_BuildingUpgraded).activeInHierarchy() ||
                         std::ranges::any_of(carPanels, [](const Ref<SceneObject>& panel) {
                             return panel && panel->IsActive();
                         });
    Get<CanvasGroup>()->Show(!isAside);
}
