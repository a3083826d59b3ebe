/*
 * Turns the terms panel into a plain welcome if neither the terms nor the privacy page has a URL;
 * with either one, the panel stays as the scene has it. The added keys are attached to the button
 * that encloses the accept label.
 */
#include "startup/TermsPanel.h"

#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "startup/QorConstants.h"
#include "ui/KeyPress.h"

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
    SceneObject& button = accept->Object().GetAbove<Button>(true)->Object();
    for (const Key key : {Key::Return, Key::Escape, Key::E}) // there is nothing to refuse
        button.Add<KeyPress>()->key = key;
}
