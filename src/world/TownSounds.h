// What is heard of a town all around: loops by the hour and the weather. Under a roof and in a car all that
// comes from outdoors is quieter and duller.
#pragma once

#include "engine/core/Component.h"
#include "engine/render/Curve.h"

#include <memory>
#include <vector>

class AudioSource;
class DaySky;
struct AudioMixerGroup;

struct TownLoop {
    Ref<AudioSource> source;
    float volume = 1; // the most of it; what follows are shares
    Curve byHour;     // of the sky's day; none: the same at all hours
    float inDry = 1, inRain = 1;
    float outdoors = 1, indoors = 1;
    float fadeSeconds = 2;
};

class TownSounds final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<TownLoop> loops;
    std::shared_ptr<AudioMixerGroup> fromOutdoors; // shared by all sources that are there

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    Ref<DaySky> sky; // none: it is noon
};
