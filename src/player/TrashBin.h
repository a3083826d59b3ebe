// A bin for bags; its lid opens for whoever comes with one.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Collider;

class TrashBin final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> lid;
    Vec3 lidAxis{1, 0, 0};
    float openAngle = -105;        // degrees
    Ref<SceneObject> dropPoint;    // where bags fall in
    Ref<Collider> interactTrigger; // on only while a bag is carried
};
