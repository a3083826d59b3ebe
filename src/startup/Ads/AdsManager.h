// Adverts that fill the screen: between two things, or watched for a reward.
#pragma once

#include "engine/core/Component.h"

#include <functional>

class AdsManager final : public Component {
    MEMBERS_BY_NAME

public:
    enum class RewardAdType : int32_t { Gameplay };

    static AdsManager& Instance(); // made on first use; it outlives all scenes

    void ShowRewarded(RewardAdType type, std::function<void(bool)> action); // true: the reward is earned

private:
    static Ref<AdsManager> instance;
};
