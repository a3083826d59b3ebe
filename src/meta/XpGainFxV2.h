// Shows how experience comes: a badge pops up, flies into the HUD's bar and fills it.
//
// The wallet has the experience at once. So long as badges fly, the bar shows what they have brought so far,
// and a new level is celebrated only after them.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Routine.h"

#include <deque>

class Label;
class Rectangle;
class Slider;

class XpGainFxV2 final : public Component {
    MEMBERS_BY_NAME

public:
    static void Play(int32_t xp, int32_t totalBefore);
    static bool Pending(); // one flies, or is about to

    Ref<Rectangle> badge;
    Ref<Label> label;

protected:
    void OnLateFrame() override; // after the HUD has shown the wallet

private:
    struct Standing {
        int32_t level = 1, into = 0, need = 0;
    };
    struct Gain {
        int32_t xp = 0;
        Standing before, after;
    };

    static XpGainFxV2* Make();
    static Standing StandingAt(int64_t total);
    void Hold(const Standing& standing);
    Routine Run();
    Routine Fly(Gain gain);
    Routine Fill(Standing from, int32_t to, float share);

    static Ref<XpGainFxV2> instance;

    std::deque<Gain> queue;
    bool playing = false;
    bool holding = false;
    Standing shown;
};
