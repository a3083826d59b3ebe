// One of the player's cars in the office's menu: from here he sells it, and gets to it.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string>

class Button;
class Label;
class Picture;

class MyCarElement final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> currentCar;
    Ref<Button> BtnSale;
    Ref<Label> OnSaleTxt;
    Ref<Picture> CarIco;
    Ref<Label> CarNameTxt, CarYearTxt;
    Color OnSaleTxtColor{0.071f, 0.204f, 0.361f, 1};
    Color OnSaleTxtDisabledColor{0.071f, 0.204f, 0.361f, 0.4f};
    Color SaleBtnColor, OnSaleBtnColor;
    Ref<SceneObject> toCar, toOptions; // pictures on the second button, one for each economy

    void Setup(SceneObject& car, int32_t carId);
    void CheckOnSale();
    void PutOnSale(); // or takes it off sale
    void OpenTeleportPopup();
    void BuyTeleport();
    void Teleport();

protected:
    void OnFrame() override; // others sell his cars, too

private:
    std::string year;
};
