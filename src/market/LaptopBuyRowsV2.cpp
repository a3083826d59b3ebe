// How the laptop shows the second economy's cars: the first one's row, with what only these have.
#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "engine/content/Content.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "market/LaptopBuyV2.h"
#include "market/OnlineCarListElement.h"
#include "market/OrdersV2.h"
#include "state/EconomyService.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

using Economy::LaptopCarV2;

static constexpr Color DiscountGreen{0.137f, 0.525f, 0.247f, 1};
static constexpr Color RefusedRed{0.66f, 0.16f, 0.2f, 1};
static constexpr float ShortestBar = 0.05f;

static int32_t Percent(double part)
{
    return SaturateToInt32(RoundHalfToEven(part * 100));
}

static void Replace(Button& button, const LaptopBuyV2::Done& click)
{
    button.onClick.Clear();
    button.onClick.Add(Ref<Referable>(&button), click);
}

static void ShowDiscount(const OnlineCarListElement& row, int32_t fullPrice)
{
    row.CarPriceTxt->SetColor(DiscountGreen);
    row.CarPriceTxt->Object().SetActive(true);
    row.FullPriceV2->SetText(Utils::FormatPrice(fullPrice, false));
    row.FullPriceV2->Object().SetActive(true);
}

static void OfferDiscount(const OnlineCarListElement& row, int32_t i, const LaptopBuyV2::Done& refill)
{
    Button& button = *row.AdDiscountBtnV2;
    button.Object().GetBelow<Label>(true)->SetText(
        fmt::format("-{}%", Percent(EconomyService::Profile().laptop.adDiscount)));
    Replace(button, [i, refill] { LaptopBuyV2::WatchDiscount(i, refill); });
    button.Object().SetActive(true);
}

static void Show(OnlineCarListElement& row, const LaptopCarV2& offer, int32_t i)
{
    const int32_t condition = Percent(offer.car.state.Condition());
    row.ShowModel(offer.car.model->ourCarId);
    row.ShowPrice(LaptopBuyV2::PriceNow(offer, i));
    row.CarConditionTxt->SetText(fmt::format("{}%", condition));
    row.CarRatingTxt->SetText(Texts::Get("V2_LaptopNeedsRepair", "needs repairs"));
    row.CarRatingSlider->SetFillAmount(std::max(float(condition) / 100, ShortestBar));
}

// The row doesn't tell how far a car has been driven: who bought one for his client could be refused.
static void ShowWanted(const SceneObject& row, const Economy::MarketCarV2& car)
{
    const auto order = OrdersV2::Current();
    if (!order || order->modelId != car.model->id)
        return;
    SceneObject& sign = *row.FindChild("Wanted");
    Label& text = *sign.GetBelow<Label>(true);
    if (OrdersV2::AsksFor(car)) {
        text.SetText(Texts::Fill(Texts::GetOrTerm("Special client pays about {0}"),
                                 Utils::FormatPrice(OrdersV2::UsualPayout(*order), false)));
    } else {
        text.SetText(Texts::GetOrTerm("Too many km for your special client"));
        sign.GetBelow<Picture>(true)->SetColor(RefusedRed);
    }
    sign.SetActive(true);
}

void LaptopBuyV2::Fill(SceneObject& content, const Done& refill, const Done& bought)
{
    content.ForEachChild([](SceneObject& row) { row.Destroy(); });
    const std::vector<LaptopCarV2> cars = Cars();
    for (int32_t i = 0; i < int32_t(cars.size()); ++i) {
        if (Bought(i))
            continue;
        const LaptopCarV2& offer = cars[size_t(i)];
        SceneObject* object = Content::Template("dealerships/OnlineCar")->Instantiate(&content);
        object->SetName(fmt::format("LaptopCarV2_{}", i));
        OnlineCarListElement& row = *object->Get<OnlineCarListElement>();
        row.SetEnabled(false); // it would offer a car of the first economy
        Show(row, offer, i);
        ShowWanted(*object, offer.car);
        if (Discounted(i))
            ShowDiscount(row, offer.Price());
        else
            OfferDiscount(row, i, refill);
        Replace(*row.BuyBtn, [i, refill, bought] {
            if (!Buy(i))
                return;
            refill();
            bought();
        });
    }
}

void LaptopBuyV2::WireRefresh(Button& refresh, const Done& refill)
{
    refresh.Object().SetActive(true);
    Replace(refresh, [refill] { Refresh(refill); });
}
