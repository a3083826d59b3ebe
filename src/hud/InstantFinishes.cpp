// Jobs under way that the player pays to have finished at once.
#include "engine/core/Handlers.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "services/AutomaticCarWashController.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/CarPaintTrigger.h"
#include "services/GarageSpot.h"
#include "services/LiftStationSpot.h"
#include "services/MechanicController.h"
#include "services/PaintShopController.h"
#include "state/AudioManager.h"
#include "state/GlobalFunctions.h"
#include "state/ServicePrices.h"
#include "state/Till.h"
#include "state/cars/CarInfoRandomizer.h"
#include "ui/Utils.h"

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(CarRepairInstantButtons);
    FIELD(CarPaintInstantButtons);
    FIELD(AutomaticWashInstantButtons);
    FIELD(CarTuningInstantButtons);
    FIELD(CarRepairInstantCostTxt);
    FIELD(CarPaintInstantCostTxt);
    FIELD(AutomaticWashInstantCostTxt);
    FIELD(CarTuningInstantCostTxt);

    OPERATION(BuyInstantRepair);
    OPERATION(UnlockInstantRepairRewarded);
    OPERATION(BuyInstantPaint);
    OPERATION(UnlockInstantPaintRewarded);
    OPERATION(BuyInstantAutomaticWash);
    OPERATION(UnlockInstantAutomaticWashRewarded);
    OPERATION(BuyInstantTuning);
    OPERATION(UnlockInstantTuningRewarded);
}

namespace Hearthforge {

namespace {

// A job as it stands now, with what ends it.
struct Job {
    SceneObject* car = nullptr;
    float remaining = 0, total = 0; // seconds; a total of 0: it costs the same from start to end
    Ref<Component> worker;
    void (*end)(Component& worker) = nullptr;

    explicit operator bool() const { return car && end; }
};

struct InstantFinish {
    const char* item;      // of the payment
    const char* service;   // in reports
    const char* placement; // of its advert
    const char* done;      // said afterwards
    int32_t (*Gems)();     // as shown
    Ref<SceneObject> GameCanvas::*row;
    Ref<Label> GameCanvas::*price;
    Job (*Running)();
};

template <class Worker>
Job JobOf(SceneObject* car, const Ref<SceneObject>& person, float Worker::*total)
{
    Worker* worker = person ? person->Get<Worker>() : nullptr;
    if (!worker || !worker->IsWorking())
        return {};
    return {car, worker->JobRemaining, worker->*total, Ref<Component>(worker),
            [](Component& who) { static_cast<Worker&>(who).ForceGoHome(); }};
}

Job JobAt(const LiftStationSpot& lift)
{
    return JobOf(lift.currentCar.Get(), lift.CarMechanic, &MechanicController::repairSeconds);
}

const InstantFinish Repair{
    .item = "repair",
    .service = "instant_repair",
    .placement = "instant_repair",
    .done = "Succesfully paid for the car repair!",
    .Gems = GlobalFunctions::InstantRepairCost,
    .row = &GameCanvas::CarRepairInstantButtons,
    .price = &GameCanvas::CarRepairInstantCostTxt,
    .Running =
        [] {
            const LiftStationSpot* lift = LiftStationSpot::HudLift();
            return lift ? JobAt(*lift) : Job();
        },
};

const InstantFinish Paint{
    .item = "paint",
    .service = "instant_paint",
    .placement = "instant_paint",
    .done = "Succesfully paid for the car paint!",
    .Gems = GlobalFunctions::InstantPaintCost,
    .row = &GameCanvas::CarPaintInstantButtons,
    .price = &GameCanvas::CarPaintInstantCostTxt,
    .Running =
        [] {
            const CarPaintTrigger* bay = CarPaintTrigger::instance.Get();
            return bay ? JobOf(bay->currentCar.Get(), bay->CarPainter, &PaintShopController::repairSeconds)
                       : Job();
        },
};

const InstantFinish AutomaticWash{
    .item = "wash_auto",
    .service = "instant_wash_auto",
    .placement = "instant_wash",
    .done = "Succesfully paid for the automatic wash!",
    .Gems = GlobalFunctions::InstantAutomaticWashCost,
    .row = &GameCanvas::AutomaticWashInstantButtons,
    .price = &GameCanvas::AutomaticWashInstantCostTxt,
    .Running =
        [] {
            const AutomaticCarWashTrigger* bay = AutomaticCarWashTrigger::instance.Get();
            return bay ? JobOf(bay->currentCar.Get(), bay->CarAutomaticWashTechnician,
                               &AutomaticCarWashController::washingSeconds)
                       : Job();
        },
};

const InstantFinish Tuning{
    .item = "tuning",
    .service = "instant_tuning",
    .placement = "instant_tuning",
    .done = "Succesfully paid for the car Tuning!",
    .Gems = GlobalFunctions::InstantTuningCost,
    .row = &GameCanvas::CarTuningInstantButtons,
    .price = &GameCanvas::CarTuningInstantCostTxt,
    .Running =
        [] {
            GarageSpot* garage = GarageSpot::instance.Get();
            const CarInfoRandomizer* info = garage ? ServicePrices::Info(garage->currentCar.Get()) : nullptr;
            if (!info || !info->isUnderTuning)
                return Job();
            return Job{garage->currentCar.Get(), 0, 0, Ref<Component>(garage),
                       [](Component& who) { static_cast<GarageSpot&>(who).ForceGoHome(); }};
        },
};

void ShowRow(GameCanvas& hud, const InstantFinish& finish)
{
    HudPart::Write(hud.*finish.price, Utils::FormatPrice(finish.Gems(), false));
    HudPart::Show(hud.*finish.row, true);
}

void Finish(GameCanvas& hud, const InstantFinish& finish, const Job& job, const char* payMethod, int32_t gems)
{
    GameCanvas::TelemetryService(finish.service, payMethod, gems, "gems", job.car);
    hud.Show_Warning_Not(finish.done, true);
    if (job.worker)
        job.end(*job.worker);
    HudPart::Show(hud.*finish.row, false);
}

void Buy(GameCanvas& hud, const InstantFinish& finish)
{
    const Job job = finish.Running();
    if (!job)
        return HudPart::Show(hud.*finish.row, false);
    const int32_t gems = job.total > 0
                             ? ServicePrices::SpeedUpGems(job.car, finish.Gems(), job.remaining, job.total)
                             : finish.Gems();
    if (Till::Sell(Gems(gems), {"instant", finish.item, GameCanvas::TelemetryCarKey(job.car)},
                   [&] { Finish(hud, finish, job, "gems", gems); }))
        AudioManager::Click();
}

// An advert takes longer than some jobs: one that has ended by itself meanwhile needs nothing more.
void WatchAdvert(GameCanvas& hud, const InstantFinish& finish)
{
    const Job job = finish.Running();
    if (!job)
        return HudPart::Show(hud.*finish.row, false);
    Till::SellForAdvert(hud, finish.placement,
                        [&finish, job, car = Ref<SceneObject>(job.car)](GameCanvas& here) {
                            GameCanvas::RememberAdvert();
                            Job then = job;
                            then.car = car.Get();
                            Finish(here, finish, then, "rewarded_ad", finish.Gems());
                        });
    AudioManager::Click();
}

}

void GameCanvas::Show_CarRepairInstantBtns()
{
    ShowRow(*this, Repair);
}

void GameCanvas::Hide_CarRepairInstantBtns()
{
    HudPart::Show(CarRepairInstantButtons, false);
}

void GameCanvas::BuyInstantRepair()
{
    Buy(*this, Repair);
}

void GameCanvas::UnlockInstantRepairRewarded()
{
    WatchAdvert(*this, Repair);
}

void GameCanvas::Show_CarPaintInstantBtns()
{
    ShowRow(*this, Paint);
}

void GameCanvas::Hide_CarPaintInstantBtns()
{
    HudPart::Show(CarPaintInstantButtons, false);
}

void GameCanvas::BuyInstantPaint()
{
    Buy(*this, Paint);
}

void GameCanvas::UnlockInstantPaintRewarded()
{
    WatchAdvert(*this, Paint);
}

void GameCanvas::Show_AutomaticWashInstantBtns()
{
    ShowRow(*this, AutomaticWash);
}

void GameCanvas::Hide_AutomaticWashInstantBtns()
{
    HudPart::Show(AutomaticWashInstantButtons, false);
}

void GameCanvas::BuyInstantAutomaticWash()
{
    Buy(*this, AutomaticWash);
}

void GameCanvas::UnlockInstantAutomaticWashRewarded()
{
    WatchAdvert(*this, AutomaticWash);
}

void GameCanvas::Show_CarTuningInstantBtns()
{
    ShowRow(*this, Tuning);
}

void GameCanvas::Hide_CarTuningInstantBtns()
{
    HudPart::Show(CarTuningInstantButtons, false);
}

void GameCanvas::BuyInstantTuning()
{
    Buy(*this, Tuning);
}

void GameCanvas::UnlockInstantTuningRewarded()
{
    WatchAdvert(*this, Tuning);
}

}
