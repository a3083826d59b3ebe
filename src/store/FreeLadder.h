// The first economy's ladders of free coins and free gems.
#pragma once

#include "state/CollactableType.h"
#include "store/LadderButton.h"
#include "store/LadderCounter.h"

class FreeItemsCounter final : public LadderCounter {
    MEMBERS_BY_NAME

public:
    FreeItemsCounter() : LadderCounter("DailyFreeItemsCounter") {}

protected:
    void StartOver() override;
};

class FreeItemsCounterGems final : public LadderCounter {
    MEMBERS_BY_NAME

public:
    FreeItemsCounterGems() : LadderCounter("DailyFreeGemsCounter") {}

protected:
    void StartOver() override;
};

// A step that pays coins, or gems.
class LadderStep : public LadderButton {
    MEMBERS_BY_NAME

public:
    int32_t rewardValue = 1;
    Ref<SceneObject> popupRewardAdded;

protected:
    struct Kind {
        std::string_view stepKey;
        CollactableType type;
        const char *placement, *item;
        int32_t (*scale)(int32_t v1Amount); // to the second economy
    };
    explicit LadderStep(const Kind& kind) : kind(kind) {}

    void OnStarted() override;
    int32_t NextStep() const override { return Step(kind.stepKey); }
    const char* Placement() const override { return kind.placement; }
    void Claim() override;

private:
    void ScaleV2();

    const Kind& kind;
};

class RewardedBtnFreeItem final : public LadderStep {
    MEMBERS_BY_NAME

public:
    RewardedBtnFreeItem();
};

class RewardedBtnFreeGemItem final : public LadderStep {
    MEMBERS_BY_NAME

public:
    RewardedBtnFreeGemItem();
};
