#include "services/PaintShopController.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "services/CarPaintTrigger.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarWear.h"

KIND(Hearthforge::PaintShopController, Hearthforge::ServiceWorker)
{
    FIELD(initialPos);
    FIELD(repairTarget);
    FIELD(repairSeconds);
    FIELD(QuestionMark);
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
    if (!car)
        return;
    repairSeconds = ServicePrices::PaintSeconds(car);
    Begin(*car);
    Work();
}

void PaintShopController::OnWorked(float part)
{
    CarWear::ShowProgress(HeldCar(), CarWear::Job::Paint, part);
}

void PaintShopController::OnDone(bool isEarly)
{
    if (!isEarly)
        GameCanvas::Instance->Show_Warning_Not("Car Paint Finished! You can pickup your car!", true);
}

void PaintShopController::OnFreed(SceneObject* car)
{
    if (CarInfoRandomizer* info = ServicePrices::Info(car))
        info->v2PaintSecondsPaid = 0;
}

}
