// The list of what has made a car worth more in the first economy, a row a reason; rows that add nothing are
// hidden.
#pragma once

#include "engine/core/Component.h"

class Label;

class CarValueGain final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> CarRepairDamageTxt, CarCleanTxt, CarPolishTxt, CarPaintAndRustTxt, CarRefuellingTxt,
        CarBodyPaintTxt, CarPrintTxt, CarNewWheelsTxt, CarStickersUpgrade, CarEngineUpgrade, CarBrakesTxt,
        CarInteriorTxt, CarSuspensionUpgrade, CarSpoilerUpgrade, CarTowingHookTxt, CarHoodTxt, CarFrontLipTxt,
        CarSideSkirtsTxt, CarRoofTopTxt;
    Ref<SceneObject> nothing; // shown when no row is

    void Show(const SceneObject& car);
};
