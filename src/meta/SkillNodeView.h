// What a skill's button looks like: learnt, to be learnt next, or locked.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Graphic;
class Picture;

class SkillNodeView final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Picture> background, border, glow, icon, extraIcon;
    Ref<SceneObject> lockBadge, ownedBadge;

    Color ownedBackground, ownedBorder, availableBackground, availableBorder, lockedBackground, lockedBorder;
    Color selectedBorder;
    float glowOwnedAlpha = 0.3f, glowAvailableAlpha = 0.15f;

    // Available: all that comes before it is learnt, whatever the points.
    void SetState(bool owned, bool available, bool selected) const;
};
