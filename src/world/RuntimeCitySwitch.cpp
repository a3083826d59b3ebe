/*
 * Swaps two scene objects once, as it is created.
 */
#include "world/RuntimeCitySwitch.h"

#include "engine/core/Members.h"

KIND(Dunmarrow::Streaming::RuntimeCitySwitch, Component)
{
    FIELD(authoringCity);
    FIELD(runtimeCity);
}

namespace Dunmarrow::Streaming {

void RuntimeCitySwitch::OnCreated()
{
    // With no replacement the authored town stays on.
    if (!runtimeCity)
        return;
    if (authoringCity)
        authoringCity->SetActive(false);
    runtimeCity->SetActive(true);
}

}
