// The talk with somebody who buys one of the player's cars: the car's figures, the chat, the bargain about
// its price, and the sale.
//
// Each concern has a file of its own, under whose name its members stand here.
#pragma once

#include "engine/core/Component.h"
#include "trading/CarDeal.h"

#include <string>
#include <string_view>

class BuyerChatControl;
class CarCard;
class CarValueGain;
class ChanceDial;
class Label;
class Picture;
class Slider;

namespace CarTrade {
struct Sale;
}

namespace Hearthforge {
class BuyerController;
class CarCustomization;
class CarInfoRandomizer;
}

class BuyerPanelStatsChat final : public Component {
    MEMBERS_BY_NAME

public:
    // --- what the buyer sees (BuyerPanelStatsChat.cpp) -----------------------------------------------------

    Ref<SceneObject> currentBuyer; // none once the car is his
    Ref<SceneObject> currentCar;
    Ref<Hearthforge::CarInfoRandomizer> RandomizerInfo;
    Ref<Hearthforge::CarCustomization> carcustom;
    int32_t currentCarId = 0;
    CarDeal deal;

    Ref<SceneObject> Chat;
    Ref<CarCard> card; // which car it is, and its condition
    Ref<Label> CarPrice, CarRealValueTxt, CarRealValueName, CarRepairTotalTxt;
    Ref<CarValueGain> CarValueGainPopup;
    Ref<SceneObject> LeaveQuestion; // a buyer who is sent home doesn't come again

    bool IsV2Car() const;
    BuyerChatControl& BuyerChat() const;
    void ShowStats();
    int32_t TelemetryInvested() const; // coins, since he bought the car

    // Of whoever comes in the second economy, if that is what the player asks.
    static int32_t FirstOfferV2(const SceneObject& car, double worth, int32_t listing);

    // --- the bargain (SaleBargain.cpp) ---------------------------------------------------------------------

    Ref<SceneObject> BargainPopup;
    Ref<Slider> BargainSlider;
    Ref<ChanceDial> chance;
    Ref<Label> BargainMinPrice, BargainBuyerOfferCard, BargainMaxPrice, BargainYourOffer, BargainProfitsTxt;
    Ref<Label> RefusalsLeft; // until he has heard enough

    void OpenBargain();
    void OnSliderChanged(float v);
    void SetFromPercent(int32_t pct); // of the slider's way
    void SaveBargainPrice();          // proposes it
    void BargainPopupHide();
    void IncreaseSellPriceRewarded();

    // --- the sale (CarSale.cpp) ----------------------------------------------------------------------------

    Ref<SceneObject> CarSoldPopup;
    Ref<Picture> CarSoldImage;
    Ref<Label> CarSoldName, CarSoldPrice, CarSoldProfit, CarSoldXPGain, CarSoldGems;

    void SellCar();
    void OnCarSoldPopupClosed();
    static void RemoveCarFromGarage(std::string_view carToken); // by its id: it isn't the player's any more

protected:
    void OnCreated() override;
    void OnEnabled() override { ShowStats(); }
    void OnFrame() override;

private:
    void PrepareOfferV2();

    float Chance(float price) const;
    int32_t ChancePercentV2(float price) const;
    std::string Patience() const;

    bool CanSell() const;
    void OpenCarSellPopup(const CarTrade::Sale& sale);

    bool isAboutCar = false;
    int32_t conversations = 0; // so that nothing from an earlier one is taken for this one's
    bool telemetryAdBoost = false;
    Ref<Hearthforge::BuyerController> pendingCelebrant; // pays when the popup is closed
    int32_t pendingSalePrice = 0;
};
