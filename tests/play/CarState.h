// The condition of an owned car of the second economy, as a save has it:
//
//     {"v2_state_car3_1", CarState{.damage = 0.5, .dirt = 0.8}}
#pragma once

#include <fmt/format.h>

#include <string>

struct CarState {
    double damage = 0, paint = 0, fuel = 0, dirt = 0; // 0 is as new, 1 the worst
    int minute = 0;                                   // of the game, at which it was that dirty
    bool isWreck = false;
    int highestPrice = 12000;    // of its model
    std::string_view body, coat; // part by part, or it is drawn by the save's own chance

    operator std::string() const
    {
        std::string text =
            fmt::format("{};{};{};{};0;{};{:d};{}", damage, paint, fuel, dirt, minute, isWreck, highestPrice);
        return body.empty() ? text : text + fmt::format(";{};{}", body, coat);
    }
};
