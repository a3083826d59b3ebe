// The whole game as a process: everything started in its order, run frame by frame, and ended.
//
// The same for the player's window, for pictures, and for tests that play without a screen.
#pragma once

#include <filesystem>
#include <string>

struct GameOptions {
    std::string scene = "Boot";
    std::filesystem::path save; // empty: nothing is kept
    bool isTouchPlay = false;   // stick and pad on the screen; the mouse is a finger
    bool hasTestStore = false;  // it gives what costs real money elsewhere, for nothing
};

namespace Game {

enum class Beginning { Ready, SaveInUse, SaveTooNew, SaveUnreadable, NoScene };

Beginning Start(const GameOptions& options);
// For pictures and measures: frames go by in no time until all that the camera sees of the town is there.
void ShowTown();

void End();

std::filesystem::path SaveOfPlayer(); // where this user's save belongs

}
