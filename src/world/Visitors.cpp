#include "world/Visitors.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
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

void Visitors::OnEnabled()
{
    Object().ForEachChild([](SceneObject& visitor) { visitor.SetActive(AreOut()); });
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
