#include "minigames/online/r_CharacterCamera.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/LookPad.h"
#include "engine/ui/Pointers.h"
#include "state/AdvancedGameManager.h"

#include <algorithm>
#include <cmath>

KIND(r_CharacterCamera, Component)
{
    FIELD(m_CharacterTransform);
    FIELD(m_CameraTransform);
    FIELD(m_Sensitivity);
    FIELD(m_MouseClampY);
    FIELD(onScreen);
}

void r_CharacterCamera::OnEnabled()
{
    m_MouseX = Space::ToEuler(m_CharacterTransform->Rotation()).y; // as he was put there
    const bool isTouch = Hearthforge::AdvancedGameManager::IsTouchPlay();
    Input::SetMouseIsFinger(isTouch);
    if (isTouch && onScreen)
        controls = onScreen->Instantiate();
}

void r_CharacterCamera::OnDisabled()
{
    Input::SetCursor(CursorMode::Free);
    if (controls)
        controls->Destroy();
}

Vec2 r_CharacterCamera::Stick() const
{
    return controls ? controls->GetBelow<Joystick>()->Value() : Vec2(0);
}

void r_CharacterCamera::OnFrame()
{
    Vec2 turn(0);
    if (controls)
        turn = controls->GetBelow<LookPad>()->Drag() * Clock::UnscaledFrame();
    else {
        // A page in the middle of the screen needs the mouse.
        const bool isNeeded = Pointers::IsOverInterface(Canvas::ScreenSize() / 2.0f);
        Input::SetCursor(isNeeded ? CursorMode::Free : CursorMode::Locked);
        if (!isNeeded)
            turn = {Input::Axis("Mouse X"), Input::Axis("Mouse Y")};
    }
    m_MouseX = std::fmod(m_MouseX + turn.x * m_Sensitivity, 360.0f);
    m_MouseY = std::clamp(m_MouseY + turn.y * m_Sensitivity, -m_MouseClampY, m_MouseClampY);
    m_CharacterTransform->SetRotation(Space::Yaw(m_MouseX));
    m_CameraTransform->SetLocalRotation(Space::FromEuler({-m_MouseY, 0, 0}));
}
