// New paint for a car's worn parts, in its own colour: less than the whole car costs, and quicker.
#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "economy/ServicesV2.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "meta/SkillsV2.h"
#include "services/BodyPaintManager.h"
#include "state/EconomyService.h"
#include "state/ServicePrices.h"
#include "state/Till.h"
#include "state/VouchersV2.h"
#include "state/cars/CarInfoRandomizer.h"

MEMBERS(Hearthforge::BodyPaintManager)
{
    OPERATION(TouchUpV2);
}

namespace Hearthforge {

bool BodyPaintManager::CanTouchUpV2() const
{
    constexpr double LikeNew = 0.001;
    const CarInfoRandomizer* info = ServicePrices::Info(car.Get());
    return ServicePrices::IsV2(car.Get()) && !info->v2IsWreck && info->v2State.Paint() > LikeNew;
}

int32_t BodyPaintManager::TouchUpPriceV2() const
{
    constexpr int32_t MostInTutorial = 400;
    const CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
    const int32_t price =
        Economy::ServicesV2::TouchUp(EconomyService::Profile(), info.v2Max, info.v2State.coat);
    return ServicePrices::TutorialCap(
        SaturateToInt32(RoundHalfToEven(price * (1 - SkillsV2::CheaperPaint()))), MostInTutorial);
}

void BodyPaintManager::TouchUpV2(bool useVouchers)
{
    if (!CanTouchUpV2())
        return;
    CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
    const int32_t price = TouchUpPriceV2();
    const EconReason reason{"service", "touch_up", GameCanvas::TelemetryCarKey(car.Get())};
    const auto give = [&] {
        GameCanvas::TelemetryService("touch_up", useVouchers ? "voucher" : "coins", price, "coins",
                                     car.Get());
        ServicePrices::NextPaintIsTouchUp = true;
        ServicePrices::TouchUpParts = info.v2State.coat.Worn();
        info.SaveCarPaintAndRust();
        TriggerInstantPaint = true;
    };
    const auto takeVouchers = [&] {
        return VouchersV2::TryUse(VouchersV2::Kind::Paint, EconomyService::Profile().vouchers.touchUp,
                                  reason);
    };
    if (!(useVouchers ? Till::Redeem(takeVouchers, give) : Till::Sell(Coins(price), reason, give)))
        return;
    GameCanvas::Instance->Show_Warning_Not(Texts::Get("V2_SpotFixStarted", "Spot fix started!"), true);
    ForceGoBack();
}

}
