// The panel in which the player says what he asks for one of his cars, and puts it on sale.
#pragma once

#include "engine/core/Component.h"

class Label;
class Picture;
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
    Ref<Picture> BargainChancesCircleGreen;
    Ref<Label> BargainChancesPercent; // its parent is hidden where there is no such chance
    Ref<Label> InitialCarPrice;       // what he paid
    int32_t InitialMinValue = 0;      // up to here it is sure to be sold

    bool IsV2Car() const;
    void OpenBargain();
    void SetFromPercent(int32_t pct); // of the slider's range
    void SaveBargainPrice();
    void PutOnSaleCar();
    void ClosePanel();

protected:
    void OnEnabled() override;
};
