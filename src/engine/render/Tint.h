// Gives the objects at and below its own a colour of their own in one material: equal cars in different
// paint, or with their lamps off.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string>

class Tint final : public Component {
    MEMBERS_BY_NAME

public:
    std::string material;
    std::string property = "_BaseColor";
    Color color;

    void Apply();

protected:
    void OnCreated() override { Apply(); }
};
