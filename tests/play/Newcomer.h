// Plays as somebody who has never seen the game: he reads the screen, and knows nothing else.
//
// He presses the golden button of whatever lies open. On foot and at the wheel he follows the task to its
// marker, and uses there what the task names.
#pragma once

#include "engine/core/Math.h"
#include "play/Walker.h"

#include <string>
#include <vector>

class Play;

namespace Hearthforge {
class ItemScript;
enum class ItemType : int32_t;
}

class Newcomer {
public:
    explicit Newcomer(Play& newPlay);

    // False: he didn't know how to go on, or got stuck; the diary ends with what he saw.
    bool LiveUntil(int32_t day);

    std::string diary;

private:
    bool Act();
    bool GiveUp(const std::string& reason);
    void Note(const std::string& line);
    bool TryAgain(const std::string& reason);
    bool Wait(const std::string& reason);

    void ReadTask();
    bool FollowTask();
    bool Use(Hearthforge::ItemType kind);
    bool Sell();
    bool PutUpFurniture();
    bool Park();
    bool AnswerPanel();

    Play& play;
    Walker walker;
    std::string task, icon; // that the screen shows
    std::string wish;       // the word that he looks for on buttons
    bool hasBought = false; // in the shop that lies open
    const Hearthforge::ItemScript* talkedTo = nullptr;
    std::vector<const Hearthforge::ItemScript*> tooExpensive; // until tomorrow
    int32_t presses = 0, failures = 0;
    float waitsFor = 0; // s
};
