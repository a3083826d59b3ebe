// Where the player writes his dealership's name.
#pragma once

#include "engine/core/Component.h"

class Label;

class ChooseNameView final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> nameInput;

protected:
    void OnStarted() override; // he can type at once
};
