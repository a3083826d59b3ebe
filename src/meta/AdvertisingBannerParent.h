// A billboard that the player can rent for his own advertising: it pays each night.
//
// In the first economy he buys it, and a better one later, and earns gems. In the second he needs only the
// level, and earns coins.
#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

class Label;
class Picture;

class AdvertisingBannerParent final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr int32_t MaxLevel = 2;

    std::string AdvertBannerName = "Advert0"; // the key of its level

    std::vector<Ref<SceneObject>> AdvertBannerObject; // its plain and its better look
    Ref<Label> renter;                                // the name of his dealership
    Ref<Label> UnlockTxt;                             // what the player can do with it
    Ref<Label> EarnTxt;
    std::vector<Ref<Label>> GemsTxt; // what it pays a day, in...
    Ref<Picture> currency;

    int32_t Level() const; // 0: it isn't his
    void CheckAdvertBanner();
    void ShowTexts();
    void CheckIfCanUpgradeBanner(); // he uses it
    void UpgradeAdvertBanner();     // and buys it in its popup

protected:
    void OnStarted() override;

private:
    void SetLevel(int32_t level);
    void UseV2();
    void OfferUpgrade();
    int32_t Cost() const;
};
