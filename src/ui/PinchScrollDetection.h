// Tells how two fingers or the mouse wheel want to zoom: positive values out of the map, negative ones in.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/Math.h"

#include <array>

struct Touch;

class PinchScrollDetection final : public Component {
    MEMBERS_BY_NAME

public:
    float speed = 0.01f;

    static Event<float> OnPinch;

protected:
    void OnFrame() override;
    void OnDisabled() override;

private:
    struct Finger {
        int64_t id = 0;
        bool isDown = false;
        Vec2 position{0};
    };

    void Follow(const Touch& touch);

    std::array<Finger, 2> fingers;
    int32_t touchCount = 0;
    float prevMagnitude = 0; // 0: none
};
