#include "trading/BuyerPanelStatsChat.h"

#include "base/Rounding.h"
#include "economy/CarCatalogV2.h"
#include "economy/EconomyProfileV2.h"
#include "economy/SellNegotiationV2.h"
#include "engine/core/Handlers.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/SkillsV2.h"
#include "state/EconomyService.h"
#include "state/PlayerStats.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarInvestment.h"
#include "trading/BuyerChatControl.h"
#include "trading/CarCard.h"
#include "trading/CarValueGain.h"
#include "ui/Utils.h"
#include "world/DayNightManager.h"

#include <climits>

namespace Sell = Economy::SellNegotiationV2;
using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;
using Hearthforge::GameCanvas;

KIND(BuyerPanelStatsChat, Component)
{
    FIELD(Chat);
    FIELD(card);
    FIELD(CarPrice);
    FIELD(CarRealValueTxt);
    FIELD(CarRealValueName);
    FIELD(CarRepairTotalTxt);
    FIELD(CarValueGainPopup);
    FIELD(LeaveQuestion);
    HANDLER(HideThisGameOBject, self.Object().SetActive(false));
    HANDLER(RespawnCars, DayNightManager::Instance->StartFreeSellerRespawns());
}

static std::string Coins(int32_t amount)
{
    return Utils::FormatPrice(amount, false);
}

bool BuyerPanelStatsChat::IsV2Car() const
{
    return EconomyService::IsV2() && RandomizerInfo && RandomizerInfo->hasV2State;
}

BuyerChatControl& BuyerPanelStatsChat::BuyerChat() const
{
    return *Chat->Get<BuyerChatControl>();
}

int32_t BuyerPanelStatsChat::TelemetryInvested() const
{
    return CarInvestment::Of(currentCar.Get());
}

void BuyerPanelStatsChat::OnCreated()
{
    BargainSlider->SetWholeNumbers(true);
    BargainSlider->onValueChanged.Add(this, [this](float v) { OnSliderChanged(v); });
}

void BuyerPanelStatsChat::ShowStats()
{
    ++conversations;
    telemetryAdBoost = false;
    HudPart::Show(BargainPopup, false);
    HudPart::Show(LeaveQuestion, false);
    currentCar = GameCanvas::Instance ? GameCanvas::Instance->CurrentCarToSell : nullptr;
    isAboutCar = bool(currentCar);
    if (!isAboutCar)
        return;
    RandomizerInfo = currentCar->Get<CarInfoRandomizer>();
    carcustom = currentCar->Get<CarCustomization>();
    currentCarId = carcustom->CarId;

    if (IsV2Car())
        RandomizerInfo->RefreshV2Value();
    card->Show(*currentCar, true);
    CarPrice->SetText(Coins(RandomizerInfo->carSellingPrice));
    CarRepairTotalTxt->SetText(Coins(CarInvestment::Of(currentCar.Get())));
    CarRealValueTxt->SetText(
        Coins(IsV2Car() ? RandomizerInfo->carRealPriceGold : RandomizerInfo->CoinsPaid()));
    CarRealValueName->SetText(Texts::GetOrTerm(IsV2Car() ? "Worth" : "You paid"));
    CarValueGainPopup->Show(*currentCar);

    deal = {.baseAskingPrice = RandomizerInfo->carSellingPrice};
    BuyerChatControl& chat = BuyerChat();
    chat.v2 = IsV2Car();
    HudPart::Show(chat.BargainBtn, true);
    for (const Button* button : Button::AllCalling("IncreaseSellPriceRewarded", &Object()))
        button->Object().SetActive(!IsV2Car());
    if (IsV2Car())
        PrepareOfferV2();
}

// The hired seller may have sold it meanwhile.
void BuyerPanelStatsChat::OnFrame()
{
    if (isAboutCar && !currentCar)
        GameCanvas::Instance->Hide_Panel_CarBuyer();
}

int32_t BuyerPanelStatsChat::FirstOfferV2(const SceneObject& car, double worth, int32_t listing)
{
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    const CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
    const Economy::CarModelDefV2* model =
        Economy::CarCatalogV2::FindByCarId(EconomyService::Catalog(), car.Get<CarCustomization>()->CarId);
    const int32_t offer = SaturateToInt32(RoundHalfToEven(
        Sell::FirstOffer(profile, info.v2Max, model ? model->tier : Economy::TierV2(), worth, listing) *
        (1 + SkillsV2::CashDeals())));
    return Sell::FriendlyFirstOffer(profile, offer, PlayerStats::CarsSold(), CarInvestment::CostOf(&car),
                                    listing);
}

void BuyerPanelStatsChat::PrepareOfferV2()
{
    const int32_t listing = RandomizerInfo->carSellingPrice;
    BuyerChatControl& chat = BuyerChat();
    chat.v2FirstOffer = FirstOfferV2(*currentCar, RandomizerInfo->carRealPriceGold, listing);
    chat.v2PaysListing = Sell::PaysListingDirectly(RandomizerInfo->carRealPriceGold, listing);
    chat.v2Refusals = 0;
    chat.v2Cap = INT_MAX;
    chat.v2OnThirdRefusal = [] { GameCanvas::Instance->Hide_Panel_CarBuyer(); };
}
