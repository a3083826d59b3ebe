#include "meta/TutorialDoorV2.h"

namespace TutorialDoorV2 {

Hearthforge::ItemScript* Assist(const SceneObject& /*camera*/)
{
    return nullptr;
}

void DoorOpened() {}

}
