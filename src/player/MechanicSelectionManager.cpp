#include "player/MechanicSelectionManager.h"

#include "engine/core/Members.h"

KIND(Hearthforge::MechanicSelectionManager, Component) {}

Ref<Hearthforge::MechanicSelectionManager> Hearthforge::MechanicSelectionManager::Instance;

void Hearthforge::MechanicSelectionManager::Toogle_Panel_MechanicSelection(bool /*Forceclose*/) {}
