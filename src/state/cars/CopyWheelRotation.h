// Keeps a part turned like a wheel, such as its second rim.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class CopyWheelRotation final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> wheelToCopy;
    bool useLocalRotation = true;
    Vec3 rotationOffset{0}; // degrees, as the wheel sees it

protected:
    void OnLateFrame() override;
};
