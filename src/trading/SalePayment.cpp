#include "trading/SalePayment.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"
#include "trading/BuyerController.h"

KIND(SalePayment, Component) {}

SalePayment* SalePayment::Instance()
{
    return nullptr;
}

Routine SalePayment::Pay(Ref<Hearthforge::BuyerController> /*buyer*/, int32_t /*price*/)
{
    co_return;
}

static Vec3 Perpendicular(const Vec3& up, const Vec3& forward)
{
    return up - forward * glm::dot(up, forward);
}

Pose SalePayment::PinchPose(Animator* body, const SceneObject& person, const Vec3& thumbFallback,
                            const Vec3& localPos, const Vec3& localEuler)
{
    const SceneObject* hand = body ? body->Bone(BodyPart::RightHand) : nullptr;
    if (!hand)
        return {person.Position(), person.Rotation()};
    const SceneObject* index = body->Bone(BodyPart::RightIndexProximal);
    const SceneObject* ring = body->Bone(BodyPart::RightRingProximal);
    const SceneObject* little = body->Bone(BodyPart::RightLittleProximal);
    const SceneObject* middle = body->Bone(BodyPart::RightMiddleProximal);
    const SceneObject* thumbTip = body->Bone(BodyPart::RightThumbDistal);
    const SceneObject* indexTip = body->Bone(BodyPart::RightIndexIntermediate);

    const SceneObject* knuckle = middle ? middle : index ? index : ring;
    const Vec3 knuckles = knuckle ? knuckle->Position() : hand->Position() + person.Forward() * 0.08f;
    const Vec3 forward = glm::normalize(knuckles - hand->Position());

    const SceneObject* outer = little ? little : ring;
    const bool hasWidth = index && outer && index->Position() != outer->Position();
    Vec3 up = Perpendicular(
        hasWidth ? index->Position() - outer->Position() : person.DirectionToWorld(thumbFallback), forward);
    if (glm::dot(up, up) < 0.0001f)
        up = Perpendicular(person.Up(), forward);

    const Quat held = Space::LookAlong(forward, glm::normalize(up));
    const Vec3 pinch = thumbTip && indexTip ? (thumbTip->Position() + indexTip->Position()) * 0.5f
                                            : knuckles + held * Vec3(0, 0.02f, 0.02f);
    return {pinch + held * localPos, held * Space::FromEuler(localEuler)};
}
