// What the night has brought, and what the day before was worth.
#include "economy/EconomyProfileV2.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/LayoutPass.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "meta/TutorialV2.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AdvancedGameManager.h"
#include "state/BillboardsV2.h"
#include "state/BuildingGains.h"
#include "state/EconomyService.h"
#include "state/Progress.h"
#include "state/VouchersV2.h"
#include "store/FreeRewards.h"
#include "ui/Utils.h"
#include "ui/panels/PopupQueue.h"

#include <fmt/format.h>

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(SleepingPopup);
    FIELD(SleepingTotalCarsSold);
    FIELD(SleepingTotalPrice);
    FIELD(SleepingDealershipPassivePrice);
    FIELD(SleepingDealershipFreeNegociations);
    FIELD(SleepingDealershipFreeRepairs);
    FIELD(SleepingHouseCarWash);
    FIELD(SleepingHouseInspections);
    FIELD(SleepingDealershipPassivePriceTxt);
    FIELD(SleepingDealershipFreeNegociationsTxt);
    FIELD(SleepingDealershipFreeRepairsTxt);
    FIELD(SleepingHouseCarWashTxt);
    FIELD(SleepingHouseInspectionsTxt);
}

namespace Hearthforge {

static void ShowGift(const Ref<SceneObject>& row, const Ref<Label>& text, int32_t count)
{
    if (count <= 0)
        return;
    HudPart::Write(text, fmt::format("+{}", count));
    HudPart::Show(row, true);
}

static void Give(FreeKind pass, int32_t count, const Ref<SceneObject>& row, const Ref<Label>& text)
{
    if (count > 0)
        FreeRewards::Add(pass, count);
    ShowGift(row, text, count);
}

// The worker's pay, below the gifts; without it these have more room.
static void ShowWorker(const Ref<SceneObject>& popup, int32_t salary, int32_t pieces)
{
    SceneObject* row = popup ? popup->FindPath("SafeArea/BGPopup/Bonuses/HomelessSalary").Get() : nullptr;
    if (!row)
        return;
    const bool hasWorked = pieces > 0 || salary > 0;
    row->SetActive(hasWorked);
    if (SceneObject* text = row->FindPath("Offer/HomelessSalaryTxt"))
        text->Get<Label>()->SetText("-" + Utils::FormatPrice(salary, false));
    if (LineLayout* rows = row->Parent()->Get<LineLayout>()) {
        rows->spacing = hasWorked ? 16 : 44;
        LayoutPass::Mark(rows->Object());
    }
}

static void ShowPaintVouchers(const Ref<SceneObject>& popup, int32_t count)
{
    SceneObject* row = popup ? popup->FindPath("SafeArea/BGPopup/Bonuses/HousePaint").Get() : nullptr;
    if (row)
        ShowGift(row, row->FindPath("Amount")->Get<Label>(), count);
}

void GameCanvas::Show_Panel_Sleeping(int32_t homelessSalary, int32_t homelessPieces)
{
    for (const Ref<SceneObject>& row :
         {SleepingDealershipPassivePrice, SleepingDealershipFreeNegociations, SleepingDealershipFreeRepairs,
          SleepingHouseCarWash, SleepingHouseInspections})
        HudPart::Show(row, false);
    ShowWorker(SleepingPopup, homelessSalary, homelessPieces);
    if (EconomyService::IsV2())
        return ShowSleepingV2();

    const BuildingGains::OfficeNight dealership =
        BuildingGains::NightAtOffice(Progress::DealershipLevel.Get());
    const BuildingGains::HouseNight house = BuildingGains::NightAtHouse(Progress::HouseLevel.Get());
    PayIncome(dealership.coins,
              {"passive_income", fmt::format("dealership_l{}", Progress::DealershipLevel.Get())});
    Give(FreeKind::Negotiation, dealership.negotiations, SleepingDealershipFreeNegociations,
         SleepingDealershipFreeNegociationsTxt);
    Give(FreeKind::Repair, dealership.repairs, SleepingDealershipFreeRepairs,
         SleepingDealershipFreeRepairsTxt);
    Give(FreeKind::CarWash, house.washes, SleepingHouseCarWash, SleepingHouseCarWashTxt);
    Give(FreeKind::Inspection, house.inspections, SleepingHouseInspections, SleepingHouseInspectionsTxt);
    PopupQueue::Show(SleepingPopup.Get());
    ShowDaySales();
    OfferNightAdvert();
}

void GameCanvas::ShowSleepingV2()
{
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    const Economy::OfficeLevel& office = profile.Office(Progress::DealershipLevel.Get());
    const Economy::HomeLevel& home = profile.Home(Progress::HouseLevel.Get());
    VouchersV2::Add(VouchersV2::Kind::Repair, office.repairVouchers, {"passive_income", "office_vouchers"});
    VouchersV2::Add(VouchersV2::Kind::Wash, home.washVouchers, {"passive_income", "house_vouchers"});
    VouchersV2::Add(VouchersV2::Kind::Paint, home.paintVouchers, {"passive_income", "house_vouchers"});
    ShowGift(SleepingDealershipFreeRepairs, SleepingDealershipFreeRepairsTxt, office.repairVouchers);
    ShowGift(SleepingHouseCarWash, SleepingHouseCarWashTxt, home.washVouchers);
    ShowPaintVouchers(SleepingPopup, home.paintVouchers);

    const int32_t income = BillboardsV2::NightIncome();
    PayIncome(income, {"banner_income", "banner"});
    Deeds::Count(CountersV2::BillboardIncome, income);
    if (!TutorialV2::SkipsFirstNightSummary())
        PopupQueue::Show(SleepingPopup.Get());
    ShowDaySales();
    if (!TutorialV2::Active())
        OfferNightAdvert();
}

void GameCanvas::PayIncome(int32_t coins, const EconReason& reason)
{
    if (coins <= 0)
        return;
    HudPart::Write(SleepingDealershipPassivePriceTxt, Utils::FormatPrice(coins, false));
    HudPart::Show(SleepingDealershipPassivePrice, true);
    AdvancedGameManager::Instance->Get(CollactableType::Money, coins, reason);
}

// Over what the night has brought, if there is any.
static void ShowHeading(const Ref<SceneObject>& popup)
{
    SceneObject* heading = popup ? popup->FindPath("Plate/Overnight").Get() : nullptr;
    const SceneObject* gifts = popup ? popup->FindPath("SafeArea/BGPopup/Bonuses").Get() : nullptr;
    if (!heading || !gifts)
        return;
    bool hasGifts = false;
    gifts->ForEachChild([&](const SceneObject& gift) { hasGifts |= gift.IsActiveItself(); });
    heading->SetActive(hasGifts);
}

void GameCanvas::ShowDaySales()
{
    ShowHeading(SleepingPopup);
    HudPart::Write(SleepingTotalCarsSold, fmt::to_string(Progress::SoldToday.Get()));
    HudPart::Write(SleepingTotalPrice, Utils::FormatPrice(Progress::RevenueToday.Get(), false));
    Progress::SoldToday.Set(0);
    Progress::RevenueToday.Set(0);
    Prefs::Save();
}

void GameCanvas::OfferNightAdvert()
{
    Telemetry::NextInterstitialPlacement = "int_sleep";
    try {
        QorSegmentation::ShowInterstitialAdIfNeeded({});
    } catch (const std::exception&) {
        Clock::SetScale(1);
        Log::Error("nativeAdLoading Screen Failed");
    }
}

}
