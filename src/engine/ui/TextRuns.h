// A text cut into runs of one look, by the tags that it holds.
//
//     <b>bold</b>  <color=#FFCC44>gold</color>  <size=40>large</size>  <sprite name=coin>  <sprite=0>
//
// Anything else between angle brackets is text.
#pragma once

#include "engine/core/Math.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct TextRun {
    std::string text;
    std::string sprite; // instead of a text: its name or number
    bool isBold = false;
    std::optional<Color> color;
    float size = 0; // 0: that of the label
};

std::vector<TextRun> SplitIntoRuns(std::string_view text, bool hasTags);
