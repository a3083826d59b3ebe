/*
 * Switches its own object off whenever it is disabled, so a panel that reopens doesn't bring it
 * back.
 */
#include "ui/panels/ClosesWithPanel.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"

KIND(ClosesWithPanel, Component) {}

void ClosesWithPanel::OnDisabled()
{
    Object().SetActive(false);
}
