// Who starts the drag race: holds two flags up until the lamps are green.
#pragma once

#include "engine/core/Component.h"

class RaceStarter final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> rightFlag, leftFlag;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void DropFlags();
};
