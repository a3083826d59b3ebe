// A picture that shows its animation or its first clip once and then hides itself, on game time.
#pragma once

#include "engine/core/Component.h"

class Animator;
class ElementClipPlayer;
class Graphic;

class FadeImageAutoHide final : public Component {
    MEMBERS_BY_NAME

public:
    float hideAfterSeconds = 1.4f;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Hide();

    Ref<Graphic> graphic;
    Ref<Animator> animator;
    Ref<ElementClipPlayer> clips;
};
