// Sounds as long as its button is held.
#pragma once

#include "engine/core/Component.h"

class AudioSource;

class Horn final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<AudioSource> hornSource;

    void PlayHorn();
    void StopHorn();
};
