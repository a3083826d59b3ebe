// Single birds that call now and then by day, each from another place: a tree, or the air above whoever
// listens.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Routine.h"

#include <memory>

class AudioSource;
struct GameSound;

class BirdCalls final : public Component {
    MEMBERS_BY_NAME

public:
    std::shared_ptr<GameSound> call;
    Ref<AudioSource> bird;          // goes to where each one is
    Vec2 pause{5, 20};              // seconds from one to the next, at least and at most
    Vec2 aside{6, 14}, above{4, 8}; // metres from the ears
    float reach = 0;                // metres from here in which they live; 0: everywhere
    bool sitsInTrees = false;       // wherever there are some

protected:
    void OnEnabled() override { StartRoutine(CallNowAndThen()); }

private:
    Routine CallNowAndThen();
    void Call() const;
    Vec3 Place(const Vec3& ears) const;
};
