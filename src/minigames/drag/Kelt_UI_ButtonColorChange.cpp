#include "minigames/drag/Kelt_UI_ButtonColorChange.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

#include <algorithm>

KIND(Kelt_UI_ButtonColorChange, Component)
{
    FIELD(normalTextColor);
    FIELD(hoverTextColor);
    FIELD(pressedTextColor);
    FIELD(normalScale);
    FIELD(hoverScale);
    FIELD(pressedScale);
    FIELD(buttonText);
}

void Kelt_UI_ButtonColorChange::OnCreated()
{
    if (!buttonText)
        buttonText = Object().GetBelow<Label>(true);
    defaultTextLocalScale = buttonText->Object().LocalScale();
}

void Kelt_UI_ButtonColorChange::OnEnabled()
{
    Approach(1);
}

void Kelt_UI_ButtonColorChange::OnFrame()
{
    constexpr float Rate = 10;
    Approach(std::min(Rate * Clock::UnscaledFrame(), 1.0f));
}

void Kelt_UI_ButtonColorChange::Approach(float part)
{
    const Selectable::State state = Get<Button>()->GetState();
    const bool isPressed = state == Selectable::State::Pressed,
               isHovered = state == Selectable::State::Hovered;
    const Color& color = isPressed ? pressedTextColor : isHovered ? hoverTextColor : normalTextColor;
    const float scale = isPressed ? pressedScale : isHovered ? hoverScale : normalScale;
    SceneObject& text = buttonText->Object();
    text.SetLocalScale(glm::mix(text.LocalScale(), defaultTextLocalScale * scale, part));
    buttonText->SetColor(Mix(buttonText->GetColor(), color, part));
}
