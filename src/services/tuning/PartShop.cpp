#include "services/tuning/PartShop.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "services/GarageSpot.h"
#include "services/tuning/FreeChoice.h"
#include "services/tuning/PartRow.h"
#include "services/tuning/TuningMenu.h"
#include "state/ServicePrices.h"
#include "state/Till.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "ui/Utils.h"

KIND(Hearthforge::PartShop, Component)
{
    FIELD(sells);
    FIELD(btnBuy);
    FIELD(btnRewardedBuy);
    FIELD(btnReset);
    FIELD(btnBuyText);
    FIELD(partName);
    FIELD(namePlate);
    FIELD(backBtnConfirmPopup);
    FIELD(rows);
    FIELD(row);
    FIELD(choice);
    FIELD(RemoveNeonBtn);
    OPERATION(ShowAndCalculate);
    OPERATION(BuyAndApply);
    OPERATION(RewardedBuyPaint);
    OPERATION(RemoveNeons);
    OPERATION(ResetButton);
    OPERATION(CheckIfCanGoBack);
    OPERATION(ForceGoBack);
    OPERATION(ResetButtonAndForceBack);
}

namespace Hearthforge {

static constexpr int32_t None = PartKind::None;

// --- opened and closed -------------------------------------------------------------------------------------

void PartShop::OnEnabled()
{
    car = CarAt<GarageSpot>();
    HudPart::Show(backBtnConfirmPopup, false);
    if (!car)
        return;
    constexpr float BesideChoice = 0.7f; // metres
    TuningMenu::LookFrom(kind->view, choice ? BesideChoice : 0);
    fittedAtFirst = Fitted();
    ListParts();
    BeginAnew();
}

void PartShop::OnDisabled()
{
    if (Object().EndsWithScene())
        return;
    if (rows) // their pictures go with them
        rows->ForEachChild([](SceneObject& each) { each.Destroy(); });
    if (!car)
        return;
    Custom().RefreshCar();
    TuningMenu::LookFrom("Car");
}

void PartShop::ListParts()
{
    if (!kind->Parts)
        return;
    const int32_t count = int32_t(kind->Parts(Custom()).size());
    for (int32_t part = kind->canBeNone ? None : 0; part < count; ++part) {
        PartRow& next = *row->Instantiate(rows.Get())->Get<PartRow>();
        next.PartNbr = part;
        next.page = this;
    }
}

void PartShop::CheckIfCanGoBack()
{
    if (IsAnythingNew())
        HudPart::Show(backBtnConfirmPopup, true);
    else
        ForceGoBack();
}

void PartShop::ForceGoBack()
{
    Object().GetAbove<TuningMenu>()->ShowMenu();
}

void PartShop::ResetButtonAndForceBack()
{
    ResetButton();
    ForceGoBack();
}

// --- what the car wears while one chooses ------------------------------------------------------------------

CarCustomization& PartShop::Custom() const
{
    return *car->Get<CarCustomization>();
}

int32_t PartShop::Fitted() const
{
    const int32_t standard = kind->standard.value_or(None);
    const int32_t part = kind->fitted ? OwnedCar(Custom().CarPrefId).Get(*kind->fitted, standard) : standard;
    const bool exists = part >= 0 && (!kind->Parts || size_t(part) < kind->Parts(Custom()).size());
    return exists ? part : None; // a damaged save may name any
}

bool PartShop::IsChoiceNew() const
{
    return choice && kind->ChoicePrice && choice->IsActiveAndEnabled() && choice->IsNew();
}

bool PartShop::IsAnythingNew() const
{
    return car && (isPartTriedOn || IsChoiceNew());
}

void PartShop::BeginAnew()
{
    worn = Fitted();
    isPartTriedOn = false;
    if (choice)
        choice->ShowSaved();
    Wear();
}

void PartShop::Wear()
{
    Custom().RefreshCar();
    if (isPartTriedOn)
        kind->TryOn(Custom(), worn);
    if (IsChoiceNew())
        choice->TryOn();
    ShowAndCalculate();
    const std::string name = kind->Parts ? OfferOf(worn).name : "";
    HudPart::Show(namePlate, !name.empty());
    HudPart::Write(partName, Texts::GetOrTerm(name));
    if (rows)
        for (PartRow* each : rows->GetAllBelow<PartRow>())
            each->UpdatePrices();
}

PartShop::Offer PartShop::OfferOf(int32_t part) const
{
    const OwnedCar record(Custom().CarPrefId);
    Offer offer;
    if (part != None) {
        const PartKind::Part sold = kind->Parts(Custom()).at(size_t(part));
        offer.name = sold.name;
        offer.price = sold.price;
        offer.picture = kind->Picture(Custom(), part);
    }
    offer.isHis = offer.price == 0 || record.HasBought(*kind->bought, part);
    offer.isFitted = part == (record.Has(*kind->fitted) ? record.Get(*kind->fitted) : kind->standard);
    offer.isWorn = isPartTriedOn ? part == worn : offer.isFitted;
    return offer;
}

void PartShop::ChangeCarPart(int32_t part)
{
    if (!car)
        return;
    worn = part;
    isPartTriedOn = !OfferOf(part).isHis;
    if (!isPartTriedOn) {
        OwnedCar(Custom().CarPrefId).Set(*kind->fitted, part);
        Prefs::Save();
    }
    Wear();
}

void PartShop::RemoveNeons()
{
    if (!car)
        return;
    OwnedCar(Custom().CarPrefId).Delete(*kind->fitted);
    Prefs::Save();
    BeginAnew();
}

void PartShop::ResetButton()
{
    if (!car)
        return;
    if (kind->fitted)
        OwnedCar(Custom().CarPrefId).Set(*kind->fitted, fittedAtFirst);
    BeginAnew();
}

// --- price and payment -------------------------------------------------------------------------------------

struct PartShop::Order {
    const PartKind* kind = nullptr;
    Ref<SceneObject> car;
    std::string carId;
    int32_t part = PartKind::None; // none: only what was chosen freely
    FreeChoice::Save saveChoice;
    int32_t price = 0;
};

PartShop::Order PartShop::WhatIsTriedOn() const
{
    Order order{.kind = kind, .car = car, .carId = Custom().CarPrefId};
    if (isPartTriedOn) {
        order.part = worn;
        order.price = OfferOf(worn).price;
    }
    if (IsChoiceNew()) {
        order.saveChoice = choice->WhatIsChosen();
        order.price += kind->ChoicePrice(Custom());
    }
    return order;
}

void PartShop::ShowAndCalculate()
{
    if (!car)
        return;
    if (choice && kind->Parts && kind->canBeNone)
        choice->Object().SetActive(worn != None); // there is nothing to paint
    const bool isNew = IsAnythingNew();
    HudPart::Write(btnBuyText, Utils::FormatPrice(WhatIsTriedOn().price, false));
    for (const Ref<SceneObject>& button : {btnBuy, btnRewardedBuy, btnReset})
        HudPart::Show(button, isNew);
    HudPart::Show(RemoveNeonBtn, isNew || worn != None);
}

void PartShop::BuyAndApply()
{
    if (!IsAnythingNew())
        return;
    const Order order = WhatIsTriedOn();
    if (!Till::Sell(Coins(order.price), {kind->category, kind->item, order.carId},
                    [&] { Give(order, false); }))
        return;
    GameCanvas::Instance->Show_Warning_Not(kind->done, true);
    GoOnWith(order);
}

// When the advert ends he may look at something else, or have left: what he has watched it for is the car's,
// as long as that is his.
void PartShop::RewardedBuyPaint()
{
    if (!IsAnythingNew())
        return;
    Till::SellForAdvert("cosmetic_part", [page = Ref(this), order = WhatIsTriedOn()] {
        if (!OwnedCars::Has(order.carId))
            return;
        GameCanvas::RememberAdvert();
        Give(order, true);
        if (order.kind->isToldAfterAdvert && GameCanvas::Instance)
            GameCanvas::Instance->Show_Warning_Not(order.kind->done, true);
        if (page && page->IsActiveAndEnabled() && page->car == order.car)
            page->GoOnWith(order);
        else if (order.car)
            order.car->Get<CarCustomization>()->RefreshCar();
    });
}

// What was paid for stays, whatever is tried on after it. A part that was his before and was only put on
// again comes off with ResetButton.
void PartShop::GoOnWith(const Order& paid)
{
    if (paid.part != None || !kind->Parts)
        fittedAtFirst = Fitted();
    BeginAnew();
}

void PartShop::Give(const Order& order, bool viaAd)
{
    const PartKind& kind = *order.kind;
    OwnedCar record(order.carId);
    if (order.part != None) {
        record.Set(*kind.fitted, order.part);
        record.SetBought(*kind.bought, order.part);
    } else if (kind.fitted && !kind.Parts) {
        record.Set(*kind.fitted, 1);
    }
    if (order.saveChoice)
        order.saveChoice(record, viaAd);
    Deeds::Count(Deeds::PartFitted);
    if (kind.isReported)
        GarageSpot::TelemetryTuningPart(order.price, viaAd);
    if (CarInfoRandomizer* info = ServicePrices::Info(order.car.Get()); info && kind.lengthensWait)
        ++info->TuningsCount;
}

}
