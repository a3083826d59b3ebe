#include "state/AdvancedGameManager.h"

#include "engine/core/Members.h"

KIND(Hearthforge::AdvancedGameManager, Component)
{
    FIELD(controllerType);
    FIELD(CurrentMode);
    FIELD(InteractingKey);
    FIELD(RepairingKey);
    FIELD(GrabbingKey);
}

namespace Hearthforge {

Ref<AdvancedGameManager> AdvancedGameManager::Instance;

void AdvancedGameManager::OnCreated()
{
    Instance = this;
}

}
