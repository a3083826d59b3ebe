#include "engine/ui/GlyphAtlas.h"

#include "engine/core/Log.h"

#include <algorithm>

namespace {

std::vector<uint8_t> pixels(size_t(GlyphAtlas::Size) * GlyphAtlas::Size);
GlyphAtlas::Rows changed;
int left = 0, top = 0, lineHeight = 0;

}

GlyphAtlas::Place GlyphAtlas::Add(const GlyphBitmap& field)
{
    if (left + field.width > Size) {
        left = 0;
        top += lineHeight;
        lineHeight = 0;
    }
    if (top + field.height > Size) {
        static const bool isReported = (Log::Error("No room is left for more letters"), true);
        (void)isReported;
        return {};
    }
    for (int y = 0; y < field.height; ++y)
        std::copy_n(field.coverage.begin() + ptrdiff_t(y) * field.width, field.width,
                    pixels.begin() + ptrdiff_t(top + y) * Size + left);
    const Place place{Vec2(left, top + field.height) / float(Size),
                      Vec2(left + field.width, top) / float(Size)};
    lineHeight = std::max(lineHeight, field.height);
    if (changed.begin == changed.end)
        changed = {top, top + field.height};
    changed = {std::min(changed.begin, top), std::max(changed.end, top + field.height)};
    left += field.width;
    return place;
}

const std::vector<uint8_t>& GlyphAtlas::Pixels()
{
    return pixels;
}

GlyphAtlas::Rows GlyphAtlas::TakeChangedRows()
{
    return std::exchange(changed, Rows());
}
