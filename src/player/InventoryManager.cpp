#include "player/InventoryManager.h"

#include "engine/core/Members.h"

KIND(Hearthforge::InventoryManager, Component) {}

namespace Hearthforge {

Ref<InventoryManager> InventoryManager::Instance;

}
