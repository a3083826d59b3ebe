#include "ui/QorCustomizationBottomItem.h"

#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"

KIND(QorCustomizationBottomItem, Component)
{
    FIELD(unselectedBackground);
    FIELD(selectedBackground);
    FIELD(textMoveOffset);
    FIELD(contentGroup);
    FIELD(unselectedColor);
    FIELD(selectedColor);
    FIELD(colorTargetsOverride);
}

void QorCustomizationBottomItem::OnCreated()
{
    colorTargets = colorTargetsOverride;
    if (colorTargets.empty())
        for (Graphic* graphic : Object().GetAllBelow<Graphic>(true))
            colorTargets.push_back(graphic);
    if (selectedBackground)
        std::erase(colorTargets, Ref<Graphic>(selectedBackground));
}

void QorCustomizationBottomItem::OnStarted()
{
    if (const auto button = Get<Button>())
        button->onClick.Add(this, [this] {
            if (onTap)
                onTap(*this);
        });
    ApplyColor(state == State::selected ? selectedColor : unselectedColor);
}

void QorCustomizationBottomItem::OnDestroyed()
{
    if (const auto button = Get<Button>())
        button->onClick.RemoveRuntime();
}

void QorCustomizationBottomItem::ApplyColor(const Color& color)
{
    for (const Ref<Graphic>& target : colorTargets)
        if (target)
            target->SetColor(color);
    if (colorTargets.empty() && contentGroup)
        for (Graphic* graphic : contentGroup->GetAllBelow<Graphic>(true))
            graphic->SetColor(color);
}

void QorCustomizationBottomItem::ChangeState(State newState)
{
    if (newState == state)
        return;
    const bool isSelected = newState == State::selected;
    if (unselectedBackground)
        unselectedBackground->SetEnabled(!isSelected);
    if (selectedBackground)
        for (Picture* picture : selectedBackground->Object().GetAllBelow<Picture>(true))
            picture->SetEnabled(isSelected);
    if (contentGroup)
        if (const auto place = contentGroup->Get<Rectangle>())
            place->SetPosition(isSelected ? textMoveOffset : Vec2(0));
    ApplyColor(isSelected ? selectedColor : unselectedColor);
    state = newState;
}
