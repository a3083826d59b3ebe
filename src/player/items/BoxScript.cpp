/*
 * Lets the player pick up a box, carry it before the camera at half size and throw it. Using the
 * item leads to Interact, which switches between PickUp and Throw. The box's isHolding and the
 * player's isHoldingBox are set and cleared together; comparing them is what keeps him from taking
 * a second box. While it is carried its colliders and physics are off, and Throw brings them back.
 */
#include "player/items/BoxScript.h"

#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "player/CameraScript.h"
#include "player/FPSHandRotator.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "state/AudioManager.h"

KIND(Hearthforge::BoxScript, Component)
{
    FIELD(hands);
}

namespace Hearthforge {

static constexpr Vec3 CarriedAt{0, -0.3f, 0.4f}; // from the eyes
static constexpr float CarriedSize = 0.5f;
static constexpr float ThrowImpulse = 3;
static constexpr float RoomForBox = 0.25f; // metres about its middle

static const ItemUse boxes(ItemType::Box, [](ItemScript& item) {
    item.Get<BoxScript>()->Interact();
    item.eventToInvokeWhenInteract.Raise();
});

bool BoxScript::IsCarried(const ItemScript& item)
{
    const BoxScript* box = item.Get<BoxScript>();
    return box && box->isHolding;
}

void BoxScript::OnStarted()
{
    rigidbody = Get<Body>();
    // Read before the first pick-up shrinks the box; Throw restores this size.
    initialSize = Object().LocalScale();
}

// Whoever takes a tool needs his hands for it.
void BoxScript::OnFrame()
{
    const FPSHandRotator* hand = FPSHandRotator::Instance.Get();
    if (isHolding && hand && hand->Current_HandType != Hand_Type::Free)
        Interact();
}

void BoxScript::OnDestroyed()
{
    // A box that vanishes in his hands must free them, or Interact would turn down every other
    // box.
    if (isHolding && HeroPlayerScript::Instance)
        HeroPlayerScript::Instance->isHoldingBox = false;
}

void BoxScript::Interact()
{
    // He carries this box, and nothing else: or his hands are empty.
    if (HeroPlayerScript::Instance->isHoldingBox != isHolding)
        return;
    if (isHolding)
        Throw();
    else
        PickUp();
    AudioManager::Instance->Play_Item_Grab();
}

// Either a thing among others, or in his hands.
void BoxScript::SetSolid(bool isSolid)
{
    for (Collider* collider : Object().GetAllBelow<Collider>(true))
        collider->SetEnabled(isSolid);
    // Kinematic while carried, so that the body follows the camera instead of gravity.
    rigidbody->SetKinematic(!isSolid);
    rigidbody->SetUsesGravity(isSolid);
    if (hands)
        hands->SetActive(!isSolid);
}

void BoxScript::PickUp()
{
    HeroPlayerScript::Instance->isHoldingBox = isHolding = true;
    SetSolid(false);
    Object().SetParent(&CameraScript::Instance->Object(), KeepPose::Local);
    Object().SetLocalPose({.position = CarriedAt, .scale = initialSize * CarriedSize});
    // Any other hand type would make OnFrame let the box go again.
    if (FPSHandRotator::Instance)
        FPSHandRotator::Instance->Switch_Hand(Hand_Type::Free);
}

// He may stand so near to a wall that he holds the box into it; then it falls to his feet.
bool BoxScript::KeepBeforeWalls()
{
    const Vec3 middle = Get<Collider>()->WorldBounds().Center();
    Vec3 from = HeroPlayerScript::Instance->Object().Position();
    from.y = middle.y;
    const float away = glm::distance(from, middle);
    if (away < 0.01f)
        return false;
    const Vec3 way = (middle - from) / away;
    RayHit wall;
    // A ball is sent from the player's middle, at the box's height, to the box, which is itself
    // left out. Should it travel only 0.2 of 0.5 m, the box is drawn back by 0.3.
    if (!Physics::SphereCast(from, RoomForBox, way, away, wall, {.except = rigidbody.Get()}))
        return false;
    Object().SetPosition(Object().Position() - way * (away - wall.distance));
    return true;
}

void BoxScript::Throw()
{
    HeroPlayerScript::Instance->isHoldingBox = isHolding = false;
    // Detached before it is scaled, as the size is relative to the parent. SetSolid must also come
    // before the impulse, which a kinematic body would ignore.
    Object().SetParent(nullptr);
    Object().SetLocalScale(initialSize);
    SetSolid(true);
    HeroPlayerScript::Instance->RemovingBox();
    if (!KeepBeforeWalls())
        rigidbody->AddImpulse(ThrowImpulse * (Object().Forward() + Object().Up()));
}

}
