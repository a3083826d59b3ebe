// Before the tool in the player's hand: it tells when the tool touches a car, so that he doesn't push it in.
#pragma once

#include "engine/core/Component.h"

class CarDetectionCollider final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnTriggerEntered(Collider& visitor) override;
    void OnTriggerLeft(Collider& visitor) override;
    void OnDisabled() override;
};
