// The base of what has a wish about its element's size: texts, pictures, groups, and LayoutElement, whose
// wishes overrule the others.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

struct WantedSize {
    float min = 0;
    float preferred = 0;
    float flexible = 0; // its share of room that is left over

    void Include(const WantedSize& other); // the greater of each
};

class LayoutPart : public Component {
    MEMBERS_BY_NAME

public:
    static WantedSize WantedBy(const SceneObject& element, int axis); // 0 across, 1 upright

    virtual WantedSize Wanted(int /*axis*/) const { return {}; }
};

class LayoutElement final : public LayoutPart {
    MEMBERS_BY_NAME

public:
    bool isIgnored = false; // by the group around it
    Vec2 minSize{-1};       // below 0: no wish
    Vec2 preferredSize{-1};
    Vec2 flexibleSize{-1};
};
