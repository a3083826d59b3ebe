// Shows what lies below its object only within the object's own shape: its rectangle, or its sprite.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Mask final : public Component {
    MEMBERS_BY_NAME

public:
    bool usesShape = false; // the picture on the same object, else only the rectangle
    bool showsShape = true; // draws that picture too

    static bool LetsThrough(const SceneObject& object, const Vec3& point); // its own mask only

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};
