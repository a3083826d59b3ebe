// Shows a pass, and how many of its kind the player has.
#pragma once

#include "engine/core/Component.h"
#include "store/FreeKind.h"

class Label;
class Picture;

class FreePassBadge final : public Component {
    MEMBERS_BY_NAME

public:
    FreeKind kind = FreeKind::Inspection;
    Ref<Picture> icon;
    Ref<Label> countText;
    Ref<SceneObject> countBubble;
    bool showOwnedCount = true;

    void SetKind(FreeKind newKind);
    void Refresh();

protected:
    void OnEnabled() override { Refresh(); }
};
