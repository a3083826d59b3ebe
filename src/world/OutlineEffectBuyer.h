// Makes a thing glow while it is on, so that the player finds it.
#pragma once

#include "engine/core/Component.h"
#include "world/EdgeGlow.h"

class OutlineEffectBuyer final : public Component {
    MEMBERS_BY_NAME

public:
    Color endColor{1, 0.92156863f, 0.015686275f, 1};
    bool pulse = true;
    float pulseSpeed = 2; // radians a second
    float minIntensity = 0.2f, maxIntensity = 2;
    bool AutoStart = true; // as soon as it is switched on

    static void Show(const Ref<SceneObject>& thing, bool glows); // where it has one

    void Enable();
    void Disable();
    void Refresh(); // its parts have changed
    float GetCurrentIntensity() const;

protected:
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void Glow();

    EdgeGlow glow;
    bool isEnabled = false;
};
