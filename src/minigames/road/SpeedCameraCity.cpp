#include "minigames/road/SpeedCameraCity.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "hud/HudPart.h"
#include "minigames/road/Warnings.h"
#include "packages/vehicle/CarController.h"
#include "state/AdvancedGameManager.h"
#include "state/Progress.h"
#include "ui/Utils.h"

#include <fmt/format.h>

KIND(SpeedCameraCity, Component)
{
    FIELD(SpeedToBeat);
    FIELD(SpeedTxt);
}

std::string SpeedCameraCity::PaidKey() const
{
    return "SpeedGate_" + Object().Name();
}

void SpeedCameraCity::OnStarted()
{
    for (const Ref<Label>& side : SpeedTxt)
        side->SetText(fmt::format("{} KMH", SpeedToBeat));
}

void SpeedCameraCity::OnTriggerEntered(Collider& visitor)
{
    constexpr int32_t CoinsForEachKmh = 10;
    const CarController* car = CarController::ActivePlayerCar.Get();
    if (!car || !Warnings::instance || &visitor.Object() != &car->Object() ||
        Prefs::GetInt(PaidKey(), -1) == Progress::Day.Get())
        return;
    Warnings& hub = *Warnings::instance;
    if (car->Speed() < float(SpeedToBeat))
        return hub.Remind(hub.SpeedGateFailedPopup);
    const int32_t bonus = SpeedToBeat * CoinsForEachKmh;
    Prefs::SetInt(PaidKey(), Progress::Day.Get());
    Hearthforge::AdvancedGameManager::Get(CollactableType::Money, bonus, {"minigame", "speed_gate"});
    Prefs::Save();
    HudPart::Write(hub.GateSpeedTxt, fmt::format("{:.0f} KMH", car->Speed()));
    HudPart::Write(hub.GateGoldBonusTxt, "+" + Utils::FormatPrice(bonus, false));
    hub.Show(hub.SpeedGatePassedPopup);
}
