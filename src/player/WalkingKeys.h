// Tells newcomers at a keyboard how to walk, until they have gone a little way, and later which key opens the
// tools, until they have.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace Hearthforge {

class WalkingKeys final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> list, tools;
    float enough = 25; // metres

protected:
    void OnFrame() override;

private:
    void ShowTools(bool isOnFoot) const;

    float walked = 0;
    Vec3 last{0};
};

}
