#include "minigames/online/r_CharacterMovement.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/physics/CharacterMover.h"
#include "minigames/online/r_CharacterCamera.h"

KIND(r_CharacterMovement, Component)
{
    FIELD(m_CharacterController);
    FIELD(m_MovementSpeed);
    FIELD(m_GravityMultiplier);
}

void r_CharacterMovement::OnFrame()
{
    constexpr float Gravity = -9.81f, Least = 0.001f;
    if (m_CharacterController->IsOnGround()) {
        const Vec2 stick = Get<r_CharacterCamera>()->Stick();
        const Vec3 wish(Input::Axis("Horizontal") + stick.x, 0, Input::Axis("Vertical") + stick.y);
        const float length = glm::length(wish);
        m_MoveDirection =
            length > Least ? Object().DirectionToWorld(wish / length) * m_MovementSpeed : Vec3(0);
    }
    m_MoveDirection.y += Gravity * m_GravityMultiplier * Clock::GameFrame();
    m_CharacterController->Move(m_MoveDirection * Clock::GameFrame());
}
