// A button's text takes another colour and size while the button is pointed at or pressed.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/ValueTypes.h"

class Label;

class Kelt_UI_ButtonColorChange final : public Component {
    MEMBERS_BY_NAME

public:
    Color normalTextColor{0, 0, 0, 1}, hoverTextColor{0, 0, 0, 1}, pressedTextColor{0, 0, 0, 1};
    float normalScale = 1, hoverScale = 1.1f, pressedScale = 1.05f;
    Ref<Label> buttonText;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    void Approach(float part);

    Vec3 defaultTextLocalScale{1};
};
