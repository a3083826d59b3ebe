#include "town/ButtonChildrenTint.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"

#include <algorithm>

KIND(ButtonChildrenTint, Component)
{
    FIELD(ignored);
}

void ButtonChildrenTint::OnCreated()
{
    button = Get<Button>().Get();
    Collect();
}

void ButtonChildrenTint::OnEnabled()
{
    if (targets.empty())
        Collect();
    hasApplied = false;
}

void ButtonChildrenTint::Collect()
{
    for (Graphic* graphic : Object().GetAllBelow<Graphic>(true))
        if (&graphic->Object() != &Object() && std::ranges::count(ignored, Ref<Graphic>(graphic)) == 0)
            targets.emplace_back(graphic);
}

void ButtonChildrenTint::OnFrame()
{
    if (!button)
        return;
    const bool isUsable = button->IsInteractable();
    const Color wanted = isUsable ? button->colors.normal : button->colors.disabled;
    if (!hasApplied || isUsable != applied) {
        from = hasApplied ? tint : wanted;
        applied = isUsable;
        hasApplied = true;
        fadeStart = Clock::UnscaledTime();
    } else if (tint == wanted)
        return;
    const float seconds = float(Clock::UnscaledTime() - fadeStart);
    const float part =
        button->colors.fadeSeconds > 0 ? std::min(seconds / button->colors.fadeSeconds, 1.0f) : 1;
    tint = part < 1 ? Mix(from, wanted, part) : wanted;
    for (const Ref<Graphic>& target : targets)
        if (target)
            target->SetTint(tint);
}
