// The finishing line of the drag race.
#pragma once

#include "engine/core/Component.h"

class Kelt_FinishLineTrigger final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnTriggerEntered(Collider& visitor) override;
};
