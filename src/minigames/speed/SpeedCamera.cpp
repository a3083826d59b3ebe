#include "minigames/speed/SpeedCamera.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/HudPart.h"
#include "minigames/DragRacePopup.h"
#include "minigames/MiniGame.h"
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
    FIELD(lens);
    FIELD(photo);
    FIELD(cheers);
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
    CallLater(&SpeedCamera::TakePhoto, 0); // once the gate shows the speed
    if (AudioSource* shutter = Get<AudioSource>())
        shutter->Play();
    CancelCalls(&SpeedCamera::HideThisPopup);
    CallLater(&SpeedCamera::HideThisPopup, PhotoSeconds);
    if (CurrentCarId >= 0 && TopSpeeds::Record(CurrentCarId, int32_t(speed)))
        cheers->Play();
}

void SpeedCamera::TakePhoto()
{
    constexpr int Width = 620, Height = 316;
    lens->target = std::make_shared<RenderTarget>(TargetOptions{.width = Width, .height = Height});
    lens->Draw();
    photo->SetSprite(std::make_shared<Sprite>(Sprite{
        .name = "Photo",
        .texture = Texture::Make("Photo", lens->target->Read(),
                                 {.content = TextureContent::Data, .repeats = false, .hasMipMaps = false}),
        .uvMin = {0, 1},
        .uvMax = {1, 0},
        .size = {Width, Height}}));
    lens->target = nullptr;
    HudPart::Show(SpeedCameraUi, true);
}

void SpeedCamera::HideThisPopup()
{
    HudPart::Show(SpeedCameraUi, false);
}
