// A car that can be bought on the laptop. The second economy's offers have the same row, and fill it
// themselves.
#pragma once

#include "market/CarListElement.h"

class Button;
class OnlineCarList;

class OnlineCarListElement final : public CarListElement {
    MEMBERS_BY_NAME

public:
    Ref<Button> BuyBtn;
    Ref<Button> AdDiscountBtnV2;    // hidden in the first economy, as is the next one
    Ref<Label> FullPriceV2;         // struck out, above what a discount has left of it
    Ref<SceneObject> car_container; // the car, once it is bought
    Ref<OnlineCarList> list;        // none, and no slot: a row that stands for itself
    int32_t slot = -1;

    static int32_t OnlinePrice(int32_t carId);
    static int32_t RandomCarId();

    void Show(OnlineCarList& owner, int32_t index, int32_t carId, int32_t condition, int32_t rating);
    void Apply(int32_t carId, int32_t condition, int32_t rating);
    void ShowPrice(int32_t coins);
    void BuyCar();

protected:
    void OnStarted() override;

private:
    void Hide();
};
