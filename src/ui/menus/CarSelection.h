// The garage of the main menu: one car on a stand, a strip of others, and a price for what isn't owned yet.
#pragma once

#include "engine/core/Component.h"
#include "ui/panels/PanelHandle.h"

#include <string>
#include <vector>

class Label;
class Rectangle;
class ScrollView;
class Slider;

class CarSelection final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<CarSelection> instance;

    int32_t MenuCurrentCar = 0; // the model on the stand
    Ref<SceneObject> MenuSpawnedCar;
    Ref<SceneObject> SpawnPoint, BuyBtn, popupCarUnlocked;
    PanelHandle NotEnoughCoinsPopup{PanelId::IapPopup};
    Ref<Label> BuyBtnPriceTxt, CarNameTxt, CarPriceTxt, TorqueNmTxt, HorsePowerTxt, PropulsionTxt;
    Ref<Slider> SliderTorqueNm, SliderHorsePower;
    Ref<SceneObject> carSelectPrefab; // a template
    Ref<SceneObject> carSelectionList, carSelectionScrollview;
    Ref<SceneObject> MyGarageBtn;
    std::vector<Ref<SceneObject>> TiersButtons; // by tier

    void ShowMyGarageCars();
    void ShowTierCars(int32_t tier);
    void BuyCar();
    void ShowCarList();  // all models
    void SpawnCarMenu(); // the model that he chose last
    void RevertToSelectedCar();
    void Select(int32_t model, const std::string& prefId); // empty: not an owned one

protected:
    void OnCreated() override { instance = this; }
    void OnStarted() override { ShowMyGarageCars(); }

private:
    void SpawnCarMenuByNbr(int32_t model, const std::string& prefId);
    void ShowCarInfo();
    void ClearCarList();
    void AddToList(int32_t model, const std::string& prefId);
    void MarkSelected() const;
    Routine SnapTo();
    void UpdateTabButtonColors(int32_t active) const;
    void TellNoMoney(int32_t price);
};
