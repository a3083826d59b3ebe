#include "player/items/TakenThing.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/MeshRenderer.h"
#include "player/FPSArms.h"
#include "player/FPSHandRotator.h"

#include <algorithm>

KIND(Hearthforge::TakenThing, Component)
{
    ORDER(2); // the arm has been posed by then
}

namespace Hearthforge {

// Both together are shorter than the pause between two uses.
static constexpr float ReachTime = 0.16f, PutAwayTime = 0.2f;
static constexpr Vec3 HandAt{0.17f, -0.16f, 0.44f}, Fingers{-0.5f, 0.3f, 1}, Palm{-0.8f, 0.6f, -0.1f};
static constexpr float Curl = 0.4f;
static constexpr Vec3 Leaning{-32, 0, 0}; // towards his eyes

void TakenThing::Show(const SceneObject& thing)
{
    const MeshRenderer* look = thing.Get<MeshRenderer>();
    const FPSHandRotator* hand = FPSHandRotator::Instance.Get();
    const Ref<FPSArms> lent = FPSArms::Instance;
    const bool isHandFree = !hand || hand->Current_HandType == Hand_Type::Free;
    if (!look || !isHandFree || !lent || !lent->Borrow())
        return;
    SceneObject* likeness = SceneObject::Create(thing.Name(), lent->grip.Get());
    auto* renderer = likeness->Add<MeshRenderer>();
    renderer->mesh = look->mesh;
    renderer->materials = look->materials;
    renderer->shadowMode = ShadowMode::Off;
    auto* taken = likeness->Add<TakenThing>();
    taken->arms = lent;
    taken->from = Space::ToPose(thing.ToWorld());
    const Bounds bounds = look->WorldBounds();
    taken->middle = thing.PointToLocal(bounds.Center());
    taken->thickness = std::min(bounds.HalfSize().x, bounds.HalfSize().z);
    taken->StartRoutine(taken->Take());
}

Routine TakenThing::Take()
{
    StartRoutine(arms->MoveHand(HandAt, Fingers, Palm, Curl, ReachTime));
    for (float time = 0; time < ReachTime;) {
        time += Clock::GameFrame();
        held = Space::SmoothStep(time / ReachTime);
        co_await Wait::Frame();
    }
    co_await arms->MoveHand(arms->hiddenHandPos, Fingers, Palm, Curl, PutAwayTime);
    Object().Destroy();
}

void TakenThing::OnLateFrame()
{
    const SceneObject& eyes = *arms->cameraTransform;
    const Quat turned = Space::Yaw(Space::YawTowards(eyes.Forward())) * Space::FromEuler(Leaning);
    const Vec3 place = arms->grip->Position() + arms->PalmDirection() * thickness - turned * middle;
    Object().SetPositionAndRotation(glm::mix(from.position, place, held),
                                    glm::slerp(from.rotation, turned, held));
}

void TakenThing::OnDisabled()
{
    if (arms)
        arms->Release();
    arms = {};
}

}
