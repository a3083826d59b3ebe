// One sound of the game: its clips, and how they are played. Written in assets/records/sounds.
#pragma once

#include "engine/core/ValueTypes.h"

#include <limits>
#include <memory>
#include <vector>

class AudioClip;

struct GameSound {
    enum class Bus : int32_t { UI, Voice, Sfx, Tool };

    Bus bus = Bus::Sfx;
    std::vector<std::shared_ptr<AudioClip>> clips;
    std::vector<std::shared_ptr<AudioClip>> femaleClips; // where a woman speaks; none: she takes the others
    float volume = 1;                                    // besides the level of its bus
    float pitchJitter = 0;                               // each time higher or lower by up to so much
    float cooldown = 0;                                  // seconds before it is heard again

    double lastPlayed = -std::numeric_limits<double>::infinity(); // in real time
    int lastIndex = -1;

    // What to play now: never the same variant twice in a row. None while it cools down.
    std::shared_ptr<AudioClip> Pick(bool female);
    float Pitch() const;
};

ENUM_NAMES(GameSound::Bus, {"UI", GameSound::Bus::UI}, {"Voice", GameSound::Bus::Voice},
           {"Sfx", GameSound::Bus::Sfx}, {"Tool", GameSound::Bus::Tool});
