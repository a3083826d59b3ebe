// Somebody's umbrella: it is up while it rains on him, in his hand and over his head.
#pragma once

#include "engine/core/Component.h"

class Umbrella final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> model; // a template

protected:
    void OnFrame() override;
    void OnLateFrame() override;

private:
    Ref<SceneObject> open;
    float share = 0; // how far it is up
    float untilLook = 0;
    bool isWanted = false;
};
