#include "engine/render/Quality.h"

#include <algorithm>
#include <array>
#include <cmath>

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

float LodBias()
{
    static constexpr std::array<float, Levels> biases{0.43f, 0.56f, 1.0f};
    return biases[size_t(current)];
}

float DetailReach()
{
    static constexpr std::array<float, Levels> reaches{1, 1.6f, INFINITY};
    return reaches[size_t(current)];
}

float ShadowDistance()
{
    static constexpr std::array<float, Levels> distances{24, 45, 70};
    return distances[size_t(current)];
}

float LeastShadow()
{
    return current == 0 ? 0.65f : 0;
}

Event<>& Changed()
{
    static Event<> changed;
    return changed;
}

}
