// A tool in the right hand of somebody at work. It lies in the palm, upright along the knuckles, and the
// fingers close around it.
#pragma once

#include "engine/core/Component.h"

class Animator;

class HeldTool final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> toolTemplate;
    float gripAlongPalm = 0.55f;   // where the handle lies: 0 at the wrist, 1 on the line of the knuckles
    float gripAlongHandle = 0.08f; // metres from there to the tool's origin

    void SetHeld(bool value);
    SceneObject* Tool() const { return tool.Get(); } // none until it was held

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    Ref<Animator> animator;
    Ref<SceneObject> hand, indexRoot, littleRoot;
    Ref<SceneObject> tool;
    bool held = false;
};
