#include "player/DirtManager.h"

#include "engine/core/Members.h"

KIND(Hearthforge::DirtManager, Component) {}

namespace Hearthforge {

Ref<DirtManager> DirtManager::instance;

void DirtManager::PlaceForLevel(int32_t /*level*/) {}

void DirtManager::ShowAllDirt() {}

}
