// Turns a glyph's bitmap into distances from its edge, from which a shader draws it sharp at every size.
#pragma once

#include <cstdint>
#include <vector>

struct GlyphBitmap {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> coverage; // 0 outside, 255 inside, between them on the edge; the top row first
};

// The result is wider and higher by twice the reach. 128 lies on the edge, 255 and 0 a reach inside and
// outside of it.
GlyphBitmap MakeDistanceField(const GlyphBitmap& glyph, int reach);
