// The price that the player names, how likely the seller takes it, and what that costs.
#include "base/Rounding.h"
#include "economy/BuyNegotiationV2.h"
#include "economy/EconomyProfileV2.h"
#include "economy/MarketV2.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "market/MarketServiceV2.h"
#include "meta/Deeds.h"
#include "meta/SkillsV2.h"
#include "meta/TutorialV2.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/PaidAhead.h"
#include "state/Till.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "store/BrothersDealV2.h"
#include "store/FreeRewards.h"
#include "trading/ChanceDial.h"
#include "trading/ChatControl.h"
#include "trading/PanelStatsChat.h"
#include "trading/SellerCarSpawn.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

using namespace Hearthforge;
namespace BuyNegotiationV2 = Economy::BuyNegotiationV2;

MEMBERS(PanelStatsChat)
{
    FIELD(BargainPopup);
    FIELD(BargainMinPrice);
    FIELD(BargainMaxPrice);
    FIELD(BargainSellerPriceCard);
    FIELD(BargainYourOffer);
    FIELD(SavingsTxt);
    FIELD(ProposePriceGemsTxt);
    FIELD(GuaranteedGemsTxt);
    FIELD(RefusalsLeft);
    FIELD(BargainChances);
    FIELD(BargainSlider);
    FIELD(GuaranteedRewarded);
    FIELD(GuaranteedGems);
    FIELD(GuaranteedPass);
    FIELD(ProposeBuyBtn);
    FIELD(BuyBtnDiscount);
    OPERATION(BargainPopupHide);
    OPERATION(OnSliderChanged);
    OPERATION(SetFromPercent);
    OPERATION(StepOffer);
    OPERATION(SaveBargainPrice);
    OPERATION(CheckEnoughGemsForProposePrice);
    OPERATION(ProposePriceRewarded);
    OPERATION(ReduceBuyPriceRewarded);
}

static constexpr int32_t FreeFrom = 51;           // percent: from here on an offer costs no gems
static constexpr float HidesAfterSureDeal = 0.3f; // seconds

static constexpr float V2ButtonGap = 40;
static constexpr Color V2GuaranteedColor{0.16f, 0.22f, 0.32f, 1}, V2ProposeColor{1, 0.78f, 0.2f, 1},
    V2DarkText{0.03f, 0.08f, 0.18f, 1};

static std::string CoinsText(double amount)
{
    return Utils::FormatPrice(SaturateToInt32(RoundHalfToEven(amount)), false);
}

// What costs nothing says nothing about gems.
static void WriteCost(const Ref<Label>& text, int32_t gems)
{
    HudPart::Write(text, Utils::FormatPrice(gems, false));
    if (text)
        text->Object().Parent()->SetActive(gems > 0);
}

static std::string WithNumber(std::string text, int32_t number)
{
    const size_t place = text.find("{0}");
    return place == std::string::npos ? text : text.replace(place, 3, fmt::to_string(number));
}

// --- the slider --------------------------------------------------------------------------------------------

void PanelStatsChat::OpenBargain()
{
    if (!RandomizerInfo || RandomizerInfo->isPurchased)
        return;
    HudPart::Show(BargainPopup, true);
    HudPart::Show(GuaranteedRewarded, !IsV2Car());
    if (IsV2Car())
        OpenBargainV2();
    else
        ShowRange(LowestOffer(), RandomizerInfo->carNormalPrice, deal.askingPrice);
}

// Before he has looked under the hood, the player can only guess from the price.
float PanelStatsChat::LowestOffer() const
{
    const CarInfoRandomizer& info = *RandomizerInfo;
    return GlobalFunctions::minBargainMultiplier *
           float(info.carHasBeenInspected ? info.carRealPriceGold : info.carNormalPrice);
}

void PanelStatsChat::ShowRange(float from, int32_t asked, int32_t start)
{
    from = std::min(from, float(asked));
    BargainSlider->SetRange(from, float(asked));
    BargainSlider->SetValue(float(start));
    HudPart::Write(BargainMinPrice, Utils::FormatPrice(SaturateToInt32(from), false));
    HudPart::Write(BargainMaxPrice, Utils::FormatPrice(asked, false));
    HudPart::Write(BargainSellerPriceCard, Utils::FormatPrice(asked, false));
    OnSliderChanged(BargainSlider->Value());
}

void PanelStatsChat::BargainPopupHide()
{
    HudPart::Show(BargainPopup, false);
}

void PanelStatsChat::OnSliderChanged(float v)
{
    if (!RandomizerInfo)
        return;
    HudPart::Write(BargainYourOffer, CoinsText(v));
    HudPart::Write(SavingsTxt, "+" + CoinsText(double(BargainSlider->Max()) - v));
    if (IsV2Car()) {
        OnSliderChangedV2(v);
        return;
    }
    const bool isAsked = v >= float(deal.askingPrice); // he may have come down already
    const float part = isAsked ? 1 : BargainSlider->NormalizedValue();
    const int32_t percent = SaturateToInt32(RoundHalfToEvenSingle(part * 100));
    BargainChances->Show(part, percent);
    ShowOffer(percent, percent >= FreeFrom ? 0 : (100 - percent) / 10);
    const bool hasPass = FreeRewards::Has(FreeKind::Negotiation);
    WriteCost(GuaranteedGemsTxt, hasPass ? 0 : GlobalFunctions::proposePriceGemsCost());
    HudPart::Show(GuaranteedPass, hasPass);
}

static void LetUse(const Ref<SceneObject>& button, bool may)
{
    if (button)
        button->Get<Button>()->SetInteractable(may);
}

// Nobody pays for an offer that can't succeed, nor to make sure of one that can't fail.
void PanelStatsChat::ShowOffer(int32_t chance, int32_t gems)
{
    LetUse(ProposeBuyBtn, chance > 0);
    for (const Ref<SceneObject>& sure : {GuaranteedGems, GuaranteedRewarded})
        LetUse(sure, chance < 100);
    ProposePriceGems = gems;
    WriteCost(ProposePriceGemsTxt, gems);
}

void PanelStatsChat::SetFromPercent(int32_t pct)
{
    BargainSlider->SetNormalizedValue(std::clamp(float(pct) / 100, 0.0f, 1.0f));
}

void PanelStatsChat::StepOffer(int32_t percent)
{
    BargainSlider->SetNormalizedValue(BargainSlider->NormalizedValue() + float(percent) / 100);
}

// --- the offer ---------------------------------------------------------------------------------------------

void PanelStatsChat::SellOffer(int32_t gems, const EconReason& reason, const std::function<void()>& make)
{
    Till::Sell(Gems(gems), reason, [&] {
        if (gems > 0)
            NoteDiscount("gems");
        if (!IsV2Car()) // there the seller comes with another car after a restart
            PaidAhead::Note(Gems(gems), PaidAhead::Deal);
        make();
    });
}

void PanelStatsChat::NoteDiscount(const char* by)
{
    if (telemetryDiscount == "none")
        telemetryDiscount = by;
}

// One offer at a time: a second press doesn't cost anything.
bool PanelStatsChat::MayOffer() const
{
    return RandomizerInfo && Talk().step != ChatControl::Step::OfferSequence;
}

// Nobody gives a pass, gems or his time for a car that is gone when he has the money. In the second economy
// it waits for him, but the tutorial has nothing more for whoever can't pay his first one.
bool PanelStatsChat::CanPayOffer() const
{
    const bool isKeptToday = IsV2Car() && !TutorialV2::Active();
    return isKeptToday || Till::HasEnough(Coins(PriceFor(SaturateToInt32(BargainSlider->Value()))),
                                          {"car_purchase", "offer", carcustom->CarPrefId});
}

void PanelStatsChat::SaveBargainPrice()
{
    if (!MayOffer() || (ProposePriceGems > 0 && !CanPayOffer()))
        return;
    SellOffer(ProposePriceGems, {"negotiation", "low_offer", carcustom->CarPrefId}, [this] {
        if (IsV2Car())
            OfferV2(SaturateToInt32(BargainSlider->Value()), false);
        else
            Offer(BargainSlider->NormalizedValue());
        BargainPopupHide();
    });
}

void PanelStatsChat::Offer(float chance)
{
    ++deal.telemetryOfferRounds;
    const int32_t offer = SaturateToInt32(BargainSlider->Value());
    const bool isAccepted = Talk().StartOfferSequence(offer, SaturateToInt32(LowestOffer()), chance);
    if (!isAccepted)
        PaidAhead::HasAll(); // he paid to try
    if (SellerCarSpawn* spot = V2Seller(); spot && isAccepted) {
        spot->askedPrice = std::min(deal.askingPrice, offer);
        spot->hasAgreed = true;
    }
}

void PanelStatsChat::CheckEnoughGemsForProposePrice()
{
    if (!MayOffer() || !CanPayOffer())
        return;
    if (IsV2Car())
        SellOffer(v2GuaranteedGems, {"negotiation", "guaranteed"},
                  [this] { OfferV2(SaturateToInt32(BargainSlider->Value()), true); });
    else if (FreeRewards::Has(FreeKind::Negotiation))
        Till::Redeem([] { return FreeRewards::TryUse(FreeKind::Negotiation); },
                     [this] {
                         GameCanvas::TelemetryService(GameCanvas::TelemetryServiceNegotiation, "free_pass",
                                                      GlobalFunctions::proposePriceGemsCost(), "gems",
                                                      currentCar.Get());
                         ProposePriceSuccessSutaLaSuta();
                     });
    else
        SellOffer(GlobalFunctions::proposePriceGemsCost(),
                  {"negotiation", "propose_price", carcustom->CarPrefId},
                  [this] { ProposePriceSuccessSutaLaSuta(); });
}

void PanelStatsChat::ProposePriceRewarded()
{
    if (!MayOffer() || !CanPayOffer())
        return;
    WatchAdvert("propose_price", [](PanelStatsChat& panel) {
        if (!panel.MayOffer())
            return;
        panel.NoteDiscount("ad");
        panel.ProposePriceSuccessSutaLaSuta();
    });
}

void PanelStatsChat::ProposePriceSuccessSutaLaSuta()
{
    Offer(1);
    CallLater(&PanelStatsChat::BargainPopupHide, HidesAfterSureDeal);
}

// The reward comes later: by then the talk may be over, or be about another car.
void PanelStatsChat::WatchAdvert(const char* placement, void (*reward)(PanelStatsChat&))
{
    Till::SellForAdvert(*this, placement, [car = currentCar, reward](PanelStatsChat& panel) {
        if (panel.IsTalkingAbout(car))
            reward(panel);
    });
    AudioManager::Click();
}

bool PanelStatsChat::IsTalkingAbout(const Ref<SceneObject>& car) const
{
    return IsActiveAndEnabled() && car && car == currentCar && !RandomizerInfo->isPurchased &&
           Chat->IsActive();
}

// Together with what the player gave for it: a restart in the middle of the talk doesn't take it back.
static void SavePriceV2(const SellerCarSpawn& spot, int32_t price)
{
    MarketServiceV2::LockPrice(spot.v2Location, spot.v2Spot, price, spot.V2DiscountUsed());
}

void PanelStatsChat::ReduceBuyPriceRewarded()
{
    WatchAdvert("buy_minus10", [](PanelStatsChat& panel) {
        GameCanvas::RememberAdvert();
        panel.ReduceBuyPrice();
    });
}

void PanelStatsChat::ReduceBuyPrice()
{
    GameCanvas& hud = *GameCanvas::Instance;
    int32_t& price = deal.askingPrice;
    telemetryDiscount = "ad";
    SetDiscountV2(false); // once, also for whoever can't pay yet
    if (!IsV2Car()) {
        hud.Show_Warning_Not("Car Purchase Price succesfully reduced by 10%!", true);
        ComeDown(SaturateToInt32(float(price) * 0.9f));
        if (SellerCarSpawn* spot = V2Seller())
            spot->hasDiscount = true;
        BuyCar();
        return;
    }
    price = SaturateToInt32(float(1 - EconomyService::Profile().buy.adDiscount) * float(price));
    if (SellerCarSpawn* spot = V2Seller()) {
        spot->v2DiscountTaken = true;
        SavePriceV2(*spot, price);
    }
    Talk().SellerDiscountV2();
    hud.Show_Warning_Not(
        WithNumber(Texts::Get("V2_PriceReduced", "Price reduced by {0}%!"), DiscountPercentV2()), true);
}

// --- the second economy ------------------------------------------------------------------------------------

static int32_t FloorOf(const SellerCarSpawn* spot)
{
    return spot && !MarketServiceV2::TutorialDays() ? spot->v2Floor : 0;
}

void PanelStatsChat::OpenBargainV2()
{
    LayOutBargainButtonsV2();
    SellerCarSpawn* spot = V2Seller();
    if (spot)
        spot->EnsureV2NegotiationDay();
    const int32_t ask = deal.askingPrice;
    ChatControl::V2Market = spot ? Economy::MarketV2::MarketKey(spot->v2Location) : "";
    ChatControl::V2CarId = currentCarId;
    Telemetry::EconV2Action("bargain_opened", {.carId = currentCarId,
                                               .modelId = Telemetry::ModelIdV2(currentCarId),
                                               .amount = ask,
                                               .currency = "coins",
                                               .detail = ChatControl::V2Market});
    ShowPatienceV2(spot);
    const int32_t lowest = BuyNegotiationV2::SliderMin(EconomyService::Profile(), ask, FloorOf(spot));
    const int32_t lastWord = FloorOf(spot);
    ShowRange(float(lowest), ask, lastWord > 0 ? lastWord : ask);
}

static void Paint(const SceneObject& object, const Color& face, const Color& text)
{
    Button& button = *object.Get<Button>();
    button.colors.normal = button.colors.hovered = button.colors.pressed = face;
    button.target->SetColor(face);
    if (SceneObject* lip = object.FindChild("Lip"))
        lip->Get<Graphic>()->SetColor({face.r * 0.6f, face.g * 0.6f, face.b * 0.6f, 1});
    for (Label* label : object.GetAllBelow<Label>(true))
        label->SetColor(text);
}

void PanelStatsChat::ShowPatienceV2(const SellerCarSpawn* spot) const
{
    const bool mayLeave = spot && !MarketServiceV2::TutorialDays() && TutorialV2::BuySureAfterRefusals() < 0;
    const int32_t left = mayLeave ? EconomyService::Profile().buy.maxRefusals - spot->v2Refusals : 0;
    HudPart::Write(RefusalsLeft,
                   mayLeave ? WithNumber(Texts::GetOrTerm("Refusals until the seller leaves: {0}"), left)
                            : "");
}

// Two buttons take the place of three: the sure deal dark on the left, the offer light on the right.
void PanelStatsChat::LayOutBargainButtonsV2()
{
    if (v2ButtonsLaidOut || !GuaranteedGems || !ProposeBuyBtn)
        return;
    v2ButtonsLaidOut = true;
    Rectangle& sure = *GuaranteedGems->Get<Rectangle>();
    Rectangle& offer = *ProposeBuyBtn->Get<Rectangle>();
    const float x = (sure.Size().x + V2ButtonGap) * 0.5f;
    sure.SetPosition({-x, sure.Position().y});
    offer.SetPosition({x, offer.Position().y});
    Paint(*GuaranteedGems, V2GuaranteedColor, Color(1));
    Paint(*ProposeBuyBtn, V2ProposeColor, V2DarkText);
}

void PanelStatsChat::OnSliderChangedV2(float v)
{
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    const int32_t chance = V2ChanceFor(SaturateToInt32(RoundHalfToEven(v)));
    BargainChances->Show(float(chance) / 100, chance);
    ShowOffer(chance, BuyNegotiationV2::MakeOfferGems(profile, chance));
    v2GuaranteedGems = BuyNegotiationV2::GuaranteedGems(profile, chance);
    WriteCost(GuaranteedGemsTxt, v2GuaranteedGems);
}

// A newcomer gets his first car at whatever price he names.
static bool IsSureV2(const SellerCarSpawn* spot)
{
    const int32_t sureAfter = TutorialV2::BuySureAfterRefusals();
    return sureAfter >= 0 && (!spot || spot->v2TutorialRefusals >= sureAfter);
}

int32_t PanelStatsChat::V2ChanceFor(int32_t offer) const
{
    if (IsSureV2(V2Seller()))
        return 100;
    const int32_t chance = BuyNegotiationV2::ChancePercent(EconomyService::Profile(), deal.askingPrice, offer,
                                                           FloorOf(V2Seller()));
    return chance < 100 ? std::min(chance + SkillsV2::SuccessRatePoints(), 100) : 100;
}

void PanelStatsChat::OfferV2(int32_t offer, bool guaranteed)
{
    ++deal.telemetryOfferRounds;
    const SellerCarSpawn* spot = V2Seller();
    const bool isAccepted = guaranteed || IsSureV2(spot) ||
                            BuyNegotiationV2::Accepts(V2ChanceFor(offer), Random::Shared().Value());
    BargainPopupHide();
    Talk().StartOfferSequenceV2(offer, isAccepted, [panel = Ref(this)](bool) {
        if (panel)
            panel->TakeAnswerV2();
    });
    answerV2 = AnswerV2{offer, isAccepted};
    if (isAccepted && spot)
        SavePriceV2(*spot, offer);
}

void PanelStatsChat::TakeAnswerV2()
{
    SellerCarSpawn* spot = V2Seller();
    const std::optional<AnswerV2> answer = std::exchange(answerV2, {});
    if (!answer || !spot)
        return;
    const auto& [offer, accepted] = *answer;
    if (accepted) {
        Deeds::Count(CountersV2::NegotiationsWon);
        spot->v2OfferAccepted = true;
        deal.askingPrice = offer;
        SetDiscountV2(true);
        return;
    }
    ++spot->v2TutorialRefusals;
    if (!MarketServiceV2::TutorialDays()) {
        ++spot->v2Refusals;
        spot->v2Floor = offer;
    }
    if (spot->v2Refusals < EconomyService::Profile().buy.maxRefusals ||
        TutorialV2::BuySureAfterRefusals() >= 0)
        return;
    GameCanvas::Instance->Hide_Panel_CarSale();
    spot->SellerLeftV2();
    BrothersDealV2::Trigger("seller_left", {}, 0.6f);
}

int32_t PanelStatsChat::DiscountPercentV2()
{
    return SaturateToInt32(RoundHalfToEven(100 * EconomyService::Profile().buy.adDiscount));
}

void PanelStatsChat::SetDiscountV2(bool visible)
{
    HudPart::Show(BuyBtnDiscount, visible);
    if (!BuyBtnDiscount || !IsV2Car())
        return;
    if (Label* label = BuyBtnDiscount->GetBelow<Label>(true).Get())
        label->SetText(WithNumber(Texts::Get("V2_BuyAtDiscount", "Buy at -{0}%"), DiscountPercentV2()));
}

// What was agreed today holds until the market closes, also for a player who left before he heard the answer.
void PanelStatsChat::OnPanelClosedV2()
{
    TakeAnswerV2();
    SellerCarSpawn* spot = V2Seller();
    if (!IsV2Car() || RandomizerInfo->isPurchased || !spot ||
        !(spot->v2OfferAccepted || spot->v2DiscountTaken))
        return;
    spot->LockPriceV2(deal.askingPrice);
    RandomizerInfo->carNormalPrice = deal.askingPrice;
}
