// A small thing that the player takes: for a moment it lies in his hand, then he puts it away.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace Hearthforge {

class FPSArms;

class TakenThing final : public Component {
    MEMBERS_BY_NAME

public:
    static void Show(const SceneObject& thing); // a likeness of it: the thing itself may go at once

protected:
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    Routine Take();

    Ref<FPSArms> arms; // while they are borrowed
    ::Pose from;       // where it lay
    Vec3 middle{0};    // of the thing, as it sees it
    float thickness = 0;
    float held = 0; // 1: it has got into the hand
};

}
