#include "services/PaintTabsV2.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "economy/ServicesV2.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"
#include "hud/HudPart.h"
#include "meta/TutorialV2.h"
#include "services/BodyPaintManager.h"
#include "state/EconomyService.h"
#include "state/ServicePrices.h"
#include "state/VouchersV2.h"
#include "state/cars/CarInfoRandomizer.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

KIND(Hearthforge::PaintTabsV2, Component)
{
    FIELD(mgr);
    FIELD(firstEconomy);
    FIELD(tabs);
    FIELD(paintMark);
    FIELD(touchMark);
    FIELD(wheel);
    FIELD(paintBox);
    FIELD(pbTitle);
    FIELD(pbDesc);
    FIELD(pbPrice);
    FIELD(pbTime);
    FIELD(pbNote);
    FIELD(touchPanel);
    FIELD(touchDetails);
    FIELD(tuNote);
    FIELD(tuWear);
    FIELD(tuParts);
    FIELD(tuTime);
    FIELD(tuVoucher);
    FIELD(tuPrice);
    FIELD(tuFill);
    FIELD(touchBtn);
    FIELD(tuVoucherBtn);
    OPERATION(Select);
}

namespace Hearthforge {

static std::string Clock(int32_t seconds)
{
    return fmt::format("{}:{:02}", seconds / 60, seconds % 60);
}

static std::string Coins(int32_t price)
{
    return Utils::FormatPrice(price, false);
}

void PaintTabsV2::Open()
{
    const bool isV2 = ServicePrices::IsV2(mgr->Car().Get());
    HudPart::Show(tabs, isV2);
    for (const Ref<SceneObject>& part : firstEconomy)
        HudPart::Show(part, !isV2);
    Select(false);
}

void PaintTabsV2::Select(bool touch)
{
    if (touch && !touchTab)
        mgr->SetChoiceAside();
    touchTab = touch;
    const bool isV2 = ServicePrices::IsV2(mgr->Car().Get());
    for (const Ref<SceneObject>& part : wheel)
        HudPart::Show(part, !touch);
    HudPart::Show(paintBox, !touch && isV2);
    HudPart::Show(touchPanel, touch);
    HudPart::Show(paintMark, !touch);
    HudPart::Show(touchMark, touch);
    if (isV2)
        Refresh();
    if (!touch)
        mgr->TakeChoiceUp();
    mgr->ShowAndCalculate();
}

void PaintTabsV2::Refresh()
{
    const CarInfoRandomizer& car = *mgr->Car()->Get<CarInfoRandomizer>();
    ShowRepaint(car);
    ShowTouchUp(car);
}

void PaintTabsV2::ShowRepaint(const CarInfoRandomizer& car)
{
    const Economy::EconomyProfileV2& p = EconomyService::Profile();
    const bool isWreck = car.v2IsWreck;
    pbTitle->SetText(isWreck ? Texts::Get("V2_PaintRustTitle", "RUST TREATMENT")
                             : Texts::Get("V2_PaintFullTitle", "RESPRAY"));
    pbDesc->SetText(isWreck ? Texts::Get("V2_PaintRustDesc", "Rust off and new paint: no longer a wreck.")
                            : Texts::Get("V2_PaintFullDesc", "New colour, paint like new."));
    pbPrice->SetText(Coins(ServicePrices::Repaint(&car.Object())));
    pbTime->SetText(Clock(isWreck ? p.rust.sec : p.repaint.sec));
    HudPart::Show(pbNote, !isWreck && car.v2State.dirt > p.repaint.cleanupDirtMin);
}

void PaintTabsV2::ShowTouchUp(const CarInfoRandomizer& car)
{
    const Economy::EconomyProfileV2& p = EconomyService::Profile();
    const bool isOffered = mgr->CanTouchUpV2();
    HudPart::Show(touchDetails, isOffered);
    HudPart::Show(touchBtn, isOffered && touchTab);
    tuNote->SetText(
        isOffered ? ""
        : car.v2IsWreck
            ? Texts::Get("V2_TouchUpWreck", "A WRECK NEEDS RUST TREATMENT FIRST.\nUSE THE PAINT TAB.")
            : Texts::Get("V2_TouchUpNone", "THE PAINT IS LIKE NEW.\nNOTHING TO FIX."));
    const float wear = std::clamp(float(car.v2State.Paint()), 0.0f, 1.0f);
    const int32_t parts = car.v2State.coat.Worn();
    tuWear->SetText(fmt::format("{}%  →  0%", std::clamp(int32_t(RoundHalfToEven(wear * 100)), 1, 100)));
    tuFill->SetFillAmount(wear);
    tuParts->SetText(fmt::format("{} / 8", parts));
    tuTime->SetText(Clock(Economy::ServicesV2::TouchUpSeconds(p, parts)));
    tuPrice->SetText(Coins(mgr->TouchUpPriceV2()));

    const int32_t vouchers = VouchersV2::Count(VouchersV2::Kind::Paint);
    tuVoucher->SetText(Texts::Fill(Texts::Get("V2_TouchUpVouchers", "USE 2 VOUCHERS · YOU HAVE {0}"),
                                   fmt::to_string(vouchers)));
    tuVoucherBtn->SetInteractable(vouchers >= p.vouchers.touchUp);
    tuVoucherBtn->Object().SetActive(!TutorialV2::Active());
}

}
