// Switches the car radio on and off; before it has been bought it offers that.
#pragma once

#include "engine/core/Component.h"

class RadioButton final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> radio;

    void Press() const;
};
