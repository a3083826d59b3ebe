/*
 * Keeps a list of the enabled lights, in the order they were enabled, from which All and Sun
 * answer.
 */
#include "engine/render/Light.h"

#include "engine/core/Members.h"

#include <algorithm>

KIND(Light, Component)
{
    FIELD(type);
    FIELD(color);
    FIELD(intensity);
    FIELD(range);
    FIELD(angle);
    FIELD(innerAngle);
    FIELD(throwsShadows);
    FIELD(shadowStrength);
    FIELD(layers);
}

static std::vector<Light*> lights;

const std::vector<Light*>& Light::All()
{
    return lights;
}

// Null when no sun is enabled; with several, the one enabled earliest wins.
Light* Light::Sun()
{
    const auto sun = std::ranges::find(lights, LightType::Sun, &Light::type);
    return sun == lights.end() ? nullptr : *sun;
}

void Light::OnEnabled()
{
    lights.push_back(this);
}
void Light::OnDisabled()
{
    std::erase(lights, this);
}
