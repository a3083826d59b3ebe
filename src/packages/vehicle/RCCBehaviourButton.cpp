#include "packages/vehicle/RCCBehaviourButton.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "packages/vehicle/DrivingStyle.h"

KIND(RCCExtensions::RCCBehaviourButton, Component)
{
    FIELD(behaviourText);
    OPERATION(NextBehaviour);
}

void RCCExtensions::RCCBehaviourButton::OnEnabled()
{
    currentBehaviour = DrivingStyle::SelectedIndex();
    SetBehaviourText();
}

void RCCExtensions::RCCBehaviourButton::NextBehaviour()
{
    currentBehaviour = currentBehaviour >= int32_t(DrivingStyle::Drift) ? 0 : currentBehaviour + 1;
    DrivingStyle::Select(currentBehaviour);
    SetBehaviourText();
}

void RCCExtensions::RCCBehaviourButton::SetBehaviourText() const
{
    if (behaviourText)
        behaviourText->SetText(Texts::GetOrTerm(DrivingStyle::All()[size_t(currentBehaviour)].name));
}
