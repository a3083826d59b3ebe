// Jobs under way that the player pays to have finished at once.
#include "engine/core/Handlers.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "hud/QorProgressHudView.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/CarPaintTrigger.h"
#include "services/GarageSpot.h"
#include "services/LiftStationSpot.h"
#include "services/TimedJob.h"
#include "state/AudioManager.h"
#include "state/GlobalFunctions.h"
#include "state/ServicePrices.h"
#include "state/Till.h"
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
}

namespace Hearthforge {

namespace {

struct InstantFinish {
    const char* item;      // of the payment
    const char* service;   // in reports
    const char* placement; // of its advert
    const char* done;      // said afterwards
    int32_t (*Gems)();     // as shown
    Ref<SceneObject> GameCanvas::*row;
    Ref<Label> GameCanvas::*price;
    bool getsCheaper;     // as the job goes on
    ServiceBay* (*Bay)(); // where it is done
};

template <class Bay>
ServiceBay* The()
{
    return Bay::instance.Get();
}

const InstantFinish Repair{
    .item = "repair",
    .service = "instant_repair",
    .placement = "instant_repair",
    .done = "Succesfully paid for the car repair!",
    .Gems = GlobalFunctions::InstantRepairCost,
    .row = &GameCanvas::CarRepairInstantButtons,
    .price = &GameCanvas::CarRepairInstantCostTxt,
    .getsCheaper = true,
    .Bay = [] { return static_cast<ServiceBay*>(LiftStationSpot::HudLift()); },
};

const InstantFinish Paint{
    .item = "paint",
    .service = "instant_paint",
    .placement = "instant_paint",
    .done = "Succesfully paid for the car paint!",
    .Gems = GlobalFunctions::InstantPaintCost,
    .row = &GameCanvas::CarPaintInstantButtons,
    .price = &GameCanvas::CarPaintInstantCostTxt,
    .getsCheaper = true,
    .Bay = The<CarPaintTrigger>,
};

const InstantFinish AutomaticWash{
    .item = "wash_auto",
    .service = "instant_wash_auto",
    .placement = "instant_wash",
    .done = "Succesfully paid for the automatic wash!",
    .Gems = GlobalFunctions::InstantAutomaticWashCost,
    .row = &GameCanvas::AutomaticWashInstantButtons,
    .price = &GameCanvas::AutomaticWashInstantCostTxt,
    .getsCheaper = true,
    .Bay = The<AutomaticCarWashTrigger>,
};

const InstantFinish Tuning{
    .item = "tuning",
    .service = "instant_tuning",
    .placement = "instant_tuning",
    .done = "Succesfully paid for the car Tuning!",
    .Gems = GlobalFunctions::InstantTuningCost,
    .row = &GameCanvas::CarTuningInstantButtons,
    .price = &GameCanvas::CarTuningInstantCostTxt,
    .getsCheaper = false,
    .Bay = The<GarageSpot>,
};

TimedJob* JobIn(ServiceBay* bay)
{
    TimedJob* job = bay ? bay->Job() : nullptr;
    return job && job->IsUnderWay() ? job : nullptr;
}

int32_t PriceNow(const InstantFinish& finish, const TimedJob& job)
{
    return finish.getsCheaper
               ? ServicePrices::SpeedUpGems(job.HeldCar(), finish.Gems(), job.JobRemaining, job.JobTotal())
               : finish.Gems();
}

void ShowRow(GameCanvas& hud, const InstantFinish& finish)
{
    const TimedJob* job = JobIn(finish.Bay());
    const int32_t gems = job ? PriceNow(finish, *job) : finish.Gems();
    HudPart::Write(hud.*finish.price, Utils::FormatPrice(gems, false));
    HudPart::Show(hud.*finish.row, true);
    if (QorProgressHudView* card =
            job && hud.*finish.row ? (hud.*finish.row)->Get<QorProgressHudView>().Get() : nullptr)
        card->ShowCar(job->HeldCar());
}

void Finish(GameCanvas& hud, const InstantFinish& finish, TimedJob& job, const char* payMethod, int32_t gems)
{
    GameCanvas::TelemetryService(finish.service, payMethod, gems, "gems", job.HeldCar());
    hud.Show_Warning_Not(finish.done, true);
    job.ForceGoHome();
    HudPart::Show(hud.*finish.row, false);
}

void Buy(GameCanvas& hud, const InstantFinish& finish)
{
    TimedJob* job = JobIn(finish.Bay());
    if (!job)
        return HudPart::Show(hud.*finish.row, false);
    const int32_t gems = PriceNow(finish, *job);
    if (Till::Sell(Gems(gems), {"instant", finish.item, GameCanvas::TelemetryCarKey(job->HeldCar())},
                   [&] { Finish(hud, finish, *job, "gems", gems); }))
        AudioManager::Click();
}

void Grant(GameCanvas& hud, const InstantFinish& finish, TimedJob* job)
{
    GameCanvas::RememberAdvert();
    if (job)
        Finish(hud, finish, *job, "rewarded_ad", finish.Gems());
}

// An advert takes longer than some jobs: one that has ended by itself meanwhile needs nothing more, nor does
// the next car's.
void WatchAdvert(GameCanvas& hud, const InstantFinish& finish)
{
    ServiceBay* bay = finish.Bay();
    const TimedJob* job = JobIn(bay);
    if (!job)
        return HudPart::Show(hud.*finish.row, false);
    Till::SellForAdvert(
        hud, finish.placement,
        [&finish, bay = Ref<ServiceBay>(bay), car = Ref<SceneObject>(job->HeldCar())](GameCanvas& here) {
            TimedJob* then = JobIn(bay.Get());
            Grant(here, finish, then && then->HeldCar() == car.Get() ? then : nullptr);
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

void GameCanvas::Show_CarPaintInstantBtns()
{
    ShowRow(*this, Paint);
}

void GameCanvas::Hide_CarPaintInstantBtns()
{
    HudPart::Show(CarPaintInstantButtons, false);
}

void GameCanvas::Show_AutomaticWashInstantBtns()
{
    ShowRow(*this, AutomaticWash);
}

void GameCanvas::Hide_AutomaticWashInstantBtns()
{
    HudPart::Show(AutomaticWashInstantButtons, false);
}

void GameCanvas::Show_CarTuningInstantBtns()
{
    ShowRow(*this, Tuning);
}

void GameCanvas::Hide_CarTuningInstantBtns()
{
    HudPart::Show(CarTuningInstantButtons, false);
}

}

using namespace Hearthforge;

// The buttons.
MEMBERS(Hearthforge::GameCanvas)
{
    HANDLER(BuyInstantRepair, Buy(self, Repair));
    HANDLER(UnlockInstantRepairRewarded, WatchAdvert(self, Repair));
    HANDLER(userEarnedRewardCallbackInstantRepair, Grant(self, Repair, JobIn(Repair.Bay())));
    HANDLER(BuyInstantPaint, Buy(self, Paint));
    HANDLER(UnlockInstantPaintRewarded, WatchAdvert(self, Paint));
    HANDLER(userEarnedRewardCallbackInstantPaint, Grant(self, Paint, JobIn(Paint.Bay())));
    HANDLER(BuyInstantAutomaticWash, Buy(self, AutomaticWash));
    HANDLER(UnlockInstantAutomaticWashRewarded, WatchAdvert(self, AutomaticWash));
    HANDLER(userEarnedRewardCallbackInstantAutomaticWash,
            Grant(self, AutomaticWash, JobIn(AutomaticWash.Bay())));
    HANDLER(BuyInstantTuning, Buy(self, Tuning));
    HANDLER(UnlockInstantTuningRewarded, WatchAdvert(self, Tuning));
    HANDLER(userEarnedRewardCallbackInstantTuning, Grant(self, Tuning, JobIn(Tuning.Bay())));
}
