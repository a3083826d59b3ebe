// The moment in which a buyer pays: by card, at the terminal in the player's hand, or in cash into that hand.
//
// It only shows it: the money was counted when the car was sold. One such scene runs at a time.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Animator;

namespace Hearthforge {
class BuyerController;
}

class SalePayment final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr const char* PrefabPath = "payment/SalePayment";

    static SalePayment* Instance(); // made at the first need; none without its template
    static Routine Pay(Ref<Hearthforge::BuyerController> buyer, int32_t price); // ends when he has paid

    // Where something is that a person holds between thumb and forefinger of the right hand: so far off the
    // fingertips, and turned like that. Where the hand's bones don't tell, `thumbFallback` is its upper side.
    static Pose PinchPose(Animator* body, const SceneObject& person, const Vec3& thumbFallback,
                          const Vec3& localPos, const Vec3& localEuler);
};
