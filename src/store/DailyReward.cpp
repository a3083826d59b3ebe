#include "store/DailyReward.h"

#include "economy/CarCatalogV2.h"
#include "economy/EconomyProfileV2.h"
#include "engine/core/Members.h"
#include "engine/prefs/Stored.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprites.h"
#include "meta/CountersV2.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/WheelTokensV2.h"
#include "store/FreeRewards.h"
#include "store/GiftCar.h"
#include "store/OfferTime.h"
#include "store/StoreNotice.h"
#include "ui/Utils.h"
#include "ui/panels/PopupQueue.h"

#include <fmt/format.h>

#include <algorithm>

KIND(FreeItemsCounterDailyReward, LadderCounter)
{
    FIELD(hint);
}
KIND(RewardedBtnFreeDailyReward, LadderButton)
{
    FIELD(MoneyTypeReward);
    FIELD(GemTypeReward);
    FIELD(FreeRepairTypeReward);
    FIELD(CarUnlockTypeReward);
    FIELD(rewardValue);
}

using Hearthforge::AdvancedGameManager;

static constexpr std::string_view V1Step = "FreeItemNbrDailyReward", V2Step = "v2_daily_step";
static constexpr Stored<bool> V2Ready{"v2_daily_ready"};

// --- the second economy's steps ----------------------------------------------------------------------------

namespace {

struct Reward {
    std::string kind, value; // "coins:4000"

    int32_t Amount() const { return std::atoi(value.c_str()); }
    SpritePtr Picture() const
    {
        if (kind == "car") {
            const Economy::CarModelDefV2* model =
                Economy::CarCatalogV2::FindById(EconomyService::Catalog(), value);
            return model ? Hearthforge::CarsInfo::PictureOf(model->ourCarId) : nullptr;
        }
        return Sprites::Named(kind == "coins" ? "iap_coin2" : kind == "gems" ? "gem" : "wheel_token");
    }
    std::string Text() const
    {
        if (kind == "car")
            return Texts::GetOrTerm("CAR");
        return kind == "spin" ? Texts::GetOrTerm("TOKEN") : Utils::FormatPrice(Amount(), false);
    }
};

const std::vector<std::string>& Rewards()
{
    return EconomyService::Profile().daily.rewards;
}

Reward RewardOf(int32_t step)
{
    const std::string entry = step >= 0 && size_t(step) < Rewards().size() ? Rewards()[size_t(step)] : "";
    const size_t colon = entry.find(':');
    if (colon == std::string::npos || colon == 0)
        return {entry, ""};
    return {entry.substr(0, colon), entry.substr(colon + 1)};
}

bool HasV2Steps()
{
    return size_t(std::max(Prefs::GetInt(V2Step), 0)) < Rewards().size();
}

}

void FreeItemsCounterDailyReward::Announce(PanelHandle popup)
{
    constexpr int32_t V1Steps = 5;
    const bool isLeft =
        EconomyService::IsV2() ? V2Ready.Get() && HasV2Steps() : Prefs::GetInt(V1Step) < V1Steps;
    if (isLeft)
        PopupQueue::Show(popup);
    else
        AnnounceNewDay(popup);
}

void FreeItemsCounterDailyReward::AnnounceNewDay(PanelHandle popup)
{
    const int64_t end = PeriodEnd(PeriodKey);
    if (end < 0) // the first day begins unseen
        OfferTime::Set(PeriodKey, OfferTime::Now() + OfferTime::Day);
    else if (end <= OfferTime::Now() && (!EconomyService::IsV2() || HasV2Steps()))
        PopupQueue::Show(popup);
}

// The first economy's steps are adverts, all of them within a day.
void FreeItemsCounterDailyReward::OnStarted()
{
    if (!EconomyService::IsV2())
        hint->SetTerm("One video, one step. Every step gives more.");
}

void FreeItemsCounterDailyReward::StartOver()
{
    if (!EconomyService::IsV2())
        Prefs::Delete(V1Step);
    else
        V2Ready.Set(true);
}

int32_t RewardedBtnFreeDailyReward::NextStep() const
{
    return Step(EconomyService::IsV2() ? V2Step : V1Step);
}

bool RewardedBtnFreeDailyReward::IsClaimable() const
{
    return LadderButton::IsClaimable() && (!EconomyService::IsV2() || V2Ready.Get());
}

bool RewardedBtnFreeDailyReward::NeedsAdvert() const
{
    return !EconomyService::IsV2() || FreeItemId == 0;
}

void RewardedBtnFreeDailyReward::Claim()
{
    if (!EconomyService::IsV2())
        ClaimV1();
    else if (IsClaimable())
        ClaimV2();
    if (FreeItemscounter)
        FreeItemscounter->RefreshAllButtons();
}

void RewardedBtnFreeDailyReward::ClaimV1() const
{
    const EconReason reason{"daily_reward", "day_" + fmt::to_string(FreeItemId)};
    Advance(V1Step);
    if (MoneyTypeReward) {
        AdvancedGameManager::Get(CollactableType::Money, rewardValue, reason);
        StoreNotice::Tell("Free Money Received!", true);
    }
    if (GemTypeReward) {
        AdvancedGameManager::Get(CollactableType::Gems, rewardValue, reason);
        StoreNotice::Tell("Free Gems Received!", true);
    }
    if (FreeRepairTypeReward) {
        FreeRewards::Add(FreeKind::Repair, rewardValue);
        StoreNotice::Tell("+1 Free Car Repair Added!", true);
    }
    if (CarUnlockTypeReward) {
        GiftCar::Give(rewardValue, "daily_reward");
        StoreNotice::Tell("You Received a brand new Car!", true);
    }
}

void RewardedBtnFreeDailyReward::ClaimV2() const
{
    const EconReason reason{"daily_reward", "day_" + fmt::to_string(FreeItemId)};
    const Reward reward = RewardOf(FreeItemId);
    Advance(V2Step);
    V2Ready.Set(false);
    CountersV2::Add(CountersV2::DailyClaims, 1);
    if (reward.kind == "coins")
        AdvancedGameManager::Get(CollactableType::Money, reward.Amount(), reason);
    else if (reward.kind == "gems")
        AdvancedGameManager::Get(CollactableType::Gems, reward.Amount(), reason);
    else if (reward.kind == "spin")
        WheelTokensV2::Add(std::max(reward.Amount(), 1), reason);
    else if (reward.kind == "car") {
        GiftCar::GiveV2(reward.value, "daily_reward", "daily_car");
        StoreNotice::Tell("You Received a brand new Car!", true);
    }
    StoreNotice::Tell("Daily bonus received!", true);
}

void RewardedBtnFreeDailyReward::OnStarted()
{
    if (EconomyService::IsV2())
        ShowV2();
    else
        Object().FindPath("Which day")->SetActive(false);
    RefreshButton();
}

void RewardedBtnFreeDailyReward::ShowV2()
{
    if (size_t(FreeItemId) >= Rewards().size())
        return Object().SetActive(false);
    const Reward reward = RewardOf(FreeItemId);
    for (Label* label : Object().GetAllBelow<Label>(true)) {
        std::string digits = label->Text();
        std::erase_if(digits, [](char c) { return c == '.' || c == ',' || c == ' '; });
        if (!digits.empty() && std::ranges::all_of(digits, [](char c) { return c >= '0' && c <= '9'; }))
            label->SetText(reward.Text());
    }
    const SpritePtr picture = reward.Picture();
    for (Picture* each : Object().GetAllBelow<Picture>(true))
        if (picture && each->Object().Name() == "coinImg")
            each->SetSprite(picture);
}
