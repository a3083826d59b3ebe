// On a setting that belongs to the car that is driven: whoever is on foot reads why it doesn't move.
#pragma once

#include "engine/core/Component.h"

class NeedsDriver final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> hint, why;

protected:
    void OnEnabled() override;
};
