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

void KeyCap::ShowLetter()
{
    Label* letter = Object().GetBelow<Label>(true).Get();
    const std::string usual = letter && usualLetter.empty() ? letter->Text() : usualLetter;
    const std::string here = Input::CapOf(usual);
    if (!letter || here.empty())
        return;
    usualLetter = usual; // the layout may change
    letter->SetText(here);
}

void KeyCap::OnEnabled()
{
    constexpr float Margin = 28;
    if (!Hearthforge::AdvancedGameManager::IsTouchPlay()) {
        ShowLetter();
        return;
    }
    Object().SetActive(false);
    if (!name)
        return;
    name->SetPosition({0, name->Position().y});
    name->SetSizeDelta({-2 * Margin, name->SizeDelta().y});
}
