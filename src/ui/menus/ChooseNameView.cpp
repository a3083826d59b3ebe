#include "ui/menus/ChooseNameView.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextField.h"

KIND(ChooseNameView, Component)
{
    FIELD(nameInput);
}

void ChooseNameView::OnStarted()
{
    if (nameInput)
        nameInput->Object().GetAbove<TextField>()->Focus();
}
