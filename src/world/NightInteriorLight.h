// Lights of a building, and what glows in it, that burn at night while the player is near.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

class Drawable;
class Light;

class NightInteriorLight final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<Light>> lights; // none: all below
    std::vector<Ref<Drawable>> glows;
    float activeDistance = 60; // m
    float fadeSeconds = 1.5f;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    static bool IsNight();
    void Shine();

    std::vector<float> fullIntensity;
    std::vector<Color> fullGlow;
    float level = 0;
};
