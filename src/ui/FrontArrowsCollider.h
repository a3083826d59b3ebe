// The car drives through the guide's arrows, and they are gone.
#pragma once

#include "engine/core/Component.h"

class FrontArrowsCollider final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnTriggerEntered(Collider& visitor) override;
};
