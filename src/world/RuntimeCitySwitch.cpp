#include "world/RuntimeCitySwitch.h"

#include "engine/core/Members.h"

KIND(RuntimeCitySwitch, Component)
{
    FIELD(authoringCity);
    FIELD(runtimeCity);
}

void RuntimeCitySwitch::OnCreated()
{
    if (!runtimeCity)
        return;
    if (authoringCity)
        authoringCity->SetActive(false);
    runtimeCity->SetActive(true);
}
