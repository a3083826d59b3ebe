// The camera high above the player that draws the small map.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class Minimap final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> player;

    void Click_ZoomIn();
    void Click_ZoomOut();

protected:
    void OnLateFrame() override;
};

}
