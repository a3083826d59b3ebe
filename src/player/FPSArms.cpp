#include "player/FPSArms.h"

#include "engine/core/Members.h"

KIND(Hearthforge::FPSArms, Component) {}

namespace Hearthforge {

Ref<FPSArms> FPSArms::Instance;

void FPSArms::OnCreated()
{
    Instance = this;
}

// The hand can't be moved yet: whoever asks does without it.
bool FPSArms::Borrow()
{
    return false;
}

void FPSArms::Release()
{
    borrowed = false;
}

Routine FPSArms::MoveHand(Vec3 /*toPos*/, Vec3 /*toFinger*/, Vec3 /*toPalm*/, float /*toCurl*/,
                          float duration)
{
    co_await Wait::Seconds(duration);
}

}
