#include "startup/TermsPanel.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "startup/QorConstants.h"

KIND(TermsPanel, Component)
{
    FIELD(text);
    FIELD(accept);
}

void TermsPanel::OnCreated()
{
    const QorConstants& pages = QorConstants::Get();
    if (!pages.termsAndConditionsUrl.empty() || !pages.privacyPolicyUrl.empty())
        return;
    text->SetTerm("Buy cars, make them shine, and sell them for more. The yard is yours!");
    text->Area().SetPosition({0, 10}); // where the buttons to those pages would be, too
    accept->SetTerm("Let's go");
}
