// Buying a car from somebody in the street: what the car is like, the talk about its price, the bargain and
// the purchase. The same panel shows the details of a car that the player owns.
//
// Each concern has a file of its own, under whose name its members stand here.
#pragma once

#include "engine/core/Component.h"
#include "trading/CarDeal.h"

#include <functional>
#include <optional>
#include <string>

class CarCard;
class CarValueGain;
class ChanceDial;
class ChatControl;
class Label;
class OwnedCar;
class SellerCarSpawn;
class Slider;
struct EconReason;

namespace Hearthforge {
class CarCustomization;
class CarInfoRandomizer;
class CarSellerScript;
}

class PanelStatsChat final : public Component {
    MEMBERS_BY_NAME

public:
    // --- what the car is like (PanelStatsChat.cpp) ---------------------------------------------------------

    Ref<CarCard> card;
    Ref<SceneObject> Chat;                // with its ChatControl
    Ref<SceneObject> BgCarDamageQuestion; // what isn't known yet of a car...
    Ref<SceneObject> BgCarInspect;        // ...and the way to know it
    Ref<SceneObject> ExitCarStatsBtn;
    Ref<Label> SellerName, CarRealValueTxt, CarPrice, CarPriceName;
    Ref<CarValueGain> CarValueGainPopup;

    Ref<SceneObject> currentCar;
    Ref<Hearthforge::CarInfoRandomizer> RandomizerInfo;
    Ref<Hearthforge::CarCustomization> carcustom;
    int32_t currentCarId = 0;
    CarDeal deal;

    bool IsV2Car() const;
    void ShowStats();          // of the car that is offered
    void HideChatAndInspect(); // shows the player's own car instead, without a talk
    void ShowCarValueGain();
    void ComeDown(int32_t price); // the seller, never up again, and he remembers it

    // --- the bargain (PurchaseBargain.cpp) -----------------------------------------------------------------

    Ref<SceneObject> BargainPopup;
    Ref<Label> BargainMinPrice, BargainMaxPrice, BargainSellerPriceCard, BargainYourOffer, SavingsTxt;
    Ref<Label> ProposePriceGemsTxt, GuaranteedGemsTxt;
    Ref<Label> RefusalsLeft; // until the seller has heard enough
    Ref<ChanceDial> BargainChances;
    Ref<Slider> BargainSlider;
    Ref<SceneObject> GuaranteedRewarded, GuaranteedGems, ProposeBuyBtn, BuyBtnDiscount;
    Ref<SceneObject> GuaranteedPass; // in the place of the gems

    int32_t ProposePriceGems = 0; // that the next offer costs
    int32_t v2GuaranteedGems = 0; // that make it certain

    void OpenBargain();
    void BargainPopupHide();
    void OnSliderChanged(float v);
    void SetFromPercent(int32_t pct); // of the slider's way
    void StepOffer(int32_t percent);  // further along it
    void SaveBargainPrice();          // makes the offer

    // One that can't be refused, for a pass, for gems or for an advert.
    void CheckEnoughGemsForProposePrice();
    void ProposePriceRewarded();

    void ReduceBuyPriceRewarded();
    void SetDiscountV2(bool visible);
    void OnPanelClosedV2();

    // --- the purchase (CarPurchase.cpp) --------------------------------------------------------------------

    void BuyCar();
    void OnCarPurchasedPopupClosed();
    void HideThisGameOBject();

protected:
    void OnEnabled() override { ShowStats(); }
    void OnLateFrame() override;

private:
    ChatControl& Talk() const;
    SellerCarSpawn* V2Seller() const; // where the player is buying

    void ShowCar(SceneObject* car);
    void BeginTalk();
    void TakeUpTalkV2();

    float LowestOffer() const;
    void ShowRange(float from, int32_t asked, int32_t start);
    void ShowOffer(int32_t chance, int32_t gems);
    bool MayOffer() const;
    bool CanPayOffer() const;
    void SellOffer(int32_t gems, const EconReason& reason, const std::function<void()>& make);
    void NoteDiscount(const char* by);
    void Offer(float chance);
    void ProposePriceSuccessSutaLaSuta();
    void WatchAdvert(const char* placement, void (*reward)(PanelStatsChat&));
    bool IsTalkingAbout(const Ref<SceneObject>& car) const;
    void ReduceBuyPrice();

    void OpenBargainV2();
    void LayOutBargainButtonsV2();
    void OnSliderChangedV2(float v);
    int32_t V2ChanceFor(int32_t offer) const; // percent
    void ShowPatienceV2(const SellerCarSpawn* spot) const;
    void OfferV2(int32_t offer, bool guaranteed);
    void TakeAnswerV2();
    static int32_t DiscountPercentV2();

    int32_t PriceFor(int32_t asked) const; // what the player pays then
    void NotePurchase(OwnedCar& record);
    void OpenCarPurchased();

    std::string telemetryDiscount = "none"; // "gems" or "ad": how the price was helped

    struct AnswerV2 {
        int32_t offer = 0;
        bool isAccepted = false;
    };
    std::optional<AnswerV2> answerV2; // that the seller is about to give

    bool v2ButtonsLaidOut = false;
    Ref<Hearthforge::CarSellerScript> pendingKeySeller; // hands over the key when the popup is closed
};
