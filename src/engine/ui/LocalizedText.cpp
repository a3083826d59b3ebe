/*
 * Writes the translation of a term into the label on the same object, when enabled and at each
 * change of language until disabled.
 */
#include "engine/ui/LocalizedText.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"

KIND(LocalizedText, Component)
{
    FIELD(term);
}

void LocalizedText::OnCreated()
{
    // Has to be read before Write replaces the label's text.
    if (const auto* label = Get<Label>())
        fallback = label->Text();
}

void LocalizedText::OnEnabled()
{
    Write();
    Texts::LanguageChanged().Add(this, [this] { Write(); });
}

void LocalizedText::OnDisabled()
{
    Texts::LanguageChanged().RemoveAllOf(this);
}

void LocalizedText::Write()
{
    if (auto* label = Get<Label>())
        label->SetText(Texts::Get(term.empty() ? fallback : term, fallback));
}
