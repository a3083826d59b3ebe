// A car in the menu's strip: one of the player's, or a model that he could buy.
#pragma once

#include "engine/core/Component.h"

#include <string>

class Picture;

class CarSelectPrefab final : public Component {
    MEMBERS_BY_NAME

public:
    int32_t selectedCarIndex = 0; // the model
    std::string carPrefId;        // of an owned car
    Ref<SceneObject> NewCarIcon, Selected;
    Ref<Picture> CarTierImage;

    void SelectCarNow();
};
