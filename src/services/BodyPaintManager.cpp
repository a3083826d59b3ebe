#include "services/BodyPaintManager.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Material.h"
#include "engine/ui/ColorWheel.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "services/CarPaintTrigger.h"
#include "services/ColorpickerEvents.h"
#include "services/PaintShopController.h"
#include "services/PaintTabsV2.h"
#include "services/PrintRow.h"
#include "services/ShinyColorControl.h"
#include "services/WorthChip.h"
#include "state/ServicePrices.h"
#include "state/Till.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarWear.h"
#include "state/cars/OwnedCar.h"
#include "ui/Utils.h"

KIND(Hearthforge::BodyPaintManager, Component)
{
    FIELD(btnBuy);
    FIELD(btnRewardedBuy);
    FIELD(btnReset);
    FIELD(advice);
    FIELD(btnBuyText);
    FIELD(backBtnConfirmPopup);
    FIELD(theColorPickerEvent);
    FIELD(shine);
    FIELD(prints);
    FIELD(print);
    FIELD(tabs);
    FIELD(worth);
    OPERATION(ShowAndCalculate);
    OPERATION(BuyAndApply);
    OPERATION(RewardedBuyPaint);
    OPERATION(ResetButton);
    OPERATION(CheckIfCanGoBack);
    OPERATION(ForceGoBack);
}

static const PropertyId BaseColor("_BaseColor"), BaseMap("_BaseMap"), Smoothness("_Smoothness"),
    Metallic("_Metallic");

namespace Hearthforge {

// --- opened and closed -------------------------------------------------------------------------------------

void BodyPaintManager::OnEnabled()
{
    car = CarAt<CarPaintTrigger>();
    TriggerInstantPaint = false;
    HudPart::Show(backBtnConfirmPopup, false);
    if (!car)
        return;
    worn.print = OwnedCar(car->Get<CarCustomization>()->CarPrefId).Get(CarKeys::Print, -1);
    paid = worn = Worn();
    aside.reset();
    coatBefore = paid.color;
    theColorPickerEvent->picker->SetSilently(paid.color);
    shine->UpdateShininess();
    if (ServicePrices::IsV2(car.Get()))
        car->Get<CarInfoRandomizer>()->RefreshV2Value();
    tabs->Open();
    ListPrints();
    ShowAndCalculate();
}

void BodyPaintManager::ListPrints()
{
    prints->ForEachChild([](SceneObject& old) { old.Destroy(); });
    const int32_t count = int32_t(car->Get<CarCustomization>()->printsCollection.size());
    for (int32_t number = -1; number < count; ++number) {
        PrintRow& next = *print->Instantiate(prints.Get())->Get<PrintRow>();
        next.PrintNbr = number;
        next.page = this;
    }
}

void BodyPaintManager::OnFrame()
{
    if (!car)
        ForceGoBack();
}

void BodyPaintManager::ForceGoBack()
{
    if (CarPaintTrigger::instance)
        CarPaintTrigger::instance->ExitCarFromPaintShop();
}

void BodyPaintManager::OnDisabled()
{
    if (Object().EndsWithScene())
        return;
    const bool isPaid = std::exchange(TriggerInstantPaint, false);
    if (car && isPaid)
        StartPainter();
    if (car)
        TryOn(paid);
    ForceGoBack();
    if (car && isPaid)
        CarPaintTrigger::instance->LetOwnerWatch();
}

void BodyPaintManager::StartPainter() const
{
    PaintShopController& painter = *CarPaintTrigger::instance->CarPainter->Get<PaintShopController>();
    painter.coatBefore = coatBefore;
    painter.StartPaintAt();
}

void BodyPaintManager::CheckIfCanGoBack()
{
    if (worn == paid)
        ForceGoBack();
    else
        HudPart::Show(backBtnConfirmPopup, true);
}

// --- what the car wears while one chooses ------------------------------------------------------------------

bool BodyPaintManager::Look::HasPaintOf(const Look& other) const
{
    return color == other.color && smoothness == other.smoothness && metallic == other.metallic;
}

BodyPaintManager::Look BodyPaintManager::Worn() const
{
    const Material& paint = *car->Get<CarCustomization>()->BodyPaint();
    return {paint.GetColor(BaseColor), paint.GetFloat(Smoothness), paint.GetFloat(Metallic), worn.print};
}

void BodyPaintManager::TryOn(const Look& look)
{
    CarCustomization& custom = *car->Get<CarCustomization>();
    Material& paint = *custom.BodyPaint();
    paint.SetColor(BaseColor, look.color);
    paint.SetFloat(Smoothness, look.smoothness);
    paint.SetFloat(Metallic, look.metallic);
    if (look.print >= 0)
        custom.ChangePrintsColorMulti(look.print);
    else
        paint.SetTexture(BaseMap, custom.InitialTexture);
    worn = look;
    ShowPreview();
}

// As the painter will leave it: without rust, and clean if he washes it.
void BodyPaintManager::ShowPreview()
{
    CarCustomization& custom = *car->Get<CarCustomization>();
    const bool isNew = worn != paid || TriggerInstantPaint, isWashed = ServicePrices::IsV2(car.Get());
    if (isNew)
        custom.BodyPaint()->SetKeyword(Keyword("_NORMALMAP"), false);
    else
        custom.ChangePrintsColor(); // the blisters, too
    if (CarWear* wear = car->Get<CarWear>())
        wear->Preview(!isNew     ? CarWear::After::Nothing
                      : isWashed ? CarWear::After::WashAndPaint
                                 : CarWear::After::Paint);
}

void BodyPaintManager::ChangeCarPrint(int32_t number)
{
    OwnedCar owned(GameCanvas::TelemetryCarKey(car.Get()));
    if (number < 0 || owned.HasBought(CarKeys::BoughtPrints, number)) {
        owned.Set(CarKeys::Print, number); // it costs nothing
        paid.print = number;
    }
    Look next = worn;
    next.print = number;
    TryOn(next);
    ShowAndCalculate();
}

void BodyPaintManager::Choose(const Look& look)
{
    TryOn(look);
    theColorPickerEvent->picker->SetSilently(look.color);
    shine->UpdateShininess();
    ShowAndCalculate();
}

void BodyPaintManager::ResetButton()
{
    Choose(paid);
}

void BodyPaintManager::SetChoiceAside()
{
    const Look choice = worn;
    Choose(paid);
    aside = choice;
}

void BodyPaintManager::TakeChoiceUp()
{
    if (const std::optional<Look> choice = std::exchange(aside, std::nullopt))
        Choose(*choice);
}

// --- price and payment -------------------------------------------------------------------------------------

int32_t BodyPaintManager::Price() const
{
    if (ServicePrices::IsV2(car.Get()))
        return ServicePrices::Repaint(car.Get());
    const CarCustomization& custom = *car->Get<CarCustomization>();
    int32_t price = worn.HasPaintOf(paid) ? 0 : custom.BodyPaintPrice;
    if (worn.print != paid.print)
        price += custom.printsCollection.at(size_t(worn.print)).Price;
    return Prefs::Has("carpaintprice10") ? int32_t(price * 0.9) : price;
}

void BodyPaintManager::ShowAndCalculate()
{
    if (!car)
        return;
    worn = Worn();
    ShowPreview();
    const bool isV2 = ServicePrices::IsV2(car.Get()), isNew = worn != paid;
    const bool isOffered = isV2 ? !tabs->TouchTab() : isNew; // a respray needs no other colour
    HudPart::Write(btnBuyText, Utils::FormatPrice(Price(), false));
    HudPart::Show(btnBuy, isOffered);
    HudPart::Show(btnRewardedBuy, isOffered && !isV2);
    HudPart::Show(btnReset, isNew);
    HudPart::Show(advice, !isV2 && !isNew && !TriggerInstantPaint);
    for (PrintRow* each : prints->GetAllBelow<PrintRow>())
        each->UpdatePrices();
    ShowWorth();
}

void BodyPaintManager::ShowWorth() const
{
    using Service = CarInfoRandomizer::Service;
    CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
    const bool isV2 = ServicePrices::IsV2(car.Get());
    if (isV2 && tabs->TouchTab())
        worth->Show(CanTouchUpV2() ? info.GainOf(Service::SpotFix) : 0, TouchUpPriceV2());
    else if (isV2 || worn != paid)
        worth->Show(info.GainOf(Service::Respray, [this](OwnedCar& owned) { Record(owned, paid, worn); }),
                    Price());
    else
        worth->Hide();
}

void BodyPaintManager::BuyAndApply()
{
    const bool isV2 = ServicePrices::IsV2(car.Get());
    const Order order{car, paid, worn, Price()};
    if (!isV2 && worn == paid)
        return;
    if (!Till::Sell(Coins(order.price), {"cosmetic", "paint", GameCanvas::TelemetryCarKey(car.Get())},
                    [&] { Give(order, "coins"); }))
        return;
    GameCanvas::Instance->Show_Warning_Not("Car Painting Started!", true);
    if (isV2)
        ForceGoBack();
    else
        ShowAndCalculate();
}

void BodyPaintManager::BuyCarPrint(int32_t number)
{
    const CarCustomization& custom = *car->Get<CarCustomization>();
    OwnedCar owned(custom.CarPrefId);
    const int32_t price = custom.printsCollection.at(size_t(number)).Price;
    if (owned.HasBought(CarKeys::BoughtPrints, number) ||
        !Till::Sell(Coins(price), {"cosmetic", "print", custom.CarPrefId}, [&] {
            owned.Set(CarKeys::Print, number);
            owned.SetBought(CarKeys::BoughtPrints, number);
            GameCanvas::TelemetryService("print", "coins", price, "coins", car.Get());
        }))
        return;
    ChangeCarPrint(number);
    GameCanvas::Instance->Show_Warning_Not("Succesfully applied new Car Print!", true);
}

void BodyPaintManager::RewardedBuyPaint()
{
    if (worn != paid)
        Till::SellForAdvert(
            *this, "cosmetic_part",
            [order = Order{car, paid, worn, Price()}](BodyPaintManager& page) { page.GiveForAdvert(order); });
}

// When the advert ends he may look at another colour, or have left: what he has watched it for is the car's.
void BodyPaintManager::GiveForAdvert(const Order& order)
{
    if (!order.car)
        return;
    GameCanvas::RememberAdvert();
    Give(order, "rewarded_ad");
    if (IsActiveAndEnabled() && car == order.car)
        return ShowAndCalculate();
    order.car->Get<CarCustomization>()->RefreshCar();
    if (CarAt<CarPaintTrigger>() == order.car.Get())
        StartPainter();
}

void BodyPaintManager::Record(OwnedCar& owned, const Look& from, const Look& to)
{
    if (!to.HasPaintOf(from)) {
        owned.Set(CarKeys::BodyColor, to.color);
        owned.Set(CarKeys::Shine, to.smoothness);
        owned.Set(CarKeys::Metallic, to.metallic);
    }
    if (to.print != from.print) {
        owned.Set(CarKeys::Print, to.print);
        owned.SetBought(CarKeys::BoughtPrints, to.print);
    }
}

void BodyPaintManager::Give(const Order& order, const char* payMethod)
{
    const auto& [buyersCar, from, to, price] = order;
    CarInfoRandomizer& info = *buyersCar->Get<CarInfoRandomizer>();
    const bool isWreck = info.hasV2State && info.v2IsWreck;
    GameCanvas::TelemetryService(isWreck ? "rust" : "paint", payMethod, price, "coins", buyersCar.Get());

    OwnedCar owned(GameCanvas::TelemetryCarKey(buyersCar.Get()));
    Record(owned, from, to);
    ServicePrices::NextPaintIsTouchUp = false;
    info.SaveRepaint();
    if (car == buyersCar) {
        paid = to;
        TriggerInstantPaint = true;
    }
}

}
