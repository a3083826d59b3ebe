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
bool AdvancedGameManager::playsByTouch = false;

void AdvancedGameManager::OnCreated()
{
    Instance = this;
    if (playsByTouch)
        controllerType = ControllerType::Mobile;
}

}
