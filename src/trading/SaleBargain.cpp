// The player asks a buyer for more.
#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "economy/SellNegotiationV2.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/ServicePrices.h"
#include "state/Till.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/BuyerChatControl.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/ChanceDial.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

namespace Sell = Economy::SellNegotiationV2;
using namespace Hearthforge;

MEMBERS(BuyerPanelStatsChat)
{
    FIELD(BargainPopup);
    FIELD(BargainSlider);
    FIELD(chance);
    FIELD(BargainMinPrice);
    FIELD(BargainBuyerOfferCard);
    FIELD(BargainMaxPrice);
    FIELD(BargainYourOffer);
    FIELD(BargainProfitsTxt);
    FIELD(RefusalsLeft);
    OPERATION(SetFromPercent);
    OPERATION(SaveBargainPrice);
    OPERATION(BargainPopupHide);
    OPERATION(IncreaseSellPriceRewarded);
}

static std::string CoinsText(double amount)
{
    return Utils::FormatPrice(SaturateToInt64(RoundHalfToEven(amount)), false);
}

std::string BuyerPanelStatsChat::Patience() const
{
    return fmt::format(fmt::runtime(Texts::GetOrTerm("Refusals until the buyer leaves: {0}")),
                       EconomyService::Profile().sell.maxRefusals - BuyerChat().v2Refusals);
}

void BuyerPanelStatsChat::OpenBargain()
{
    const BuyerChatControl& chat = BuyerChat();
    float least = float(deal.baseAskingPrice), most;
    if (IsV2Car()) {
        least = float(chat.v2FirstOffer);
        most = float(std::max(
            Sell::SliderMax(EconomyService::Profile(), chat.v2FirstOffer, deal.baseAskingPrice, chat.v2Cap),
            chat.v2FirstOffer));
    } else if (chat.buyerCounterOffer > deal.baseAskingPrice)
        most = float(chat.buyerCounterOffer); // he has refused that much
    else
        most = GlobalFunctions::maxBuyerBargainMultiplier * least;

    HudPart::Show(BargainPopup, true);
    BargainSlider->SetRange(least, most);
    BargainSlider->SetValue(least);
    BargainMinPrice->SetText(CoinsText(least));
    BargainMaxPrice->SetText(CoinsText(most));
    HudPart::Write(BargainBuyerOfferCard, CoinsText(deal.askingPrice));
    HudPart::Write(RefusalsLeft, IsV2Car() ? Patience() : "");
    OnSliderChanged(BargainSlider->Value());
}

// From surely at the least price to never at the highest.
float BuyerPanelStatsChat::Chance(float price) const
{
    const float least = BargainSlider->Min(), most = BargainSlider->Max();
    return least == most ? 0 : std::clamp((price - most) / (least - most), 0.0f, 1.0f);
}

int32_t BuyerPanelStatsChat::ChancePercentV2(float price) const
{
    const BuyerChatControl& chat = BuyerChat();
    return Sell::ChancePercent(EconomyService::Profile(), chat.v2FirstOffer,
                               SaturateToInt32(RoundHalfToEven(price)), chat.v2Refusals,
                               ServicePrices::OfficeNegotiationPoints());
}

void BuyerPanelStatsChat::OnSliderChanged(float v)
{
    if (IsV2Car())
        chance->Show(float(ChancePercentV2(v)) / 100, ChancePercentV2(v));
    else
        chance->Show(Chance(v), int32_t(RoundHalfToEven(Chance(v) * 100)));
    BargainYourOffer->SetText(CoinsText(v));
    BargainProfitsTxt->SetText("+" + CoinsText(v - BargainSlider->Min()));
}

void BuyerPanelStatsChat::SetFromPercent(int32_t pct)
{
    BargainSlider->SetNormalizedValue(std::clamp(float(pct) / 100, 0.0f, 1.0f));
}

void BuyerPanelStatsChat::SaveBargainPrice()
{
    if (!BargainPopup->IsActiveItself())
        return;
    BargainPopup->SetActive(false);
    ++deal.telemetryOfferRounds;
    const float price = BargainSlider->Value();
    BuyerChatControl& chat = BuyerChat();
    if (IsV2Car()) {
        chat.StartOfferSequence(SaturateToInt32(price), -1, -1);
        return;
    }
    chat.StartOfferSequence(SaturateToInt32(price),
                            SaturateToInt32(price * GlobalFunctions::maxBuyerBargainMultiplier),
                            Chance(price));
}

void BuyerPanelStatsChat::BargainPopupHide()
{
    BargainPopup->SetActive(false);
    BuyerChat().ShowOptions();
}

// An advert may end long after the talk, or in the middle of the next one.
void BuyerPanelStatsChat::IncreaseSellPriceRewarded()
{
    AudioManager::Click();
    Till::SellForAdvert(*this, "sell_plus10", [conversation = conversations](BuyerPanelStatsChat& talk) {
        if (talk.conversations != conversation || !talk.CanSell())
            return;
        GameCanvas::RememberAdvert();
        int32_t& price = talk.deal.askingPrice;
        price = SaturateToInt32(float(price) * 1.1f);
        talk.telemetryAdBoost = true;
        talk.SellCar();
    });
}
