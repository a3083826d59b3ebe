// Offers the car under a market's tent: for gems, cheaper after an advert, and with the odds of what it may
// be.
#pragma once

#include "engine/core/Component.h"

class Label;
class SealedTentV2;

class SealedCarPopupV2 final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> priceText, priceGuide, oddsText;
    Ref<SceneObject> adButton, oddsPanel;
    Ref<SealedTentV2> shown;
    bool adDiscount = false; // earned in this opening
    bool boughtNow = false;

    static SealedCarPopupV2* Find(); // in the HUD, also while it is hidden

    void OpenFor(SealedTentV2& tent);
    int32_t PriceNow() const; // gems
    void Buy();
    void WatchAd();
    void ToggleOdds();
    void Close();

private:
    void RefreshPrice() const;
    std::string Odds() const;

    int32_t openings = 0; // an advert counts for the one in which it began
};
