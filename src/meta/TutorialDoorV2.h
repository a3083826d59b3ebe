// The tutorial's first step, in which the player opens his office: it is hard to miss the door. The yard is
// tidy, he may look past the door a little, and who taps at it from afar is shown where it is.
#pragma once

#include "engine/core/Math.h"

#include <string>
#include <vector>

class SceneObject;
namespace Hearthforge {
class ItemScript;
}

namespace TutorialDoorV2 {

bool Active();
bool Opened();
bool StillToOpen();

bool IsDoor(const Hearthforge::ItemScript* item); // the sign that one slaps is none
const std::vector<Ref<Hearthforge::ItemScript>>& Doors();

Hearthforge::ItemScript* Assist(const SceneObject& camera); // the door that he all but looks at, if any
void DoorOpened();

void Aimed(); // he has found it
std::string Phase();

void ClearYard();
void ListenForTaps();
void Tapped(const Vec2& screen);

}
