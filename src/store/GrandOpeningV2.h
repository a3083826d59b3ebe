// A one-time welcome for new dealers of the second economy: a car as new, coins and no more adverts, for
// gems. It costs less during its first day.
#pragma once

#include "startup/Analytics/EconReason.h"
#include "store/OfferPopupV2.h"

class GrandOpeningV2 final : public OfferPopupV2 {
    MEMBERS_BY_NAME

public:
    static constexpr std::string_view CarModel = "bolton_hauler";
    static constexpr int32_t Coins = 16000, PriceDiscounted = 1600, PriceFull = 2400; // the prices in gems
    static constexpr int32_t DiscountHours = 24;

    static bool Bought();
    static bool Eligible();
    static int64_t SecondsLeft(); // of the discount
    static int32_t PriceNow();

    static void AtTutorialEnd();
    static void AtSessionStart();

    GrandOpeningV2() : OfferPopupV2("grand_opening") {}

protected:
    void OnShown() override;
    void Refresh() override;
    void Buy() override;

private:
    static void Queue(const char* why);
    static void Grant(const EconReason& reason);
    bool Build();

    static Ref<GrandOpeningV2> instance;
    static bool shownThisSession;

    Ref<SceneObject> discountStar, oldPrice;
    Ref<Label> timerText, priceText;
    int32_t price = PriceFull; // as it is shown, and charged
};
