#include "engine/render/Quality.h"

#include <algorithm>

namespace Quality {

static int current = 1;

int Level()
{
    return current;
}

void SetLevel(int level)
{
    level = std::clamp(level, 0, Levels - 1);
    if (level == current)
        return;
    current = level;
    Changed().Raise();
}

Event<>& Changed()
{
    static Event<> changed;
    return changed;
}

}
