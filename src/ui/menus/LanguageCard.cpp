#include "ui/menus/LanguageCard.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"

KIND(LanguageCard, Component)
{
    FIELD(language);
    OPERATION(Choose);
}

void LanguageCard::Choose()
{
    Texts::SetLanguage(language);
}
