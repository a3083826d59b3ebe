// The second economy's offer of the day: a car with coins and gems. Six deals take turns, and the car is the
// same all day for one save.
#pragma once

#include "startup/Analytics/EconReason.h"
#include "store/OfferPopupV2.h"

#include <vector>

class DealOfDayV2 final : public OfferPopupV2 {
    MEMBERS_BY_NAME

public:
    struct Deal {
        std::string_view id;
        std::vector<std::string_view> cars; // one of them
        int32_t coins, gems;
    };
    static const std::vector<Deal> Deals;
    static constexpr int32_t MaxPerDay = 3;

    static int32_t Today(); // days since 1970, UTC
    static const Deal& TodaysDeal();
    static int32_t BoughtToday();
    static std::string_view PickCar(const Deal& deal); // another one after each purchase
    static bool Eligible();

    static bool IsDeal(std::string_view id);
    static void AtSessionStart();
    static void Grant(std::string_view id, const EconReason& reason);

    DealOfDayV2() : OfferPopupV2("deal_of_day") {}

protected:
    void OnShown() override;
    void Buy() override;

private:
    bool Build(const Deal& deal, std::string_view model);

    static Ref<DealOfDayV2> instance;
    std::string_view car;
};
