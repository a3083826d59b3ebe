#include "packages/vehicle/DrivingControlsView.h"

#include "engine/core/Members.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DriverHands.h"
#include "state/AdvancedGameManager.h"

KIND(DrivingControlsView, Component)
{
    FIELD(pedals);
    FIELD(arrows);
    FIELD(wheel);
}

void DrivingControlsView::OnFrame()
{
    const bool isDriving = CarController::ActivePlayerCar && Hearthforge::AdvancedGameManager::IsTouchPlay();
    const DrivingControls controls = DriverHands::settings.controls;
    pedals->SetActive(isDriving);
    arrows->SetActive(isDriving && controls == DrivingControls::Buttons);
    wheel->SetActive(isDriving && controls == DrivingControls::SteeringWheel);
}
