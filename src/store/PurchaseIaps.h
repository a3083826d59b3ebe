// Hands over what the first economy's store sells, on each of its pages and offers. Until somebody has bought
// anything, a purchase counts double.
#pragma once

#include "engine/core/Component.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class PurchaseIaps final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> IapSuccessPopup;
    std::vector<Ref<SceneObject>> MultiplierObjects; // that announce the doubled purchase
    Ref<SceneObject> privacyPolicy, termsOfUse;      // ways to the publisher's pages, where he has any
    int32_t multiplier = 1;                          // as long as the page is open

    static void Ensure(); // orders are taken, also while no page is there

    void HideThis();
    void HideThisWithDelay();
    void HideProPack(); // and offers the next one

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct Grant {
        const char* item;
        int32_t coins = 0, gems = 0;
        bool isProduct = false;   // that the store sells
        bool isMultiplied = true; // the first time
        std::vector<int32_t> unlocked = {}, cars = {};
        bool closesPage = false;
    };
    static const std::vector<Grant> Grants;

    void Buy(std::string_view item);
    void Credit(const Grant& grant) const;
    void RemoveAllAds() const;
    void SettleMultiplier();
    void ScaleV2Labels();

    std::string telemetryOfferId; // of the offer that is open; empty: none
    double telemetryShownAt = 0;
    bool telemetryOfferBought = false;
    bool v2LabelsScaled = false;
};
