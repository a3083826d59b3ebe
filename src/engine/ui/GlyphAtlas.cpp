#include "engine/ui/GlyphAtlas.h"

#include "engine/core/Log.h"

#include <algorithm>

namespace {

std::vector<uint8_t> pixels(size_t(GlyphAtlas::Width) * GlyphAtlas::FirstHeight);
GlyphAtlas::Rows changed;
int left = 0, top = 0, lineHeight = 0;

}

GlyphAtlas::Place GlyphAtlas::Add(const GlyphBitmap& field)
{
    if (left + field.width > Width) {
        left = 0;
        top += lineHeight;
        lineHeight = 0;
    }
    if (top + field.height > Height() && Height() < MaxHeight)
        pixels.resize(pixels.size() * 2);
    if (top + field.height > Height()) {
        static const bool isReported = (Log::Error("No room is left for more letters"), true);
        (void)isReported;
        return {};
    }
    for (int y = 0; y < field.height; ++y)
        std::copy_n(field.coverage.begin() + ptrdiff_t(y) * field.width, field.width,
                    pixels.begin() + ptrdiff_t(top + y) * Width + left);
    const Place place{Vec2(left, top + field.height) / float(Width),
                      Vec2(left + field.width, top) / float(Width)};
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

int GlyphAtlas::Height()
{
    return int(pixels.size() / Width);
}

GlyphAtlas::Rows GlyphAtlas::TakeChangedRows()
{
    return std::exchange(changed, Rows());
}
