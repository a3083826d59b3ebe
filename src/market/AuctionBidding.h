// What the player sees of a car that is under the hammer: its condition, the price, the clock, who has bid.
#pragma once

#include "engine/core/Component.h"

#include <string_view>
#include <vector>

class CarCard;
class Label;
class Picture;
class Slider;

class AuctionBidding final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<CarCard> card;
    Ref<Label> CarPrice, startingBidText, currentBidText, timerText, walletText;
    Ref<Slider> timerSlider;
    Ref<Picture> timerFill;
    Ref<SceneObject> bidHistoryParent, bidHistoryTextTemplate;
    Ref<SceneObject> question;        // before he leaves; it outlasts a car
    std::vector<Ref<Label>> bidTexts; // on the four buttons

    static AuctionBidding* Find(); // in the HUD, also while it is hidden

    void Show(const SceneObject& car, int32_t startingBid, const std::vector<int32_t>& newSteps);
    void ShowClock(float seconds, float ofSeconds) const;
    void AddBidHistory(std::string_view bidder, int32_t amount, bool isPlayer);
    void ClearBidHistory();

protected:
    void OnFrame() override;

private:
    void DimWhatHeCantPay() const;

    int32_t highestBid = 0;
    std::vector<int32_t> steps; // on top of it, by button
};
