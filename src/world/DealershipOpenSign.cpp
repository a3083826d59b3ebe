#include "world/DealershipOpenSign.h"

#include "engine/core/Members.h"

KIND(DealershipOpenSign, Component)
{
    FIELD(Cubes);
}
