// The popup that sells an inspection of somebody's car.
#pragma once

#include "engine/core/Component.h"

class Label;

class CarInspectionPopupView final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> freeColumn;
    Ref<Label> freeCountText, freeAvailableText, gemCostCardText, gemCostButtonText, infoText;

    void Refresh();
    void UseFreeInspection();

protected:
    void OnEnabled() override { Refresh(); }
};
