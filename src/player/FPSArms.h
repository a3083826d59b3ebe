// The arm in front of the first-person camera, which carries bags and is lent to scenes of the hand.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Routine.h"

namespace Hearthforge {

class FPSArms final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<FPSArms> Instance;

    static bool IsHandsFull() { return Instance && (Instance->busy || Instance->borrowed); }

    bool busy = false;     // it picks something up or throws it
    bool borrowed = false; // a scene moves it

    Ref<SceneObject> cameraTransform;
    Vec3 hiddenHandPos{0.25f, -0.6f, 0.2f}; // as the camera sees it

    bool Borrow(); // false: the hand is needed elsewhere
    void Release();
    // As the camera sees it: where the hand goes, where its fingers and palm point, and how far it closes.
    Routine MoveHand(Vec3 toPos, Vec3 toFinger, Vec3 toPalm, float toCurl, float duration);

protected:
    void OnCreated() override;
};

}
