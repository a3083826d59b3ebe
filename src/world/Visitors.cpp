#include "world/Visitors.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "world/NPCManager.h"

#include <array>

KIND(Visitors, Component)
{
    OPERATION(LookAtClock);
    OPERATION(DoSomething);
}

void Visitors::OnEnabled()
{
    LookAtClock();
    CallRepeatedly("LookAtClock", 5, 5);
    CallRepeatedly("DoSomething", 1, 2.5f);
}

void Visitors::LookAtClock()
{
    const bool isOut = !NPCManager::Instance || !NPCManager::Instance->SendEveryoneToHome;
    Object().ForEachChild([isOut](SceneObject& visitor) { visitor.SetActive(isOut); });
}

void Visitors::DoSomething()
{
    static constexpr std::array<const char*, 4> gestures{"Think", "Agree", "Refuse",
                                                         "Agree"}; // none is heard
    if (Object().ChildCount() == 0)
        return;
    Random& chance = Random::Shared();
    const auto visitor = Object().Child(size_t(chance.Below(int32_t(Object().ChildCount()))));
    if (const auto animator = visitor->Get<Animator>(); animator && visitor->IsActive())
        animator->CrossFade(gestures[size_t(chance.Below(int32_t(gestures.size())))], 0.25f);
}
