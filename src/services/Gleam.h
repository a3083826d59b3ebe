// Glints on the paint of a car that has just become clean, new or polished. They go by themselves.
#pragma once

#include "engine/core/Component.h"

class ParticleEmitter;

namespace Hearthforge {

class Gleam final : public Component {
    MEMBERS_BY_NAME

public:
    static void On(SceneObject& car);

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    Ref<ParticleEmitter> glints;
};

}
