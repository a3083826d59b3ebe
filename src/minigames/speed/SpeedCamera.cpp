#include "minigames/speed/SpeedCamera.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Label.h"
#include "hud/HudPart.h"
#include "minigames/CarChoice.h"
#include "minigames/DragRacePopup.h"
#include "minigames/speed/TopSpeeds.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DriverHands.h"
#include "packages/vehicle/PlayerCar.h"
#include "startup/QorPlayerPref.h"

#include <fmt/format.h>

#include <cmath>

KIND(SpeedCamera, Component)
{
    FIELD(SpeedCameraUi);
    FIELD(SpeedTxt);
    FIELD(gate);
}

void SpeedCamera::OnCreated()
{
    CurrentCarId = DragRacePopup::TelemetryCarId(QorPlayerPref::DrivenCar.Get());
    PlayerCar::OnRegistered.Add(this, [](const Ref<CarController>&) { MiniGame::HasBegun(); });
}

void SpeedCamera::OnDestroyed()
{
    PlayerCar::OnRegistered.RemoveAllOf(this);
}

void SpeedCamera::OnTriggerEntered(Collider& visitor)
{
    constexpr float PhotoSeconds = 3;
    const CarController* car = CarController::ActivePlayerCar.Get();
    if (!car || &visitor.Object() != &car->Object())
        return;
    const float speed = std::abs(car->Speed());
    HudPart::Write(SpeedTxt,
                   fmt::format("{:.1f} {}", DriverHands::InHisUnit(speed), DriverHands::UnitName()));
    HudPart::Write(gate, fmt::format("{:.0f}", DriverHands::InHisUnit(speed)));
    HudPart::Show(SpeedCameraUi, true);
    if (AudioSource* shutter = Get<AudioSource>())
        shutter->Play();
    CancelCalls(&SpeedCamera::HideThisPopup);
    CallLater(&SpeedCamera::HideThisPopup, PhotoSeconds);
    if (CurrentCarId >= 0)
        TopSpeeds::Record(CurrentCarId, int32_t(speed));
}

void SpeedCamera::HideThisPopup()
{
    HudPart::Show(SpeedCameraUi, false);
}
