// A player's figure on the shared map: his own walks and looks, those of others show who they are.
#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

class NameBoard;

class r_CharacterConfig final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<Component>> m_LocalScripts;
    std::vector<Ref<SceneObject>> m_LocalObjects, m_RemoteObjects;
    Ref<NameBoard> nameBoard;

    void TakeControl(); // at once, whenever the others hear of him
    void SetupLocalPlayer(uint32_t object);
    void SetupPlayerName(const std::string& name);
};
