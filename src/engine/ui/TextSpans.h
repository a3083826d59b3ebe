// Cuts the runs of a text where its direction changes or another font has to lend its letters, so that each
// piece can be shaped at once.
#pragma once

#include "engine/ui/TextRuns.h"

#include <memory>

class Font;

struct TextSpan {
    const TextRun* run;
    std::string_view text; // empty: the run's sprite
    Font* font;
    uint8_t level; // how deep directions are nested: odd ones run from right to left

    bool IsRightToLeft() const { return level % 2 == 1; }
};

// In the order in which the text is read; the runs must outlive them.
std::vector<TextSpan> SplitIntoSpans(const std::vector<TextRun>& runs, const std::shared_ptr<Font>& font);
