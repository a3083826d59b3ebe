#include "services/PaintShopController.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "services/CarPaintTrigger.h"
#include "services/CarPainterSprayer.h"
#include "services/Gleam.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarWear.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSound.h"

KIND(Hearthforge::PaintShopController, Hearthforge::ServiceWorker)
{
    FIELD(repairTarget);
    FIELD(repairSeconds);
    FIELD(QuestionMark);
    FIELD(compressorStops);
    FIELD(repairTriggerParam);
    FIELD(repairingBoolParam);
    FIELD(useRepairTrigger);
    FIELD(useRepairBool);
}

namespace Hearthforge {

static constexpr TimedJob::Terms painting{
    .title = "Car Painting..",
    .held = "carUnderPaint",
    .isUnderIt = &CarInfoRandomizer::isUnderPaint,
    .ShowButtons = &GameCanvas::Show_CarPaintInstantBtns,
    .HideButtons = &GameCanvas::Hide_CarPaintInstantBtns,
};

PaintShopController::PaintShopController() : ServiceWorker(painting) {}

void PaintShopController::StartPaintAt()
{
    SceneObject* car = CarAt<CarPaintTrigger>();
    if (!car || !repairTarget)
        return;
    repairSeconds = ServicePrices::PaintSeconds(car);
    Begin(*car);
    Work();
    HudPart::Show(QuestionMark, false);
    StartPaintVisuals(*car);
}

void PaintShopController::StartPaintVisuals(SceneObject& car)
{
    if (CarWear* wear = car.Get<CarWear>())
        wear->CoverCoat(std::exchange(coatBefore, std::nullopt));
    HudPart::Show(CarPaintTrigger::instance->SmokeSteam, true);
    if (CarPainterSprayer* sprayer = Get<CarPainterSprayer>())
        return sprayer->Begin(&car, repairSeconds);
    Animator* body = Get<Animator>();
    if (body && useRepairTrigger)
        body->SetTrigger(repairTriggerParam);
    if (body && useRepairBool)
        body->SetBool(repairingBoolParam, true);
}

void PaintShopController::StopPaintVisuals()
{
    HudPart::Show(CarPaintTrigger::instance->SmokeSteam, false);
    GameAudio::PlayAt(compressorStops, Object().Position());
    if (CarPainterSprayer* sprayer = Get<CarPainterSprayer>())
        sprayer->End();
    if (Animator* body = useRepairBool ? Get<Animator>().Get() : nullptr)
        body->SetBool(repairingBoolParam, false);
}

void PaintShopController::OnWorked(float part)
{
    CarWear::ShowProgress(HeldCar(), CarWear::Job::Paint, part);
}

void PaintShopController::OnDone(bool isEarly)
{
    StopPaintVisuals();
    HudPart::Show(QuestionMark, true);
    if (!isEarly)
        GameCanvas::Instance->Show_Warning_Not("Car Paint Finished! You can pickup your car!", true);
}

void PaintShopController::OnFreed(SceneObject* car)
{
    if (!car)
        return;
    car->Get<CarInfoRandomizer>()->v2PaintSecondsPaid = 0;
    car->Get<CarWear>()->ForgetTraces();
    Gleam::On(*car);
}

}
