// The billboards of the scene.
#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

class Label;

class AdvertisingBannerParent final : public Component {
    MEMBERS_BY_NAME

public:
    std::string AdvertBannerName; // its key in the save, above 0 once the player rents it

    std::vector<Ref<SceneObject>> AdvertBannerObject; // its plain and its better look
    Ref<Label> UnlockTxt;
    Ref<Label> EarnTxt;
    std::vector<Ref<Label>> GemsTxt; // a day

    void CheckIfCanUpgradeBanner(); // the player looks after it
    void UpgradeAdvertBanner();
};

class AdvertisingBannerSpots final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<AdvertisingBannerSpots> instance;

    std::vector<Ref<AdvertisingBannerParent>> advertisingBannerParents;

protected:
    void OnCreated() override { instance = this; }
};
