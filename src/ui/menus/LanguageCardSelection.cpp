#include "ui/menus/LanguageCardSelection.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "ui/menus/LanguageCard.h"

#include <utility>

KIND(LanguageCardSelection, Component)
{
    FIELD(SelectedChildNames);
}

void LanguageCardSelection::OnEnabled()
{
    if (!std::exchange(isListening, true))
        Texts::LanguageChanged().Add(Ref<Referable>(this), [this] { Refresh(); });
    Refresh();
}

void LanguageCardSelection::Refresh()
{
    for (const LanguageCard* card : Object().GetAllBelow<LanguageCard>(true))
        for (const std::string& name : SelectedChildNames)
            if (SceneObject* mark = card->Object().FindChild(name))
                mark->SetActive(card->language == Texts::Language());
}
