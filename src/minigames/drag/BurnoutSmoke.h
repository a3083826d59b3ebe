// The smoke of a race car's tyres while they spin at the start.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class ParticleEmitter;

class BurnoutSmoke final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnStarted() override;

private:
    std::vector<Ref<ParticleEmitter>> wheels; // one at each that is driven
};
