// Lets texts and icons in a button fade with it when it can't be used.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

class Button;
class Graphic;

class ButtonChildrenTint final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<Graphic>> ignored;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    void Collect();

    Ref<Button> button;
    std::vector<Ref<Graphic>> targets;
    bool applied = false; // whether the button could be used
    bool hasApplied = false;
    Color tint, from;
    double fadeStart = 0;
};
