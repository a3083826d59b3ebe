#include "hud/KeyCap.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "state/AdvancedGameManager.h"

KIND(KeyCap, Component) {}

void KeyCap::OnEnabled()
{
    if (Hearthforge::AdvancedGameManager::IsTouchPlay())
        Object().SetActive(false);
}
