// Gives a thing another of its materials, by name.
#pragma once

#include "engine/core/Component.h"
#include "engine/render/MaterialSlots.h"

class Drawable;

class ChangeMaterials final : public Component {
    MEMBERS_BY_NAME

public:
    MaterialSlots material;  // to choose from
    int32_t materialsID = 0; // the slot that changes
    Ref<Drawable> meshes;    // that was changed last

    void Changematerial(const std::string& materialName); // nothing when there is none of that name
};
