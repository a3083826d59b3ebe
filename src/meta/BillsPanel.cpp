#include "meta/BillsPanel.h"

#include "base/Rounding.h"
#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AdvancedGameManager.h"
#include "state/AudioManager.h"
#include "state/Bills.h"
#include "state/BillsServiceV2.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/Till.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

using Hearthforge::AdvancedGameManager;
using Hearthforge::AudioManager;
using Hearthforge::GameCanvas;

KIND(BillsPanel, Component)
{
    FIELD(maintenanceTxt);
    FIELD(salariesTxt);
    FIELD(taxesTxt);
    FIELD(totalTaxesTxt);
    FIELD(PayBtnTotalTxt);
    FIELD(PayBillsWarningTxt);
    FIELD(payBtn);
    FIELD(RewardBtn);
    OPERATION(PayTaxes);
    OPERATION(PayTaxesRewarded);
}

static constexpr float ClosesAfter = 0.7f; // seconds
static constexpr int32_t AdvertsForABill = 2;

static void WritePrice(const Ref<Label>& label, int32_t coins)
{
    HudPart::Write(label, Utils::FormatPrice(coins, false));
}

// --- what it shows -----------------------------------------------------------------------------------------

static std::string Warning(int32_t owed)
{
    if (owed <= 0)
        return Texts::GetOrTerm("You have no bills to pay for now, come back later!");
    const int32_t days = Bills::DaysDue();
    if (days >= Bills::DaysBorne)
        return Texts::Fill(Texts::Get("Bills Are Overdue"), fmt::to_string(days));
    return Texts::Fill(Texts::Get("Please Pay Your Bills"), fmt::to_string(Bills::DaysBorne - days));
}

void BillsPanel::Refresh()
{
    totalTaxes = std::max(Bills::Owed(), 0);
    const bool isOwing = totalTaxes > 0;
    HudPart::Write(PayBillsWarningTxt, Warning(totalTaxes));
    if (payBtn)
        payBtn->SetInteractable(isOwing);
    if (RewardBtn)
        RewardBtn->SetInteractable(isOwing && !(EconomyService::IsV2() && BillsServiceV2::AdUsed()));
    for (const Button* button : {payBtn.Get(), RewardBtn.Get()})
        if (button)
            button->Object().SetActive(isOwing);
    ShowParts();
    WritePrice(totalTaxesTxt, totalTaxes);
    WritePrice(PayBtnTotalTxt, totalTaxes);
}

void BillsPanel::ShowParts()
{
    if (EconomyService::IsV2()) {
        WritePrice(maintenanceTxt, BillsServiceV2::Rent());
        WritePrice(salariesTxt, BillsServiceV2::Insurance());
        WritePrice(taxesTxt, BillsServiceV2::Tax());
        RenameLabel(maintenanceTxt.Get(), Texts::GetOrTerm("OFFICE"));
        RenameLabel(salariesTxt.Get(), Texts::GetOrTerm("INSURANCE"));
        RenameLabel(taxesTxt.Get(), Texts::GetOrTerm("TAXES"));
        return;
    }
    const auto part = [this](float share) { return SaturateToInt32(share * float(totalTaxes)); };
    WritePrice(maintenanceTxt, part(0.2f));
    WritePrice(salariesTxt, part(0.3f));
    WritePrice(taxesTxt, part(0.5f));
}

void BillsPanel::RenameLabel(const Label* value, std::string_view caption)
{
    const SceneObject* parent = value ? value->Object().Parent() : nullptr;
    if (!parent)
        return;
    for (Label* label : parent->GetAllBelow<Label>(true)) {
        const std::string& text = label->Text();
        if (label != value && !text.empty() && !(text[0] >= '0' && text[0] <= '9'))
            return label->SetText(caption);
    }
}

// --- paying ------------------------------------------------------------------------------------------------

static void GiveExperience(int32_t paid)
{
    const int32_t experience = SaturateToInt32(GlobalFunctions::XpMultiplier * float(paid));
    AdvancedGameManager::Instance->Get(CollactableType::Experience, experience);
    if (!EconomyService::IsV2())
        GameCanvas::Instance->Show_SpendGetExperience(experience);
}

void BillsPanel::PayTaxes()
{
    const int32_t owed = Bills::Owed(), days = Bills::DaysDue();
    if (owed <= 0)
        return;
    const auto settle = [owed] {
        GiveExperience(owed);
        Bills::Settle();
    };
    if (!Hearthforge::Till::Sell(Hearthforge::Coins(owed), {"tax"}, settle))
        return;
    Telemetry::TaxesPaid(owed, "coins", days);
    Refresh();
    CloseAfterPaid();
}

void BillsPanel::PayTaxesRewarded()
{
    Telemetry::NextRewardedUnlockStep = totalRewardedWatches + 1;
    Hearthforge::Till::SellForAdvert(*this, "tax_halve",
                                     [](BillsPanel& panel) { panel.CalculateRewardedTaxes(); });
    AudioManager::Click();
}

// In the first economy one advert halves a bill, and the next one settles it.
void BillsPanel::CalculateRewardedTaxes()
{
    const int32_t owed = Bills::Owed();
    if (owed <= 0) // paid while the advert ran
        return;
    if (EconomyService::IsV2()) {
        BillsServiceV2::ApplyAdDiscount();
        return Refresh();
    }
    ++totalRewardedWatches;
    Bills::SetOwed(owed / 2);
    if (totalRewardedWatches >= AdvertsForABill || owed == 1) {
        totalRewardedWatches = 0;
        GiveExperience(owed / 2);
        Telemetry::TaxesPaid(owed, "ads", Bills::DaysDue());
        Bills::Settle();
    }
    Prefs::Save();
    Refresh();
    if (Bills::Owed() == 0)
        CloseAfterPaid();
}

void BillsPanel::CloseAfterPaid()
{
    if (IsActiveAndEnabled())
        StartRoutine(CloseMenu());
}

Routine BillsPanel::CloseMenu()
{
    co_await Wait::RealSeconds(ClosesAfter);
    GameCanvas::Instance->UpgradeMenuObj.SetActive(false);
}
