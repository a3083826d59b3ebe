#include "hud/DrivingControlsView.h"

#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/Joystick.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DriverHands.h"
#include "state/AdvancedGameManager.h"

#include <algorithm>
#include <cmath>

KIND(DrivingControlsView, Component)
{
    FIELD(pedals);
    FIELD(arrows);
    FIELD(wheel);
    FIELD(stick);
    FIELD(keys);
    FIELD(boost);
    FIELD(exit);
}

static constexpr float ExitSpeed = 10; // km/h

void DrivingControlsView::OnFrame()
{
    const CarController* car = CarController::ActivePlayerCar.Get();
    const float speed = car ? std::abs(car->Speed()) : 0;
    if (exit)
        exit->SetInteractable(speed < ExitSpeed);

    const bool isTouchPlay = Hearthforge::AdvancedGameManager::IsTouchPlay();
    keys->SetActive(car && !isTouchPlay);
    const bool isDriving = car && isTouchPlay;
    const DrivingControls controls = DriverHands::settings.controls;
    pedals->SetActive(isDriving && controls != DrivingControls::Stick);
    boost->SetActive(isDriving && car->hasNitrous);
    // Also for whoever would rather tilt a device that doesn't tell how it lies.
    arrows->SetActive(isDriving && controls <= DrivingControls::Tilt);
    wheel->SetActive(isDriving && controls == DrivingControls::SteeringWheel);
    stick->Object().SetActive(isDriving && controls == DrivingControls::Stick);
    const Vec2 pushed = stick->Value(); // none while it is hidden
    DriverHands::Press(
        {.throttle = std::max(pushed.y, 0.0f), .brake = std::max(-pushed.y, 0.0f), .steering = pushed.x});
}
