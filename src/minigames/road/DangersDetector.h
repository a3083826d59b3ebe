// The front of the car that the player drives: what runs into it was in danger.
#pragma once

#include "engine/core/Component.h"

class DangersDetector final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnFrame() override;
    void OnTriggerEntered(Collider& visitor) override;
};
