// Buying a car from somebody in the street: what the car is like, the talk about its price, the bargain and
// the purchase. The same panel shows the details of a car that the player owns.
//
// Each concern has a file of its own, under whose name its members stand here.
#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

class CarValueGain;
class ChatControl;
class ConditionDial;
class DamageMarkers;
class Label;
class Picture;
class SellerCarSpawn;
class Slider;

namespace Hearthforge {
class CarCustomization;
class CarInfoRandomizer;
class CarSellerScript;
}

class PanelStatsChat final : public Component {
    MEMBERS_BY_NAME

public:
    // --- what the car is like (PanelStatsChat.cpp) ---------------------------------------------------------

    Ref<SceneObject> currentCar;
    Ref<Hearthforge::CarInfoRandomizer> RandomizerInfo;
    Ref<Hearthforge::CarCustomization> carcustom;
    int32_t currentCarId = 0;

    void ShowStats();          // of the car that is offered
    void HideChatAndInspect(); // shows the player's own car instead, without a talk
    void ShowCarValueGain();

    // --- the bargain (PurchaseBargain.cpp) -----------------------------------------------------------------

    int32_t ProposePriceGems = 0; // that the next offer costs

    void OpenBargain();
    void BargainPopupHide();
    void OnSliderChanged(float v);
    void SetFromPercent(int32_t pct);      // of the slider's way
    void SaveBargainPrice();               // makes the offer
    void CheckEnoughGemsForProposePrice(); // makes one that can't be refused, for gems
    void ProposePriceRewarded();           // or for an advert
    void ReduceBuyPriceRewarded();
    void SetDiscountV2(bool visible);
    void OnPanelClosedV2();

    // --- the purchase (CarPurchase.cpp) --------------------------------------------------------------------

    void BuyCar();
    void OnCarPurchasedPopupClosed();
};
