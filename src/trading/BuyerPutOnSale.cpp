#include "trading/BuyerPutOnSale.h"

#include "base/Rounding.h"
#include "economy/CarValueV2.h"
#include "economy/EconomyProfileV2.h"
#include "economy/SellNegotiationV2.h"
#include "engine/core/Members.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "meta/TutorialV2.h"
#include "player/CameraScript.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/NamesV2.h"
#include "state/PlayerStats.h"
#include "state/ServicePrices.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarInvestment.h"
#include "state/cars/OwnedCar.h"
#include "trading/AddedValue.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/ChanceDial.h"
#include "trading/DealView.h"
#include "trading/ShowroomParkingSpots.h"
#include "trading/SpawnBuyers.h"
#include "ui/Utils.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <cfloat>
#include <cmath>

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;
using Hearthforge::GameCanvas;

KIND(BuyerPutOnSale, Component)
{
    FIELD(BargainSlider);
    FIELD(BargainMinPrice);
    FIELD(BargainMaxPrice);
    FIELD(BargainYourPrice);
    FIELD(chance);
    FIELD(soonness);
    FIELD(waitText);
    FIELD(whoText);
    FIELD(CarTitle);
    FIELD(PaidName);
    FIELD(InitialCarPrice);
    FIELD(WorkPrice);
    FIELD(WorkName);
    FIELD(WorthPrice);
    FIELD(WorthName);
    FIELD(ValueNow);
    FIELD(ValueGained);
    FIELD(worthMark);
    FIELD(EarnedPrice);
    FIELD(EarnedName);
    OPERATION(SetFromPercent);
    OPERATION(SaveBargainPrice);
    OPERATION(PutOnSaleCar);
    OPERATION(ClosePanel);
}

static constexpr Color Gain{0.33f, 0.80f, 0.45f, 1}, Loss{1, 0.45f, 0.52f, 1};

// Of a car's worth. A little lower than that, as the car gathers dust until somebody comes, and no hand is
// that steady.
static constexpr float StillPaid = 0.975f, ClearlyLess = 0.95f;

static std::string Coins(double amount)
{
    return Utils::FormatPrice(SaturateToInt64(RoundHalfToEven(amount)), false);
}

static float UpToTen(float price)
{
    return std::ceil(price / 10) * 10;
}

bool BuyerPutOnSale::IsV2Car() const
{
    return EconomyService::IsV2() && RandomizerInfo && RandomizerInfo->hasV2State;
}

void BuyerPutOnSale::OnCreated()
{
    BargainSlider->SetWholeNumbers(true);
    BargainSlider->onValueChanged.Add(this, [this](float v) { OnSliderChanged(v); });
}

void BuyerPutOnSale::OnEnabled()
{
    GameCanvas* hud = GameCanvas::Instance.Get();
    currentCar = hud ? hud->CurrentSelectedCar : nullptr;
    if (!currentCar) {
        if (hud)
            hud->Hide_Panel_PutOnSale();
        return;
    }
    RandomizerInfo = currentCar->Get<CarInfoRandomizer>();
    carcustom = currentCar->Get<CarCustomization>();
    HudPart::Write(CarTitle, carcustom ? NamesV2::Car(carcustom->CarId) : "");
    OpenBargain();
    DealView::ShowBesidePlate(*currentCar);
}

void BuyerPutOnSale::OnDisabled()
{
    if (Hearthforge::CameraScript::Instance && !Object().EndsWithScene())
        Hearthforge::CameraScript::Instance->ComeBack();
}

// --- the range of prices -----------------------------------------------------------------------------------

void BuyerPutOnSale::OpenBargain()
{
    chance->Object().SetActive(!IsV2Car());
    ValueNow->Object().Parent()->SetActive(IsV2Car());
    const Range range = IsV2Car() ? PriceRangeV2() : PriceRange();
    BargainSlider->SetRange(range.least, range.most);
    const float chosen = float(RandomizerInfo->carSellingPrice);
    BargainSlider->SetValue(RandomizerInfo->isOnSale ? chosen : std::max(chosen, range.first));
    BargainMinPrice->SetText(Coins(range.least));
    BargainMaxPrice->SetText(Coins(range.most));
    MarkWorth();
    OnSliderChanged(BargainSlider->Value());
}

// From what he paid to a little more than the car is worth after his work.
BuyerPutOnSale::Range BuyerPutOnSale::PriceRange()
{
    const int32_t buyPrice = RandomizerInfo->SavedBuyPrice();
    const int32_t normal = buyPrice < 1 ? RandomizerInfo->carNormalPrice : buyPrice;
    const int32_t worth = AddedValue::WorthOf(*currentCar);

    const OwnedCar owned(carcustom->CarPrefId);
    const bool isKnown = owned.Has(CarKeys::InitialBuyPrice);
    const int32_t paid = isKnown ? owned.Get(CarKeys::InitialBuyPrice) : normal;
    InitialMinValue = isKnown ? std::max(paid, worth) : worth;
    ShowSum(paid, worth - paid);
    return {isKnown ? float(paid) : float(worth), GlobalFunctions::maxBuyerBargainMultiplier * float(worth),
            float(worth)};
}

int32_t BuyerPutOnSale::LeastForNewcomer(const SceneObject& car)
{
    if (!ServicePrices::IsV2(&car) ||
        PlayerStats::CarsSold() >= EconomyService::Profile().client.friendlySales)
        return 0;
    return SaturateToInt32(UpToTen(float(CarInvestment::CostOf(&car))));
}

// From half of what the best of its model costs to twice its value.
BuyerPutOnSale::Range BuyerPutOnSale::PriceRangeV2()
{
    RandomizerInfo->RefreshV2Value();
    const int32_t value = RandomizerInfo->carRealPriceGold;
    const OwnedCar owned(carcustom ? std::string_view(carcustom->CarPrefId) : "");
    ValueNow->SetText(Coins(value));
    ValueGained->SetText("+" + Coins(std::max(value - owned.Get(CarKeys::ValueBeforeWork, value), 0)));
    const int32_t cost = CarInvestment::CostOf(currentCar.Get());

    InitialMinValue = std::max(RandomizerInfo->v2Max / 2, LeastForNewcomer(*currentCar));
    ShowSum(RandomizerInfo->CoinsPaid(), CarInvestment::Of(currentCar.Get()));
    return {float(InitialMinValue), float(std::max(InitialMinValue + 10.0, 2.0 * value)),
            cost <= 0 ? float(Economy::CarValueV2::Round(value, 10)) : UpToTen(float(cost) * 1.1f)};
}

void BuyerPutOnSale::ShowSum(int32_t paid, int32_t work)
{
    const int32_t coins = RandomizerInfo->CoinsPaid();
    spent = coins + CarInvestment::Of(currentCar.Get());
    HudPart::Write(PaidName, Texts::GetOrTerm(IsV2Car() || coins > 0 ? "Paid" : "Price")); // of a present
    InitialCarPrice->SetText(Coins(paid));
    HudPart::Write(WorkPrice, Coins(work));
    HudPart::Write(WorthPrice, Coins(paid + work));
    WorkPrice->SetColor(IsV2Car() ? Color{} : Gain);
    HudPart::Write(WorkName, Texts::GetOrTerm(IsV2Car() ? "Services" : "Your work"));
    HudPart::Write(WorthName, Texts::GetOrTerm(IsV2Car() ? "Cost" : "Fair price"));
}

// What everybody pays without a word, also when the car has gathered dust until he comes. Asking him for more
// is up to the player, and may fail.
int32_t BuyerPutOnSale::SurelyPaid(int32_t price) const
{
    const double worth = double(RandomizerInfo->carRealPriceGold) * double(StillPaid);
    const bool isPaidAtOnce = !IsV2Car() || Economy::SellNegotiationV2::PaysListingDirectly(worth, price);
    return isPaidAtOnce ? price : BuyerPanelStatsChat::FirstOfferV2(*currentCar, worth, price);
}

void BuyerPutOnSale::OnSliderChanged(float v)
{
    BargainYourPrice->SetText(Coins(v));
    const int32_t price = SaturateToInt32(RoundHalfToEven(double(v))), paid = SurelyPaid(price);
    const double earned = double(paid) - spent;
    HudPart::Write(EarnedPrice, (earned >= 0 ? "+" : "") + Coins(earned));
    EarnedPrice->SetColor(earned >= 0 ? Gain : Loss);
    const bool givesAway = IsV2Car() && v < float(RandomizerInfo->carRealPriceGold) * ClearlyLess;
    EarnedName->SetTerm(givesAway      ? "You earn, below its worth"
                        : paid < price ? "You earn at least"
                                       : "You earn");
    if (IsV2Car())
        return;
    const float most = BargainSlider->Max(), sure = float(InitialMinValue);
    const float part = most == sure ? 0 : std::clamp((v - most) / (sure - most), 0.0f, 1.0f);
    chance->Show(SpawnBuyers::DelayAt(*RandomizerInfo, price).most > 0 ? part : 1); // a beginner never waits
    ShowWait(price);
}

// Everybody buys in the end, so the price only decides when.
void BuyerPutOnSale::ShowWait(int32_t price)
{
    struct Kind {
        float longest; // s
        const char *word, *who;
    };
    static constexpr Kind Kinds[] = {{30, "Soon", "Anybody who needs a car today."},
                                     {90, "Later", "Somebody who has compared prices."},
                                     {FLT_MAX, "Late", "Somebody who wants just this one."}};
    const SpawnBuyers::Delay delay = SpawnBuyers::DelayAt(*RandomizerInfo, price);
    constexpr float Walk = 35; // s, from the edge of town
    const float wait = (delay.least + delay.most) / 2;
    const Kind& kind =
        *std::ranges::find_if(Kinds, [wait](const Kind& each) { return wait <= each.longest; });
    const int32_t tens = int32_t(std::lround((wait + Walk) / 10)),
                  minutes = int32_t(std::lround((wait + Walk) / 60));
    soonness->SetText(Texts::GetOrTerm(kind.word));
    whoText->SetText(Texts::GetOrTerm(kind.who));
    if (SpawnBuyers::IsTooLateToCome(wait)) {
        chance->Show(0);
        soonness->SetText(Texts::GetOrTerm("Tomorrow"));
        waitText->SetText(Texts::GetOrTerm("Today it is too late."));
        whoText->SetText("");
        return;
    }
    waitText->SetText(
        tens < 6       ? Texts::Fill(Texts::GetOrTerm("in about {0} seconds"), fmt::to_string(tens * 10))
        : minutes == 1 ? Texts::GetOrTerm("in about 1 minute")
                       : Texts::Fill(Texts::GetOrTerm("in about {0} minutes"), fmt::to_string(minutes)));
}

void BuyerPutOnSale::MarkWorth()
{
    const Slider& slider = *BargainSlider;
    const float place =
        (float(RandomizerInfo->carRealPriceGold) * StillPaid - slider.Min()) / (slider.Max() - slider.Min());
    const bool isOnSlider = IsV2Car() && place >= 0 && place <= 1;
    worthMark->Object().SetActive(isOnSlider);
    if (isOnSlider)
        worthMark->SetAnchor({place, 0.5f});
}

void BuyerPutOnSale::SetFromPercent(int32_t pct)
{
    BargainSlider->SetNormalizedValue(std::clamp(float(pct) / 100, 0.0f, 1.0f));
}

// --- putting it on sale ------------------------------------------------------------------------------------

void BuyerPutOnSale::SaveBargainPrice()
{
    RandomizerInfo->SaveCarSalePrice(SaturateToInt32(BargainSlider->Value()));
}

void BuyerPutOnSale::PutOnSaleCar()
{
    if (!currentCar) {
        ClosePanel();
        return;
    }
    SaveBargainPrice();
    GameCanvas::Instance->ResetPlayerTouch();
    if (DayNightManager::Instance && DayNightManager::Instance->isDark) // it is listed when the office opens
        GameCanvas::Instance->Show_Warning_Not("Your price is kept. The car goes on sale in the morning!",
                                               true);
    else if (!RandomizerInfo->isOnSale && ShowroomParkingSpots::instance->PrepareCarForSale(*currentCar))
        List();
    GameCanvas::Instance->CurrentSelectedCar = {};
    Object().SetActive(false);
    if (SpawnBuyers* buyers = SpawnBuyers::instance.Get())
        buyers->HasCarsNeedingBuyers(); // he can call one as soon as he is free again
}

void BuyerPutOnSale::List()
{
    RandomizerInfo->PutCarOnSale();
    Deeds::Count(Deeds::CarListed);
    Telemetry::CarListed(carcustom ? carcustom->CarPrefId : "", SaturateToInt32(BargainSlider->Value()),
                         SaturateToInt32(BargainSlider->Min()), SaturateToInt32(BargainSlider->Max()),
                         BargainSlider->NormalizedValue());
    ShowroomParkingSpots::instance->AddCar(*currentCar);
    TutorialV2::OpenOfficeOnListing();
    if (SpawnBuyers* buyers = SpawnBuyers::instance.Get())
        buyers->SpawnBuyerForCar(*currentCar);
}

void BuyerPutOnSale::ClosePanel()
{
    GameCanvas::Instance->Hide_Panel_PutOnSale();
}
