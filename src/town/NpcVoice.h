// What somebody at his place of work says when one talks to him.
#pragma once

#include "engine/core/Component.h"

#include <memory>

class AudioClip;

class NpcVoice final : public Component {
    MEMBERS_BY_NAME

public:
    std::shared_ptr<AudioClip> clip;
    float volume = 0.55f;

    static void PlayOn(const Component& npc); // who may have none
    void Play();
};
