// What a tool leaves on a car's paint where it touches it.
#pragma once

#include <cstdint>

enum class PaintTrace : uint8_t { Washed, Foam, Wet, Done }; // Done: by the spray gun, or by the polisher
