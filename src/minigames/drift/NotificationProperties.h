// What a message on the screen of a driving scene says.
#pragma once

#include "engine/core/Math.h"

#include <optional>
#include <string>

struct NotificationProperties {
    std::string message;
    std::string amount{};
    float duration = 0; // seconds; 0: as long as the slot shows all others
    std::optional<Color> messageColor{}, amountColor{};
    bool prioritize = false; // it takes the place of what is there and waits
    bool goldSprite = false;
};
