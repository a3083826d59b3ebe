// Where the car on the lift is dented, and how badly, on the panel where one pays for its repair.
#pragma once

#include "engine/core/Component.h"

class ConditionDial;
class DamageMarkers;

class ShowDamages final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<ConditionDial> dial;
    Ref<DamageMarkers> markers;

protected:
    void OnEnabled() override;
};
