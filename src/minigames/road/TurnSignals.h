// Tells others where the player is about to turn. It goes out by itself after the bend.
#pragma once

#include "engine/core/Component.h"

class AudioSource;
class Picture;

class TurnSignals final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Picture> left, right;

    static int32_t Direction(); // -1 left, 1 right, 0 straight on

    void SignalLeft() { Signal(-1); }
    void SignalRight() { Signal(1); }

protected:
    void OnFrame() override;
    void OnDisabled() override;

private:
    void Signal(int32_t to);

    float blinksFor = 0; // seconds
    float turned = 0;    // degrees since it was set
    float yaw = 0;
};
