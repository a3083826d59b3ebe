#include "state/PlayerStatsPopup.h"

#include "base/Rounding.h"
#include "economy/ProgressionV2.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprites.h"
#include "meta/Deeds.h"
#include "startup/QorPlayerPref.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/PlayerStats.h"
#include "state/Progress.h"
#include "state/VouchersV2.h"
#include "store/FreeRewards.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

KIND(PlayerStatsPopup, Component)
{
    FIELD(levelText);
    FIELD(experienceText);
    FIELD(moneyText);
    FIELD(gemsText);
    FIELD(dayText);
    FIELD(carsSoldText);
    FIELD(carsBoughtText);
    FIELD(carsInGarageText);
    FIELD(revenueText);
    FIELD(profitText);
    FIELD(bestSaleText);
    FIELD(experienceFill);
    FIELD(servicesTexts);
    FIELD(freePassTexts);
    OPERATION(Close);
}

static constexpr std::string_view ServiceKeys[] = {Deeds::Repair,       Deeds::Wash, Deeds::Inspection,
                                                   Deeds::TalkToSeller, Deeds::Tow,  Deeds::Refuelling,
                                                   Deeds::Detailing};

static constexpr Color Gain{0.32f, 0.95f, 0.15f, 1}, Loss{1, 0.3f, 0.25f, 1};

static void Set(const Ref<Label>& label, const std::string& text)
{
    if (label)
        label->SetText(text);
}

static std::string Price(int64_t amount)
{
    return Utils::FormatPrice(amount, false);
}

void PlayerStatsPopup::Refresh()
{
    ShowLevel();
    Set(moneyText, Price(QorPlayerPref::Money.Get()));
    Set(gemsText, Price(QorPlayerPref::Gems.Get()));
    Set(dayText, fmt::format("{} {}", Texts::GetOrTerm("DAY"), PlayerStats::Day()));
    Set(carsSoldText, Price(PlayerStats::CarsSold()));
    Set(carsBoughtText, Price(PlayerStats::CarsAcquired()));
    Set(carsInGarageText, Price(PlayerStats::CarsInGarage()));
    Set(revenueText, Price(PlayerStats::SalesRevenue()));
    Set(bestSaleText, Price(PlayerStats::BestSalePrice()));

    const int64_t profit = PlayerStats::SalesProfit();
    Set(profitText, (profit < 0 ? "-" : "+") + Price(std::abs(profit)));
    if (profitText)
        profitText->SetColor(profit < 0 ? Loss : Gain);

    for (size_t i = 0; i < std::min(servicesTexts.size(), std::size(ServiceKeys)); ++i) {
        int64_t uses = Deeds::Done(ServiceKeys[i]);
        if (ServiceKeys[i] == Deeds::TalkToSeller)
            uses += Deeds::Done(Deeds::TalkToBuyer);
        Set(servicesTexts[i], Price(uses));
        const bool isFirstEconomys =
            ServiceKeys[i] == Deeds::Inspection || ServiceKeys[i] == Deeds::Detailing;
        if (servicesTexts[i])
            servicesTexts[i]->Object().Parent()->SetActive(!isFirstEconomys || !EconomyService::IsV2());
    }
    if (EconomyService::IsV2())
        ShowVouchers();
    else
        ShowPasses();
}

void PlayerStatsPopup::ShowLevel()
{
    int32_t level = Progress::Level(), experience = QorPlayerPref::Experience.Get();
    double needed = std::ldexp(100.0, level);
    if (EconomyService::IsV2()) {
        const Economy::LevelProgress progress =
            Economy::ProgressionV2::FromTotal(EconomyService::Profile(), experience);
        level = progress.level;
        experience = progress.into;
        needed = progress.need;
    }
    Set(levelText, fmt::format("LV. {}", level));
    const bool isLast = needed > INT32_MAX; // no experience leads further
    Set(experienceText,
        isLast ? "MAX" : fmt::format("{} / {} XP", Price(experience), Price(SaturateToInt64(needed))));
    if (experienceFill)
        experienceFill->SetFillAmount(isLast       ? 1
                                      : needed > 0 ? float(std::clamp(experience / needed, 0.0, 1.0))
                                                   : 0);
}

void PlayerStatsPopup::ShowPasses()
{
    for (size_t kind = 0; kind < freePassTexts.size(); ++kind)
        Set(freePassTexts[kind], fmt::format("x{}", FreeRewards::Count(FreeKind(kind))));
}

// The washing and the repair pass become vouchers, a copy of the latter is for painting, and the rest goes.
void PlayerStatsPopup::ShowVouchers()
{
    if (freePassTexts.size() <= size_t(FreeKind::Repair))
        return;
    const Ref<Label>& washText = freePassTexts[size_t(FreeKind::CarWash)];
    const Ref<Label>& repairText = freePassTexts[size_t(FreeKind::Repair)];
    if (!washText || !repairText)
        return;
    if (!paintVoucherText) {
        SceneObject* wash = washText->Object().Parent();
        SceneObject* repair = repairText->Object().Parent();
        for (const Ref<Label>& text : freePassTexts)
            if (text && text != washText && text != repairText)
                text->Object().Parent()->SetActive(false);
        SceneObject* paint = repair->Instantiate(repair->Parent());
        paint->SetName("PaintV2");
        paint->SetSiblingIndex(repair->SiblingIndex() + 1);
        wash->SetSiblingIndex(paint->SiblingIndex() + 1);
        paint->FindChild("Ticket")->Get<Picture>()->SetSprite(Sprites::Named("EconomyV2/freepass_paint"));
        paintVoucherText = paint->GetBelow<Label>(true).Get();
    }
    const auto show = [](const Ref<Label>& text, VouchersV2::Kind kind) {
        Set(text, fmt::format("x{}", VouchersV2::Count(kind)));
    };
    show(repairText, VouchersV2::Kind::Repair);
    show(paintVoucherText, VouchersV2::Kind::Paint);
    show(washText, VouchersV2::Kind::Wash);
}

void PlayerStatsPopup::Close()
{
    Object().SetActive(false);
    if (Hearthforge::AudioManager::Instance)
        Hearthforge::AudioManager::Instance->Play_ButtonClick();
}
