// Walks the player's figure over the shared map.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class CharacterMover;

class r_CharacterMovement final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<CharacterMover> m_CharacterController;
    float m_MovementSpeed = 4; // m/s
    float m_GravityMultiplier = 1;
    Vec3 m_MoveDirection{0}; // m/s

protected:
    void OnFrame() override;
};
