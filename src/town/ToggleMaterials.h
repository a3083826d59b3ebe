// Gives a thing the next of its materials each time.
#pragma once

#include "engine/core/Component.h"
#include "engine/render/MaterialSlots.h"

class Drawable;

class ToggleMaterials final : public Component {
    MEMBERS_BY_NAME

public:
    MaterialSlots material;
    int32_t meshmaterialsID = 0; // the slot that changes
    Ref<Drawable> meshes;

    void Togglematerial();

private:
    int32_t _currentIndex = 0;
};
