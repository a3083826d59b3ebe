#include "trading/ChatControl.h"

#include "base/Rounding.h"
#include "engine/anim/Animator.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/PriceButtonV2.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "trading/MessageBubble.h"
#include "trading/PanelStatsChat.h"

#include <algorithm>
#include <array>
#include <utility>

using Hearthforge::GameCanvas;

KIND(ChatControl, BargainChat)
{
    FIELD(sellerBubblePrefab);
    FIELD(sellerGreetings);
    FIELD(buyerOpeners);
    FIELD(sellerGoodReplies);
    FIELD(sellerBadReplies);
    FIELD(sellerAskPrefixes);
    FIELD(buyerOfferPrefixes);
    OPERATION(OnTapToContinue);
}

static constexpr float AnswersByItselfAfter = 1; // seconds, like the next two
static constexpr float Thinks = 0.5f;
static constexpr float ThenAsks = 0.3f;
static constexpr int MoodLayer = 1; // of people's states

// Refusals of the second economy, with their English.
static constexpr std::array<std::pair<std::string_view, std::string_view>, 3> RefusalsV2{{
    {"V2_SellerRefuse1", "That's way too low for this one, friend."},
    {"V2_SellerRefuse2", "I can't let it go for that. Try again."},
    {"V2_SellerRefuse3", "Ha! Make me a real offer."},
}};

std::string ChatControl::V2Market;
int32_t ChatControl::V2CarId = -1;

void ChatControl::OnEnabled()
{
    if (tapToContinueButton) {
        tapToContinueButton->onClick.RemoveAllOf(Ref<Referable>(this));
        tapToContinueButton->onClick.Add(Ref<Referable>(this), [this] { OnTapToContinue(); });
    }
    StartConversation();
    CallLater(&ChatControl::OnTapToContinue, AnswersByItselfAfter);
}

void ChatControl::OnDisabled()
{
    CancelCalls(&ChatControl::OnTapToContinue);
    HideTapButton();
    Act("", "Plain");
}

void ChatControl::Act(const char* gesture, const char* mood)
{
    const GameCanvas* hud = GameCanvas::Instance.Get();
    Animator* seller = hud && hud->CurrentCarSeller ? hud->CurrentCarSeller->Get<Animator>() : nullptr;
    if (!seller)
        return;
    if (seller->HasState(gesture))
        seller->CrossFade(gesture, 0.25f);
    if (seller->HasState(mood, MoodLayer))
        seller->CrossFade(mood, 0.2f, MoodLayer);
}

CarDeal& ChatControl::Deal() const
{
    return Object().GetAbove<PanelStatsChat>(true)->deal;
}

void ChatControl::AddSellerBubble(std::string_view line)
{
    AddBubble(sellerBubblePrefab, "SELLER", line);
}

void ChatControl::StartConversation()
{
    HudPart::Show(optionButtons, false);
    ClearChat();
    AddSellerBubble(Texts::GetOrTerm(RandomOfOrDefault(sellerGreetings, "")));
    step = Step::GreetingShown;
    ShowTapButton();
}

void ChatControl::OnTapToContinue()
{
    if (step != Step::GreetingShown)
        return;
    HideTapButton();
    AddYouBubble(Texts::GetOrTerm(RandomOfOrDefault(buyerOpeners, "")));
    step = Step::BuyerAsked;
    StartRoutine(NamePrice());
}

Routine ChatControl::NamePrice()
{
    co_await Wait::Seconds(Thinks);
    AddSellerBubble(PriceLine(RandomOfOrDefault(sellerAskPrefixes, "Very reasonable, only {0}"),
                              Deal().askingPrice, moneyIconName));
    step = Step::SellerGaveAsk;
    co_await Wait::Seconds(Thinks);
    ShowOptions();
}

void ChatControl::ShowOptions()
{
    ShowOptionButtons();
    step = Step::OptionsShown;
}

// --- the player's offers -----------------------------------------------------------------------------------

void ChatControl::BeginOffer(int32_t offerValue)
{
    HudPart::Show(optionButtons, false);
    AddYouBubble(
        PriceLine(RandomOfOrDefault(buyerOfferPrefixes, "I'm thinking {0}"), offerValue, moneyIconName));
    step = Step::OfferSequence;
    Act("Think", "Plain");
}

bool ChatControl::StartOfferSequence(int32_t offerValue, int32_t minAcceptPrice, float successChance)
{
    BeginOffer(offerValue);
    const bool isAccepted = Agrees(offerValue, minAcceptPrice, successChance);
    StartRoutine(Answer(offerValue, isAccepted));
    return isAccepted;
}

Routine ChatControl::Answer(int32_t offerValue, bool accepted)
{
    co_await Wait::Seconds(Thinks);
    if (accepted)
        Accept(offerValue, Texts::GetOrTerm(RandomOfOrDefault(sellerGoodReplies, "")));
    else
        Refuse();
    co_await Wait::Seconds(ThenAsks);
    ShowOptions();
}

bool ChatControl::Agrees(int32_t offerValue, int32_t minAcceptPrice, float successChance) const
{
    const float roll =
        MovedRoll(Random::Shared().Between(0.0f, 1.0f), successChance, Deal().negotiationAttempts);
    const float learned = Prefs::Has("carnegociation5") ? 0.05f : 0;
    return offerValue >= minAcceptPrice &&
           (offerValue >= Deal().askingPrice || roll <= std::clamp(successChance + learned, 0.0f, 1.0f));
}

// He has come down after refusals, and an offer may be above what he asks by now.
void ChatControl::Accept(int32_t offerValue, std::string_view line)
{
    AddSellerBubble(line);
    Deal().askingPrice = std::min(Deal().askingPrice, offerValue);
    HudPart::Show(BargainBtn, false);
    Act("Agree", "Glad");
}

void ChatControl::Refuse()
{
    CarDeal& deal = Deal();
    const float part = Random::Shared().Between(0.95f, 0.99f);
    Object().GetAbove<PanelStatsChat>(true)->ComeDown(
        SaturateToInt32(RoundHalfToEvenSingle(part * float(deal.baseAskingPrice))));
    AddSellerBubble(
        PriceLine(RandomOfOrDefault(sellerBadReplies, "Sorry, that's not a good offer. Can you do {0}?"),
                  deal.askingPrice, moneyIconName));
    ++deal.negotiationAttempts;
    Act("Refuse", "Doubtful");
}

void ChatControl::StartOfferSequenceV2(int32_t offerValue, bool accepted, std::function<void(bool)> then)
{
    BeginOffer(offerValue);
    StartRoutine(AnswerV2(offerValue, accepted, std::move(then)));
}

Routine ChatControl::AnswerV2(int32_t offerValue, bool accepted, std::function<void(bool)> then)
{
    co_await Wait::Seconds(Thinks);
    if (accepted)
        Accept(offerValue, Texts::Get("V2_SellerAccept", "Alright, you've got yourself a deal!"));
    else
        RefuseV2(offerValue);
    co_await Wait::Seconds(ThenAsks);
    ShowOptions();
    if (then)
        then(accepted);
}

void ChatControl::RefuseV2(int32_t offerValue)
{
    Telemetry::EconV2Action("seller_refused", {.carId = V2CarId,
                                               .modelId = Telemetry::ModelIdV2(V2CarId),
                                               .amount = offerValue,
                                               .currency = "coins",
                                               .value = Deal().askingPrice,
                                               .detail = V2Market});
    const auto& [term, english] = RefusalsV2[size_t(Random::Shared().Below(int32_t(RefusalsV2.size())))];
    AddSellerBubble(Texts::Get(term, english));
    Act("Refuse", "Doubtful");
}

void ChatControl::SellerDiscountV2()
{
    AddSellerBubble(PriceLine("V2_SellerDiscount", Deal().askingPrice, moneyIconName));
}

// --- the price on the buy button ---------------------------------------------------------------------------

void ChatControl::OnLateFrame()
{
    if (!optionButtons || !optionButtons->IsActive()) {
        buyLabelShown = NotShown;
        return;
    }
    if (!buyButton)
        buyButton = Button::Calling("BuyCar", optionButtons.Get());
    const int32_t wanted = EconomyService::IsV2() ? Deal().askingPrice : PlainLabel;
    if (!buyButton || wanted == buyLabelShown)
        return;
    buyLabelShown = wanted;
    if (wanted < 0)
        PriceButtonV2::Hide(*buyButton);
    else
        PriceButtonV2::Show(*buyButton, Texts::Get("V2_BuyFor", "BUY FOR"), wanted);
}
