#include "hud/KeyCap.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "state/AdvancedGameManager.h"

KIND(KeyCap, Component)
{
    FIELD(name);
}

void KeyCap::OnEnabled()
{
    constexpr float Margin = 28;
    if (!Hearthforge::AdvancedGameManager::IsTouchPlay()) {
        const Label* label = Object().GetBelow<Label>(true).Get();
        if (usualLetter.empty() && label && !Input::CapOf(label->Text()).empty())
            usualLetter = label->Text();
        return;
    }
    Object().SetActive(false);
    if (!name)
        return;
    name->SetPosition({0, name->Position().y});
    name->SetSizeDelta({-2 * Margin, name->SizeDelta().y});
}

void KeyCap::OnFrame()
{
    if (!usualLetter.empty())
        Object().GetBelow<Label>(true)->SetText(Input::CapOf(usualLetter));
}
