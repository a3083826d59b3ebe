// Confetti that falls behind good news, over the whole element, as long as it is shown.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

class Rectangle;

class Confetti final : public Component {
    MEMBERS_BY_NAME

public:
    int32_t count = 44;

protected:
    void OnCreated() override;
    void OnEnabled() override { time = 0; }
    void OnFrame() override;

private:
    struct Piece {
        Ref<Rectangle> place;
        float column; // 0 to 1
        float begin;  // of its fall, as a part of the way
        float seconds;
        float turns; // a second
    };
    std::vector<Piece> pieces;
    float time = 0;
};
