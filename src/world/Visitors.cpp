#include "world/Visitors.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/nav/NavObstacle.h"
#include "packages/people/Sight.h"
#include "world/NPCManager.h"

#include <array>

KIND(Visitors, Component)
{
    OPERATION(LookAtClock);
    OPERATION(DoSomething);
}

static bool AreOut()
{
    return !NPCManager::Instance || !NPCManager::Instance->SendEveryoneToHome;
}

// Whoever sits takes no room but that of his seat.
static void StandInTheWay(SceneObject& visitor)
{
    const Animator* body = visitor.Get<Animator>();
    if (!body || body->firstState == "Sit" || visitor.Get<NavObstacle>())
        return;
    NavObstacle* obstacle = visitor.Add<NavObstacle>();
    obstacle->center = {0, 0.9f, 0};
    obstacle->size = {0.5f, 1.8f, 0.5f};
}

void Visitors::OnEnabled()
{
    Object().ForEachChild([](SceneObject& visitor) {
        StandInTheWay(visitor);
        visitor.SetActive(AreOut());
    });
    CallRepeatedly("LookAtClock", 5, 5);
    CallRepeatedly("DoSomething", 1, 2.5f);
}

// They come and go where the player doesn't see it.
void Visitors::LookAtClock()
{
    Object().ForEachChild([](SceneObject& visitor) {
        if (visitor.IsActiveItself() != AreOut() && Sight::IsHidden(visitor.Position(), Sight::Person))
            visitor.SetActive(AreOut());
    });
}

void Visitors::DoSomething()
{
    static constexpr std::array<const char*, 4> gestures{"Think", "Agree", "Refuse",
                                                         "Agree"}; // none is heard
    if (Object().ChildCount() == 0)
        return;
    Random& chance = Random::Shared();
    const auto visitor = Object().Child(size_t(chance.Below(int32_t(Object().ChildCount()))));
    const auto animator = visitor->Get<Animator>();
    if (animator && visitor->IsActive() && animator->CurrentState() != "Sit")
        animator->CrossFade(gestures[size_t(chance.Below(int32_t(gestures.size())))], 0.25f);
}
