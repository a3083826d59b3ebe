// Puts the town that is played in the place of the one that was built by hand.
#pragma once

#include "engine/core/Component.h"

namespace Dunmarrow::Streaming {

class RuntimeCitySwitch final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> authoringCity; // may be missing
    Ref<SceneObject> runtimeCity;

protected:
    void OnCreated() override;
};

}
