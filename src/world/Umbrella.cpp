#include "world/Umbrella.h"

#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Physics.h"
#include "world/WeatherManager.h"

KIND(Umbrella, Component)
{
    FIELD(model);
}

static constexpr Vec3 Held{0.17f, 1.16f, 0.26f}; // from the feet
static constexpr float SecondsToOpen = 0.7f, SecondsBetweenLooks = 1;

void Umbrella::OnFrame()
{
    const float seconds = Clock::GameFrame();
    untilLook -= seconds;
    if (untilLook <= 0) {
        untilLook = SecondsBetweenLooks;
        RayHit roof;
        isWanted = WeatherManager::IsRaining() &&
                   !Physics::Ray(Object().Position() + Space::Up * 2.2f, Space::Up, 12, roof);
    }
    share = Space::MoveTowards(share, isWanted ? 1.0f : 0.0f, seconds / SecondsToOpen);
    if (share > 0 && !open && model)
        open = model->Instantiate(&Object());
    if (open)
        open->SetActive(share > 0);
}

void Umbrella::OnLateFrame()
{
    Animator* body = Get<Animator>();
    if (share <= 0 || !open || !body)
        return;
    const Vec3 place = Object().Position() + Object().Rotation() * Held;
    body->ReachFor(BodyPart::RightHand, place, Space::SmoothStep(share));
    const SceneObject* hand = body->Bone(BodyPart::RightHand);
    const float size = 0.2f + 0.8f * share;
    open->SetPositionAndRotation(hand ? hand->Position() + Object().Rotation() * Vec3(0, 0.03f, 0.05f)
                                      : place,
                                 Object().Rotation() * Space::FromEuler({-7, 0, 9}));
    open->SetLocalScale({size, 1, size});
}
