#include "ui/ChooseNameView.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"

KIND(ChooseNameView, Component)
{
    FIELD(nameInput);
}
