// Opens the card of a destination when its pin on the map is pressed.
#pragma once

#include "engine/core/Component.h"

class MinimapIcons final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> MinimapOptionsPopup;
};
