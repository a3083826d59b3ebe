// What the car is like that somebody offers, or that the player owns.
#include "trading/PanelStatsChat.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "state/EconomyService.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/CarCard.h"
#include "trading/CarSellerScript.h"
#include "trading/CarValueGain.h"
#include "trading/ChatControl.h"
#include "trading/SellerCarSpawn.h"
#include "ui/Utils.h"

#include <algorithm>

using namespace Hearthforge;

KIND(PanelStatsChat, Component)
{
    FIELD(card);
    FIELD(Chat);
    FIELD(BgCarDamageQuestion);
    FIELD(BgCarInspect);
    FIELD(ExitCarStatsBtn);
    FIELD(SellerName);
    FIELD(CarRealValueTxt);
    FIELD(CarPrice);
    FIELD(CarPriceName);
    FIELD(CarValueGainPopup);
    OPERATION(ShowStats);
}

bool PanelStatsChat::IsV2Car() const
{
    return EconomyService::IsV2() && RandomizerInfo && RandomizerInfo->hasV2State;
}

ChatControl& PanelStatsChat::Talk() const
{
    return *Chat->GetBelow<ChatControl>(true);
}

SellerCarSpawn* PanelStatsChat::V2Seller() const
{
    // Null without a HUD or a current seller, so callers have to check it each time.
    const GameCanvas* hud = GameCanvas::Instance.Get();
    return hud && hud->CurrentCarSeller ? hud->CurrentCarSeller->Get<SellerCarSpawn>() : nullptr;
}

static SceneObject* SelectedCar()
{
    const GameCanvas* hud = GameCanvas::Instance.Get();
    if (!hud)
        return nullptr;
    // The car selected by the player goes before the one that the stats panel was opened for.
    return hud->CurrentSelectedCar ? hud->CurrentSelectedCar.Get() : hud->CurrentCarPanelStats.Get();
}

// ShowCar has to come before BeginTalk, which reads the RandomizerInfo set there and does nothing
// without it. The car at the seller's spot goes before any selected one.
void PanelStatsChat::ShowStats()
{
    const SellerCarSpawn* spot = V2Seller();
    SceneObject* car = spot && spot->car_container ? spot->car_container.Get() : SelectedCar();
    HudPart::Show(ExitCarStatsBtn, false);
    HudPart::Show(Chat, true);
    if (CarValueGainPopup)
        CarValueGainPopup->Object().SetActive(false);
    ShowCar(car);
    BeginTalk();
}

void PanelStatsChat::ShowCar(SceneObject* car)
{
    // Stored even when it is null: OnLateFrame closes the panel when there is no current car while
    // the chat is open.
    currentCar = car;
    RandomizerInfo = car ? car->Get<CarInfoRandomizer>() : nullptr;
    carcustom = car ? car->Get<CarCustomization>() : nullptr;
    HudPart::Show(BargainPopup, false);
    if (!RandomizerInfo || !carcustom)
        return;
    currentCarId = carcustom->CarId;

    const CarInfoRandomizer& info = *RandomizerInfo;
    const bool isBought = info.isPurchased;
    // A bought car is always known. Inspection only reveals cars outside the V2 economy; a V2 car
    // shows a range until it is bought.
    const bool isKnown = isBought || (info.carHasBeenInspected && !IsV2Car());
    card->Object().SetActive(true);
    card->Show(*car, isKnown);
    HudPart::Show(BgCarDamageQuestion, !isKnown);
    HudPart::Show(BgCarInspect, !isKnown && !IsV2Car());
    if (isKnown)
        HudPart::Write(CarRealValueTxt, Utils::FormatPrice(info.carRealPriceGold, false));
    else if (IsV2Car()) // what any of that model can be worth
        HudPart::Write(CarRealValueTxt, Utils::FormatPrice(info.v2Max / 2, false) + " - " +
                                            Utils::FormatPrice(info.v2Max, false));
    else
        HudPart::Write(CarRealValueTxt, "?");
    HudPart::Write(CarPriceName, Texts::GetOrTerm(isBought ? "You paid" : "Price"));
    HudPart::Write(CarPrice, Utils::FormatPrice(info.CoinsPaid(), false));
}

void PanelStatsChat::BeginTalk()
{
    if (!RandomizerInfo)
        return;
    const CarSellerScript* seller = V2Seller() ? V2Seller()->Get<CarSellerScript>() : nullptr;
    HudPart::Write(SellerName, seller ? seller->Name : "");

    // A new deal replaces the whole old one, so nothing agreed about the previous car carries
    // over. What this seller has already conceded is taken from his spot below.
    deal = {.baseAskingPrice = RandomizerInfo->carNormalPrice};
    telemetryDiscount = "none";
    ShowOffer(100, 0);
    HudPart::Show(Talk().BargainBtn, true);
    SetDiscountV2(!IsV2Car());
    if (IsV2Car())
        TakeUpTalkV2();
    else if (const SellerCarSpawn* spot = V2Seller(); spot && spot->askedPrice > 0) {
        // A price above zero on the spot means that this seller has already come down. The talk
        // goes on from there, without the bargain button if he has agreed and without the discount
        // if it was used.
        deal.askingPrice = spot->askedPrice;
        HudPart::Show(Talk().BargainBtn, !spot->hasAgreed);
        SetDiscountV2(!spot->hasDiscount);
    }
}

void PanelStatsChat::ComeDown(int32_t price)
{
    // With 500 asked, a call with 600 leaves 500 and one with 450 makes it 450. The copy on the
    // spot outlives this panel's deal, which BeginTalk resets.
    deal.askingPrice = std::min(deal.askingPrice, price);
    if (SellerCarSpawn* spot = V2Seller())
        spot->askedPrice = deal.askingPrice;
}

// Whoever comes back on the same day finds the seller with the price that was agreed.
void PanelStatsChat::TakeUpTalkV2()
{
    SellerCarSpawn* spot = V2Seller();
    if (!spot)
        return;
    spot->EnsureV2NegotiationDay();
    // A locked price and an accepted offer count alike: there is nothing left to bargain about,
    // and only then is the discount shown, as long as it is unused.
    const bool isAgreed = spot->V2PriceLocked() || spot->v2OfferAccepted;
    HudPart::Show(Talk().BargainBtn, !isAgreed);
    SetDiscountV2(isAgreed && !spot->V2DiscountUsed());
}

// The price is written anew each late frame while the chat is open, so a change of the deal needs
// no refresh of its own. It also replaces the amount that ShowCar wrote.
void PanelStatsChat::OnLateFrame()
{
    if (!Chat || !Chat->IsActive())
        return;
    if (currentCar)
        HudPart::Write(CarPrice, Utils::FormatPrice(PriceFor(deal.askingPrice), false));
    else if (GameCanvas::Instance) // seller and car have left, or there was none
        GameCanvas::Instance->Hide_Panel_CarSale();
}

void PanelStatsChat::HideChatAndInspect()
{
    // With the chat hidden OnLateFrame leaves the price label alone, so the amount written by
    // ShowCar stays.
    HudPart::Show(Chat, false);
    ShowCar(SelectedCar());
    // Has to follow ShowCar, which shows this button again for a car that isn't known yet.
    HudPart::Show(BgCarInspect, false);
    HudPart::Show(ExitCarStatsBtn, true);
}

void PanelStatsChat::ShowCarValueGain()
{
    if (!CarValueGainPopup || !currentCar)
        return;
    CarValueGainPopup->Show(*currentCar);
}
