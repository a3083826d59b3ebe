// A green frame that breathes behind a button, and the button with it: press this one.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/ui/Sprite.h"

class Picture;

class TutorialGlowV2 final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr Color Green{0.233f, 1, 0.016f, 1};

    static void Set(SceneObject* button, bool on); // none: nothing
    static const SpritePtr& Ring();                // thin and soft

protected:
    void OnCreated() override;
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    void Switch(bool value);
    void Rest();
    void EnsureHalo();
    void Place(float breath) const;

    Ref<Picture> halo;
    Vec3 baseScale{1};
    float time = 0;
    bool isOn = false;
};
