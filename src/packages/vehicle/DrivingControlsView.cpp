#include "packages/vehicle/DrivingControlsView.h"

#include "engine/core/Members.h"
#include "engine/ui/Joystick.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DriverHands.h"
#include "state/AdvancedGameManager.h"

#include <algorithm>

KIND(DrivingControlsView, Component)
{
    FIELD(pedals);
    FIELD(arrows);
    FIELD(wheel);
    FIELD(stick);
}

void DrivingControlsView::OnFrame()
{
    const bool isDriving = CarController::ActivePlayerCar && Hearthforge::AdvancedGameManager::IsTouchPlay();
    const DrivingControls controls = DriverHands::settings.controls;
    pedals->SetActive(isDriving && controls != DrivingControls::Stick);
    arrows->SetActive(isDriving && controls == DrivingControls::Buttons);
    wheel->SetActive(isDriving && controls == DrivingControls::SteeringWheel);
    stick->Object().SetActive(isDriving && controls == DrivingControls::Stick);
    const Vec2 pushed = stick->Value(); // none while it is hidden
    DriverHands::Press(
        {.throttle = std::max(pushed.y, 0.0f), .brake = std::max(-pushed.y, 0.0f), .steering = pushed.x});
}
