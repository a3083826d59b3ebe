// The panel in which the player says what he asks for one of his cars, and puts it on sale.
#pragma once

#include "engine/core/Component.h"

class ChanceDial;
class Label;
class Rectangle;
class Slider;

namespace Hearthforge {
class CarCustomization;
class CarInfoRandomizer;
}

class BuyerPutOnSale final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> currentCar;
    Ref<Hearthforge::CarInfoRandomizer> RandomizerInfo;
    Ref<Hearthforge::CarCustomization> carcustom;
    Ref<Slider> BargainSlider; // what he asks
    Ref<Label> BargainMinPrice, BargainMaxPrice, BargainYourPrice;
    Ref<ChanceDial> chance;                 // of a quick sale: the second economy says nothing about it
    Ref<Label> soonness, waitText, whoText; // beside it: when somebody comes, and who
    int32_t InitialMinValue = 0;            // up to here the first one is sure of it

    // What it has cost him, and what he earns at this price.
    Ref<Label> CarTitle, PaidName, InitialCarPrice, WorkPrice, WorkName, WorthPrice, WorthName, EarnedPrice,
        EarnedName;
    // In the second economy, which shows no chance, but what the car is worth and has gained by his work.
    Ref<Label> ValueNow, ValueGained;
    Ref<Rectangle> worthMark; // on the slider: up to here whoever comes pays the price at once

    static int32_t LeastForNewcomer(const SceneObject& car); // who can't sell at a loss; 0 for anybody else

    bool IsV2Car() const;
    void OpenBargain();
    void OnSliderChanged(float v);
    void SetFromPercent(int32_t pct); // of the slider's way
    void SaveBargainPrice();
    void PutOnSaleCar();
    void ClosePanel();

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct Range {
        float least = 0, most = 0, first = 0;
    };
    Range PriceRange();
    Range PriceRangeV2();
    void ShowSum(int32_t paid, int32_t work);
    int32_t SurelyPaid(int32_t price) const;
    void ShowWait(int32_t price);
    void MarkWorth();
    void List();

    int32_t spent = 0; // on the car and for it
};
