// What kinds of messages there are, and how each looks: a new one is a name here and a line in StyleOf.
#pragma once

#include "engine/core/Math.h"

#include <cstdint>

enum class NotificationKind : int32_t { Ok, Error, Hint, Info, Night };

struct NotificationStyle {
    float seconds; // that it stays
    const char* icon;
    Color color;
};

NotificationStyle StyleOf(NotificationKind kind); // as Info, for a number that is none
