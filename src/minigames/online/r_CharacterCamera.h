// Turns the player's figure on the shared map, and tilts its eyes.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class r_CharacterCamera final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> m_CharacterTransform, m_CameraTransform;
    float m_Sensitivity = 2;
    float m_MouseClampY = 75;         // degrees
    float m_MouseX = 0, m_MouseY = 0; // degrees; up is positive
    Ref<SceneObject> onScreen;        // a template of what touch play walks with

    Vec2 Stick() const; // of touch play

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    Ref<SceneObject> controls;
};
