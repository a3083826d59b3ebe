#include "engine/ui/Button.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/ui/Taps.h"

KIND(Button, Selectable)
{
    FIELD(onClick);
    FIELD(isForGood);
    OPERATION(Press);
}

Event<> Button::onAnyPress;

Found<Button> Button::Calling(std::string_view operation, const SceneObject* below)
{
    const std::vector<Button*> all = AllCalling(operation, below);
    return FoundByName(all.empty() ? nullptr : all.front(), "button calling " + std::string(operation),
                       below ? below->Id() : RefId());
}

std::vector<Button*> Button::AllCalling(std::string_view operation, const SceneObject* below)
{
    std::vector<Button*> buttons = below ? below->GetAllBelow<Button>(true) : Find::All<Button>(true);
    std::erase_if(buttons, [operation](const Button* each) { return !each->onClick.Calls(operation); });
    return buttons;
}

void Button::Press()
{
    if (!IsActiveAndEnabled() || !IsInteractable())
        return;
    onAnyPress.Raise();
    onClick.Raise();
}

void Button::OnClicked(const Pointer& /*pointer*/)
{
    if (!isForGood || Taps::MayDeal())
        Press();
}
