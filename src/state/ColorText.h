// Colors as the save keeps them: a zero byte and four little-endian floats (r, g, b, a), in Base64.
#pragma once

#include "engine/core/Math.h"

#include <string>
#include <string_view>

std::string ColorToText(const Color& color);
Color TextToColor(std::string_view text); // 0, 0, 0, 0 for any other text
