// Dims the flare that the sun makes in the lens as night falls. Whatever covers the sun, LensFlare sees
// itself.
#pragma once

#include "engine/core/Component.h"

class LensFlare;

class SunFlare final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnCreated() override;
    void OnLateFrame() override;

private:
    Ref<LensFlare> flare;
    float intensity = 0; // as authored
};
