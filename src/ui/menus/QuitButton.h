// The way out of the game. It doesn't ask, since nothing is lost, but in a race for a stake. On a phone the
// system does that, and there is no button.
#pragma once

#include "engine/core/Component.h"

class Label;

class QuitButton final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> question;
    Ref<Label> loss;

    void Press();

protected:
    void OnEnabled() override;
};
