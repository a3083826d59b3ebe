#include "player/FPSArms.h"

#include "engine/core/Members.h"

KIND(Hearthforge::FPSArms, Component) {}

namespace Hearthforge {

Ref<FPSArms> FPSArms::Instance;

void FPSArms::OnCreated()
{
    Instance = this;
}

}
