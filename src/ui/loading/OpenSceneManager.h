// Lets a button open a scene at once.
#pragma once

#include "engine/core/Component.h"

#include <string>

class OpenSceneManager final : public Component {
    MEMBERS_BY_NAME

public:
    void OpenScene(const std::string& name);
};
