// The daily reward. The first economy's is a ladder of adverts like the others; the second one's has a step a
// day, as its profile tells, and ends for good after the last.
#pragma once

#include "store/LadderButton.h"
#include "store/LadderCounter.h"

class FreeItemsCounterDailyReward final : public LadderCounter {
    MEMBERS_BY_NAME

public:
    FreeItemsCounterDailyReward() : LadderCounter("DailyFreeRewardCounter") {}

protected:
    void StartOver() override;
};

class RewardedBtnFreeDailyReward final : public LadderButton {
    MEMBERS_BY_NAME

public:
    bool MoneyTypeReward = false, GemTypeReward = false, FreeRepairTypeReward = false,
         CarUnlockTypeReward = false;
    int32_t rewardValue = 1; // an amount, or a car of the first economy

    static bool IsOver(); // nothing is left to claim, ever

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
