// The one texture that holds the distance fields of all glyphs, filled line by line. It grows downwards: room
// for the Latin letters of our fonts at first, for 4,800 Chinese ones at last.
#pragma once

#include "engine/core/Math.h"
#include "engine/ui/DistanceField.h"

class GlyphAtlas {
public:
    static constexpr int Width = 2048;
    static constexpr int FirstHeight = Width / 4;
    static constexpr int MaxHeight = 4 * Width;

    struct Place {     // in parts of the width, upright too
        Vec2 uvMin{0}; // lower left
        Vec2 uvMax{0};
    };
    static Place Add(const GlyphBitmap& field); // when it is full, an empty place and one message

    static const std::vector<uint8_t>& Pixels(); // the top row first
    static int Height();

    // The rows that have changed since they were asked for, from the first to behind the last.
    struct Rows {
        int begin = 0;
        int end = 0;
    };
    static Rows TakeChangedRows();
};
