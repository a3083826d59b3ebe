// The daily reward. The first economy's is a ladder of adverts like the others; the second one's has a step a
// day, as its profile tells, and ends for good after the last.
#pragma once

#include "store/LadderButton.h"
#include "store/LadderCounter.h"
#include "ui/panels/PanelHandle.h"

class FreeItemsCounterDailyReward final : public LadderCounter {
    MEMBERS_BY_NAME

public:
    Ref<Label> hint;

    FreeItemsCounterDailyReward() : LadderCounter(PeriodKey) {}

    static void Announce(PanelHandle popup);       // opens where something can be taken
    static void AnnounceNewDay(PanelHandle popup); // the same for one who is in town when it begins

protected:
    void OnStarted() override;
    void StartOver() override;

private:
    static constexpr std::string_view PeriodKey = "DailyFreeRewardCounter";
};

class RewardedBtnFreeDailyReward final : public LadderButton {
    MEMBERS_BY_NAME

public:
    bool MoneyTypeReward = false, GemTypeReward = false, FreeRepairTypeReward = false,
         CarUnlockTypeReward = false;
    int32_t rewardValue = 1; // an amount, or a car of the first economy

protected:
    void OnStarted() override;
    int32_t NextStep() const override;
    bool IsClaimable() const override;
    bool NeedsAdvert() const override;
    const char* Placement() const override { return "daily_reward"; }
    void Claim() override;

private:
    void ClaimV1() const;
    void ClaimV2() const;
    void ShowV2();
};
