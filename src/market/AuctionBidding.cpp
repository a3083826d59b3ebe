#include "market/AuctionBidding.h"

#include "engine/core/Handlers.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Taps.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "market/AuctionSpot.h"
#include "market/AuctionSystem.h"
#include "startup/QorPlayerPref.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/CarCard.h"
#include "ui/Utils.h"

#include <fmt/format.h>

using Hearthforge::GameCanvas;

static AuctionSystem* Hall()
{
    return AuctionSpot::instance ? AuctionSpot::instance->AuctionSystemObj.Get() : nullptr;
}

static void Bid(int which)
{
    if (AuctionSystem* hall = Hall(); hall && Taps::MayDeal())
        hall->PlayerBid(which);
}

static void AskToLeave(const AuctionBidding& panel)
{
    if (const AuctionSystem* hall = Hall(); hall && hall->MayLeave())
        panel.question->SetActive(true);
}

static void Leave()
{
    if (AuctionSystem* hall = Hall())
        hall->Leave();
}

KIND(AuctionBidding, Component)
{
    FIELD(card);
    FIELD(CarPrice);
    FIELD(startingBidText);
    FIELD(currentBidText);
    FIELD(timerText);
    FIELD(walletText);
    FIELD(timerSlider);
    FIELD(timerFill);
    FIELD(bidHistoryParent);
    FIELD(bidHistoryTextTemplate);
    FIELD(question);
    FIELD(bidTexts);
    HANDLER(Bid5Percent, Bid(0));
    HANDLER(Bid10Percent, Bid(1));
    HANDLER(Bid15Percent, Bid(2));
    HANDLER(Bid20Percent, Bid(3));
    HANDLER(AskToLeave, AskToLeave(self));
    HANDLER(Leave, Leave());
}

static constexpr float Hurry = 2; // seconds from which the clock is red
static constexpr int RowsSeen = 6;
static constexpr Color PlayerBidColor{18 / 255.0f, 52 / 255.0f, 92 / 255.0f, 1};

static std::string Coins(int32_t amount)
{
    return Utils::FormatPrice(amount, false);
}

AuctionBidding* AuctionBidding::Find()
{
    return GameCanvas::Instance ? GameCanvas::Instance->Object().GetBelow<AuctionBidding>(true).Get()
                                : nullptr;
}

void AuctionBidding::Show(const SceneObject& car, int32_t startingBid, const std::vector<int32_t>& newSteps)
{
    highestBid = startingBid;
    steps = newSteps;
    card->Show(car, true);
    HudPart::Write(CarPrice, Coins(car.Get<Hearthforge::CarInfoRandomizer>()->carNormalPrice));
    HudPart::Write(startingBidText, Coins(startingBid));
    HudPart::Write(currentBidText, Coins(startingBid));
    for (size_t i = 0; i < bidTexts.size() && i < steps.size(); ++i)
        HudPart::Write(bidTexts[i], "+" + Coins(steps[i]));
    ClearBidHistory();
}

void AuctionBidding::OnFrame()
{
    HudPart::Write(walletText, Coins(QorPlayerPref::Money.Get()));
    DimWhatHeCantPay();
}

void AuctionBidding::DimWhatHeCantPay() const
{
    constexpr float Dim = 0.4f;
    for (size_t i = 0; i < bidTexts.size() && i < steps.size(); ++i)
        if (const Button* bid = bidTexts[i]->Object().GetAbove<Button>(true)) {
            const bool canPay = int64_t(highestBid) + steps[i] <= QorPlayerPref::Money.Get();
            bid->Object().GetOrAdd<CanvasGroup>()->SetAlpha(canPay ? 1 : Dim);
        }
}

void AuctionBidding::ShowClock(float seconds, float ofSeconds) const
{
    HudPart::Write(timerText, fmt::format("{:.1f}", seconds));
    if (timerSlider)
        timerSlider->SetValueSilently(seconds / ofSeconds);
    if (timerFill)
        timerFill->SetColor(seconds <= Hurry ? Color(1, 0, 0, 1) : Color(0.33f, 0.8f, 0.45f, 1));
}

// The newest stands below; the oldest make room.
void AuctionBidding::AddBidHistory(std::string_view bidder, int32_t amount, bool isPlayer)
{
    highestBid = amount;
    HudPart::Write(currentBidText, Coins(amount));
    if (!bidHistoryParent || !bidHistoryTextTemplate)
        return;
    SceneObject* row = bidHistoryTextTemplate->Instantiate(bidHistoryParent.Get());
    row->FindChild("Name")->Get<Label>()->SetText(bidder);
    row->FindChild("Amount")->Get<Label>()->SetText(Coins(amount));
    if (isPlayer)
        row->Get<Picture>()->SetColor(PlayerBidColor);
    if (bidHistoryParent->ChildCount() > RowsSeen)
        bidHistoryParent->Child(0)->Destroy();
}

void AuctionBidding::ClearBidHistory()
{
    if (bidHistoryParent)
        bidHistoryParent->ForEachChild([](SceneObject& row) { row.Destroy(); });
}
