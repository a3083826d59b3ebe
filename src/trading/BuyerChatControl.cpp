#include "trading/BuyerChatControl.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "economy/SellNegotiationV2.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "meta/PriceButtonV2.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/ServicePrices.h"
#include "trading/BuyerController.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/MessageBubble.h"

#include <algorithm>
#include <utility>

using Economy::SellNegotiationV2::Accepts;
using Economy::SellNegotiationV2::ChancePercent;
using Hearthforge::AudioManager;
using Hearthforge::BuyerController;

KIND(BuyerChatControl, BargainChat)
{
    FIELD(buyerBubblePrefab);
    FIELD(sellButton);
    FIELD(negotiateButton);
    FIELD(sellerGreetings);
    FIELD(buyerOpeners);
    FIELD(buyerAcceptReplies);
    FIELD(buyerRejectReplies);
    FIELD(buyerCounterPrefixes);
    FIELD(sellerAskPrefixes);
    FIELD(sellerCounterPrefixes);
    FIELD(defaultBuyerMaxPrice);
    FIELD(defaultBuyerAcceptChance);
    OPERATION(OnTapToContinue);
    OPERATION(ShowOptions);
    OPERATION(OnPressSell);
    OPERATION(OnPressNegotiate);
}

static constexpr float SecondsToGreet = 1;
static constexpr float SecondsToAnswer = 0.4f;
static constexpr float SecondsToLeave = 1.5f; // after the last refusal, so that it can be read

// --- the opening -------------------------------------------------------------------------------------------

void BuyerChatControl::OnEnabled()
{
    buyerCounterOffer = 0;
    FirstOffer = false;
    StartConversation(-1, -1);
    CallLater(&BuyerChatControl::OnTapToContinue, SecondsToGreet);
}

void BuyerChatControl::OnDisabled()
{
    CancelAllCalls();
    step = Step::Idle;
}

void BuyerChatControl::StartConversation(int32_t dynBuyerMax, float dynAcceptChance)
{
    HudPart::Show(optionButtons, false);
    ClearChat();
    currentBuyerMax = dynBuyerMax >= 0 ? dynBuyerMax : defaultBuyerMaxPrice;
    currentAcceptChance = dynAcceptChance >= 0 ? dynAcceptChance : defaultBuyerAcceptChance;
    AddYouBubble(Texts::GetOrTerm(RandomOfOrDefault(sellerGreetings, "Hey!")));
    step = Step::GreetingShown;
    ShowTapButton();
    step = Step::WaitingTap;
}

void BuyerChatControl::OnTapToContinue()
{
    if (step != Step::WaitingTap)
        return;
    HideTapButton();
    AddBuyerBubble(Texts::GetOrTerm(RandomOfOrDefault(buyerOpeners, "Hi, I'm interested.")));
    step = Step::BuyerAsked;
    StartRoutine(NamePrice());
}

Routine BuyerChatControl::NamePrice()
{
    co_await Wait::Seconds(SecondsToAnswer);
    AddYouBubble(PriceLine(RandomOfOrDefault(sellerAskPrefixes, "Very reasonable, only {0}"),
                           Deal().askingPrice, moneyIconName));
    step = Step::YouAskedPrice;
    if (v2)
        co_await FirstOfferV2();
    else
        co_await BuyerVerdict(Deal().askingPrice, currentBuyerMax, currentAcceptChance);
    ShowOptions();
}

// --- what he says ------------------------------------------------------------------------------------------

void BuyerChatControl::AddBuyerBubble(std::string_view line)
{
    AddBubble(buyerBubblePrefab, "BUYER", line);
}

CarDeal& BuyerChatControl::Deal() const
{
    return Object().GetAbove<BuyerPanelStatsChat>(true)->deal;
}

BuyerController* BuyerChatControl::Buyer() const
{
    const SceneObject* buyer = Object().GetAbove<BuyerPanelStatsChat>(true)->currentBuyer.Get();
    return buyer ? buyer->Get<BuyerController>().Get() : nullptr;
}

void BuyerChatControl::Answer(bool accepts)
{
    BuyerController* buyer = Buyer();
    if (AudioManager::Instance)
        AudioManager::Instance->Play_BuyerNegotiation(buyer && buyer->IsFemale(), accepts);
    if (buyer)
        buyer->Answer(accepts);
}

void BuyerChatControl::Accept(int32_t price)
{
    Answer(true);
    AddBuyerBubble(Texts::GetOrTerm(RandomOfOrDefault(buyerAcceptReplies, "Deal.")));
    Deal().askingPrice = price;
    HudPart::Show(BargainBtn, false);
}

// --- the first economy: chance decides ---------------------------------------------------------------------

Routine BuyerChatControl::BuyerVerdict(int32_t price, int32_t buyerMax, float acceptChance)
{
    co_await Wait::Seconds(SecondsToAnswer);
    CarDeal& deal = Deal();
    const float roll = Random::Shared().Value();
    Log::Info("FirstRandomChance: {}", roll);
    step = Step::BuyerVerdictOnAsk;
    if (price <= buyerMax &&
        MovedRoll(roll, acceptChance, deal.negotiationAttempts) <= std::clamp(acceptChance, 0.0f, 1.0f)) {
        Accept(price);
        co_return;
    }
    Answer(false);
    if (std::exchange(FirstOffer, true)) { // his own offer stands
        ++deal.negotiationAttempts;
        buyerCounterOffer = price;
    } else
        deal.askingPrice =
            SaturateToInt32(RoundHalfToEven(float(price) * Random::Shared().Between(0.97f, 0.99f)));
    AddBuyerBubble(Texts::GetOrTerm(RandomOfOrDefault(buyerRejectReplies, "The price is too high!")) + " " +
                   PriceLine(RandomOfOrDefault(buyerCounterPrefixes, "I can offer maximum {0}"),
                             deal.askingPrice, moneyIconName));
}

// --- the second economy: the panel has worked out his offer ------------------------------------------------

Routine BuyerChatControl::FirstOfferV2()
{
    co_await Wait::Seconds(SecondsToAnswer);
    step = Step::BuyerVerdictOnAsk;
    if (v2PaysListing) {
        Accept(Deal().askingPrice);
        co_return;
    }
    AddBuyerBubble(PriceLine(RandomOfOrDefault(buyerCounterPrefixes, "I can offer maximum {0}"), v2FirstOffer,
                             moneyIconName));
    HudPart::Show(BargainBtn, v2FirstOffer < Deal().askingPrice);
    Deal().askingPrice = v2FirstOffer;
}

Routine BuyerChatControl::BuyerVerdictV2(int32_t price)
{
    co_await Wait::Seconds(SecondsToAnswer);
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    const int32_t chance =
        ChancePercent(profile, v2FirstOffer, price, v2Refusals, ServicePrices::OfficeNegotiationPoints());
    step = Step::BuyerVerdictOnAsk;
    if (Accepts(chance, Random::Shared().Value())) {
        Deeds::Count(CountersV2::NegotiationsWon);
        Accept(price);
        ShowOptions();
        co_return;
    }
    Answer(false);
    ++v2Refusals;
    v2Cap = std::min(v2Cap, price);
    const Telemetry::ActionV2 refused{
        .amount = price, .currency = "coins", .value = v2FirstOffer, .n = v2Refusals};
    Telemetry::EconV2Action("client_refused", refused);
    AddBuyerBubble(Texts::GetOrTerm(RandomOfOrDefault(buyerRejectReplies, "The price is too high!")));
    if (v2Refusals < profile.sell.maxRefusals) {
        ShowOptions();
        co_return;
    }
    Telemetry::EconV2Action("client_left", refused);
    co_await Wait::Seconds(SecondsToLeave);
    if (v2OnThirdRefusal)
        v2OnThirdRefusal();
}

// --- what the player can do --------------------------------------------------------------------------------

void BuyerChatControl::StartOfferSequence(int32_t newSellerPrice, int32_t dynBuyerMax, float dynAcceptChance)
{
    HudPart::Show(optionButtons, false);
    AddYouBubble(
        PriceLine(RandomOfOrDefault(sellerCounterPrefixes, "How about {0}?"), newSellerPrice, moneyIconName));
    step = Step::Negotiation;
    if (BuyerController* buyer = Buyer())
        buyer->Act("Think");
    if (v2)
        StartRoutine(BuyerVerdictV2(newSellerPrice));
    else
        StartRoutine(VerdictThenOptions(newSellerPrice, dynBuyerMax >= 0 ? dynBuyerMax : currentBuyerMax,
                                        dynAcceptChance >= 0 ? dynAcceptChance : currentAcceptChance));
}

Routine BuyerChatControl::VerdictThenOptions(int32_t price, int32_t buyerMax, float acceptChance)
{
    co_await BuyerVerdict(price, buyerMax, acceptChance);
    ShowOptions();
}

void BuyerChatControl::ShowOptions()
{
    SellLabelV2();
    ShowOptionButtons();
    step = Step::OptionsShown;
}

void BuyerChatControl::SellLabelV2()
{
    if (!sellButton)
        return;
    if (v2) {
        PriceButtonV2::Show(*sellButton, Texts::Get("V2_SellFor", "SELL FOR"), Deal().askingPrice);
        return;
    }
    PriceButtonV2::Hide(*sellButton);
    if (const SceneObject* label = sellButton->Object().FindBelow("txt"))
        label->Get<Label>()->SetText(PriceLine("Sell for {0}", Deal().askingPrice, moneyIconName));
}

void BuyerChatControl::OnPressSell()
{
    AddYouBubble(Texts::GetOrTerm("Great lets complete the sale"));
    HudPart::Show(optionButtons, false);
}

void BuyerChatControl::OnPressNegotiate()
{
    HudPart::Show(optionButtons, false);
    if (BuyerController* buyer = Buyer())
        buyer->Act("Listen");
}
