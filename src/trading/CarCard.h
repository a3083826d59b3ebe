// The plate beside a talk about a car: which one it is, where it is dented, and its condition on four dials.
#pragma once

#include "engine/core/Component.h"

class ConditionDial;
class DamageMarkers;
class Label;
class Picture;

class CarCard final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> CarTitleTop, Caryear, CarHP, CartitleMileage;
    Ref<Picture> CarTierico;
    Ref<ConditionDial> damageDial, dirtDial, paintDial, fuelDial;
    Ref<DamageMarkers> markers;

    // Who hasn't looked under the hood reads "?" where he can't see it: in the second economy only the
    // damage.
    void Show(const SceneObject& car, bool isInspected);

private:
    void ShowIdentity(const SceneObject& car) const;
    void ShowCondition(const SceneObject& car, bool isInspected) const;
    void ShowConditionV2(const SceneObject& car, bool isInspected) const;
};
