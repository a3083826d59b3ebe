// Light that scatters in the lens when the camera looks at the lamp or the sun of the same object: a glow,
// and ghosts across the picture. It fades as things cover the light.
#pragma once

#include "engine/core/Component.h"

class LensFlare : public Component {
    MEMBERS_BY_NAME

public:
    float intensity = 1;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};
