#include "services/GarageSpot.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "packages/vehicle/CarController.h"
#include "startup/Analytics/Telemetry.h"
#include "state/Progress.h"
#include "state/ServicePrices.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarSafety.h"
#include "ui/panels/PopupQueue.h"

#include <fmt/format.h>

#include <algorithm>

KIND(Hearthforge::GarageSpot, Hearthforge::ServiceBay)
{
    FIELD(UnlockLevel);
    FIELD(LockedCanvas);
    FIELD(GarageDoor);
    FIELD(levelToUnlockTxt);
    FIELD(CarGarageSpot);
    FIELD(CarExitSpot);
    FIELD(GarageOccupiedSpot);
}

namespace Hearthforge {

static constexpr TimedJob::Terms tuning{
    .title = "Car Tuning..",
    .held = "carUnderTuning",
    .isUnderIt = &CarInfoRandomizer::isUnderTuning,
    .ShowButtons = &GameCanvas::Show_CarTuningInstantBtns,
    .HideButtons = &GameCanvas::Hide_CarTuningInstantBtns,
};

Ref<GarageSpot> GarageSpot::instance;
GarageSpot::Visit GarageSpot::visit;

GarageSpot::GarageSpot() : TimedJob(tuning) {}

// --- who may drive in --------------------------------------------------------------------------------------

void GarageSpot::CheckStatus()
{
    isLocked = !Progress::CanTune.Exists() && Progress::Level() < UnlockLevel;
    if (!isLocked && !Progress::CanTune.Exists()) {
        Progress::CanTune.Set(1);
        Prefs::Save();
        Telemetry::FeatureUnlocked("tuning_garage", "level", 0);
        PopupQueue::Show(GameCanvas::Instance->TuningGarageUnlockedPopup);
    }
    HudPart::Write(levelToUnlockTxt,
                   Texts::Fill(Texts::GetOrTerm("Unlocks At Level {0}"), fmt::to_string(UnlockLevel)));
    HudPart::Show(LockedCanvas, isLocked);
    HudPart::Show(GarageDoor, isLocked);
}

void GarageSpot::OnCarCame(CarInfoRandomizer& car)
{
    if (isLocked || !car.isInCar)
        currentCar = {};
    if (!car.isInCar)
        return;
    GameCanvas& hud = *GameCanvas::Instance;
    if (isLocked) {
        static const char* const locked =
            "Tuning Garage unlocks at level {0}! Please Come Back when you reach this level!";
        return hud.Show_Warning_Not(Texts::Fill(Texts::GetOrTerm(locked), fmt::to_string(UnlockLevel)), true);
    }
    TelemetryFlushTuningVisit();
    TakeIn();
    hud.Show_Panel_GarageTuning();
}

// --- the way out -------------------------------------------------------------------------------------------

const std::array<GarageSpot::ExitSlot, 8> GarageSpot::ExitSlots{{
    {-1.6f, 0, 0},
    {2, 0, 0},
    {5.6f, 0, 0},
    {-21, -0.2f, -88.5f},
    {-21, -3.2f, -88.5f},
    {-21, -6.2f, -88.5f},
    {9.2f, 0, 0},
    {12.8f, 0, 0},
}};

Vec3 GarageSpot::ExitSlotPosition(const ExitSlot& slot) const
{
    return CarExitSpot->Position() + CarExitSpot->Right() * slot.right +
           CarExitSpot->Forward() * slot.forward;
}

Quat GarageSpot::ExitSlotRotation(const ExitSlot& slot) const
{
    return CarExitSpot->Rotation() * Space::Yaw(slot.yaw);
}

bool GarageSpot::IsExitSlotTaken(const Vec3& position, const Quat& rotation, const SceneObject& car)
{
    std::array<Collider*, 64> found;
    const size_t count =
        Physics::OverlapBox(position, {1.2f, 1.5f, 2.5f}, rotation, found, {.layers = Layers::All});
    return std::any_of(found.begin(), found.begin() + count, [&car](const Collider* each) {
        const auto other = each->Object().GetAbove<CarController>(true);
        return other && &other->Object() != &car;
    });
}

GarageSpot::ExitSlot GarageSpot::FreeExitSlot(const SceneObject& car) const
{
    constexpr float NextRow = 6.5f; // metres ahead, on the same yard
    for (const float ahead : {0.0f, NextRow})
        for (ExitSlot slot : ExitSlots) {
            slot.forward += ahead;
            if (!IsExitSlotTaken(ExitSlotPosition(slot), ExitSlotRotation(slot), car))
                return slot;
        }
    return ExitSlots.front();
}

void GarageSpot::PlaceCarAtExit(SceneObject& car)
{
    if (!CarExitSpot)
        return;
    const ExitSlot slot = FreeExitSlot(car);
    car.SetPositionAndRotation(ExitSlotPosition(slot) + Space::Up * CarSafety::RestHeight(car),
                               ExitSlotRotation(slot));
}

// --- the wait ----------------------------------------------------------------------------------------------

int32_t GarageSpot::SecondsToFit() const
{
    static constexpr int32_t SecondsForEachPart = 30;
    const CarInfoRandomizer* car = ServicePrices::Info(currentCar.Get());
    return car ? car->TuningsCount * SecondsForEachPart : 0;
}

void GarageSpot::CalculateRepairTime()
{
    if (currentCar)
        tuningSeconds = float(SecondsToFit());
}

void GarageSpot::StartTuning()
{
    TelemetryFlushTuningVisit();
    CalculateRepairTime();
    Begin(*currentCar);
    Work();
}

void GarageSpot::OnFrame()
{
    Advance();
    if (IsFree())
        TelemetryFlushTuningVisit();
}

void GarageSpot::OnDone(bool /*isEarly*/)
{
    TelemetryFlushTuningVisit();
    GameCanvas& hud = *GameCanvas::Instance;
    hud.MoveGarageCarOutside();
    hud.Show_Warning_Not("Car Tuning Finished! You can pickup your car!", true);
}

// --- reports -----------------------------------------------------------------------------------------------

int32_t GarageSpot::TelemetryCarId(const SceneObject* car)
{
    const CarCustomization* custom = car ? car->Get<CarCustomization>() : nullptr;
    return custom ? custom->CarId : -1;
}

void GarageSpot::TelemetryTuningPart(int32_t coins, bool viaAd)
{
    if (!viaAd && coins < 1)
        return;
    visit.advertParts += viaAd;
    visit.coinParts += !viaAd;
    visit.coins += viaAd ? 0 : coins;
    if (const SceneObject* car = CarAt<GarageSpot>()) {
        visit.carKey = GameCanvas::TelemetryCarKey(car);
        visit.tier = GameCanvas::TelemetryCarTier(car);
    }
}

void GarageSpot::TelemetryFlushTuningVisit()
{
    const auto [coins, coinParts, advertParts, carKey, tier] = std::exchange(visit, {});
    if (coinParts + advertParts > 0)
        Telemetry::ServiceUsed("tuning", advertParts > coinParts ? "rewarded_ad" : "coins", coins, "coins",
                               carKey, tier, coinParts + advertParts);
}

}
