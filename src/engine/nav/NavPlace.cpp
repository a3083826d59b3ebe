#include "engine/nav/NavPlace.h"

#include "engine/core/Members.h"

KIND(NavPlace, Component)
{
    FIELD(templates);
}
