// Lights of a building that burn at night while the player is near.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class Light;

class NightInteriorLight final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<Light>> lights; // none: all below
    float activeDistance = 60;      // m
    float fadeSeconds = 1.5f;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void Shine();

    std::vector<float> fullIntensity;
    float level = 0;
};
