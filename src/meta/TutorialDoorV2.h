// The step of the second economy's tutorial in which the player opens the doors of his dealership.
#pragma once

class SceneObject;
namespace Hearthforge {
class ItemScript;
}

namespace TutorialDoorV2 {

Hearthforge::ItemScript* Assist(const SceneObject& camera); // the door that he all but looks at, if any
void DoorOpened();

}
