// The lamps of the drag race's start: one more each second, and green at last. The crowd answers.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class AudioSource;
class ParticleEmitter;

class StartLamps final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<SceneObject>> lamps;     // an equal number for each step
    Ref<AudioSource> step;                   // with each lamp before the green one
    Ref<AudioSource> badStart, perfectStart; // of the player's tyres
    Ref<AudioSource> cheers;
    std::vector<Ref<ParticleEmitter>> salute; // when the player wins

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    static constexpr size_t Steps = 4;
    Routine CountDown(float seconds);
    void Light(size_t number) const;
};
