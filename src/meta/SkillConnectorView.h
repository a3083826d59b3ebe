// The line between two skills of the tree: it takes its color from how far the player has come.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string>
#include <vector>

class Graphic;

class SkillConnectorView final : public Component {
    MEMBERS_BY_NAME

public:
    std::string fromSkillKey, toSkillKey; // the first may be empty
    std::vector<Ref<Graphic>> graphics;
    Color ownedColor, pathColor, lockedColor;

    void Refresh() const;
};
