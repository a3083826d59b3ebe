// The billboards of the scene.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class AdvertisingBannerParent;

class AdvertisingBannerSpots final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<AdvertisingBannerSpots> instance;

    std::vector<Ref<AdvertisingBannerParent>> advertisingBannerParents;

protected:
    void OnCreated() override { instance = this; }
};
