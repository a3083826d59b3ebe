// The talk with somebody who buys one of the player's cars: the car's figures, the chat, the bargain about
// its price, and the sale.
#pragma once

#include "engine/core/Component.h"
#include "engine/ui/Sprite.h"

#include <string_view>

class BuyerChatControl;
class Label;
class Picture;
class Slider;

namespace Hearthforge {
class BuyerController;
class CarCustomization;
class CarInfoRandomizer;
}

class BuyerPanelStatsChat final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> currentBuyer; // none: he has bought it
    Ref<SceneObject> currentCar;
    Ref<Hearthforge::CarInfoRandomizer> RandomizerInfo;
    Ref<Hearthforge::CarCustomization> carcustom;
    Ref<SceneObject> Chat;

    // The bargain
    Ref<SceneObject> BargainPopup;
    Ref<Slider> BargainSlider;

    bool IsV2Car() const;
    BuyerChatControl* BuyerChat() const;

    void ShowStats();
    void OpenBargain();
    void SetFromPercent(int32_t pct); // of the slider's range
    void SaveBargainPrice();          // proposes it
    void IncreaseSellPriceRewarded();

    void SellCar();
    void OnCarSoldPopupClosed();
    static void RemoveCarFromGarage(std::string_view carToken); // by its id: it isn't the player's any more
};
