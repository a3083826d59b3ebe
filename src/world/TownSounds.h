// What is heard of the town itself: birds in the morning, its own murmur by day, crickets at night, and the
// rain, which drums on the roof of whoever sits in his car.
#pragma once

#include "engine/core/Component.h"

#include <memory>

class AudioSource;
struct GameSound;

class TownSounds final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<AudioSource> morning, day, night, rain, roof; // loops, as loud as they get
    std::shared_ptr<GameSound> bird;                  // a single one now and then, from somewhere near

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    struct Loop {
        Ref<AudioSource> source;
        float full;
    };
    static void Fade(const Loop& loop, float share, float seconds);
    void Sing();

    Loop loops[5];
    double nextBird = 0; // in game time
};
