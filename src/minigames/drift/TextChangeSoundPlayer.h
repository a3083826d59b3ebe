// Ticks as long as a text goes on changing; each change after a rest begins with its tick.
#pragma once

#include "engine/core/Component.h"

#include <memory>
#include <string>

class AudioClip;
class AudioSource;
class Label;

class TextChangeSoundPlayer final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> text;
    std::shared_ptr<AudioClip> sound;

protected:
    void OnCreated() override;
    void OnLateFrame() override;

private:
    Ref<AudioSource> audioSource;
    std::string lastValue;
    double lastChange = 0; // in unscaled time; 0: none yet
};
