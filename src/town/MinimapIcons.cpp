#include "town/MinimapIcons.h"

#include "engine/core/Members.h"

KIND(MinimapIcons, Component)
{
    FIELD(MinimapOptionsPopup);
}
