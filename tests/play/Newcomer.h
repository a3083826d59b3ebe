// Plays as somebody who has never seen the game: he reads the screen, and knows nothing else.
//
// He presses the glowing button of whatever lies open, else the golden one, else what a finger points at. On
// foot and at the wheel he goes to the thing with a green line round it, or where arrow and route lead;
// without these he follows the task to its marker, and uses there what the task names.
#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "play/Walker.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

class Button;
class Play;
enum class TutorialStep : int32_t;

namespace Hearthforge {
class ItemScript;
enum class ItemType : int32_t;
}

class Newcomer {
public:
    explicit Newcomer(Play& newPlay);

    // False: he didn't know how to go on, or got stuck; the diary ends with what he saw.
    bool LiveUntil(int32_t day);
    bool LiveUntil(const std::function<bool()>& isTrue);

    std::function<void()> onNewStep; // of the tutorial: what he does before he turns to it
    bool isHasty = false;            // he closes each panel once before he reads it

    std::string diary;
    std::string pictures; // "/tmp/day": a picture of each line of his diary, to look at; empty: none

private:
    static constexpr float ActingFrame = 1.0f / 15, WaitingFrame = 0.33f; // s

    bool Act();
    bool GiveUp(const std::string& reason);
    void Note(const std::string& line);
    bool TryAgain(const std::string& reason);
    bool Wait(const std::string& reason);

    void ReadTask();
    bool FollowSigns();
    bool FollowTask();
    bool Use(Hearthforge::ItemType kind, const SceneObject* goal = nullptr);
    bool UseThing(Ref<const Hearthforge::ItemScript> thing);
    bool Sell();
    bool Trade();
    bool PutUpFurniture();
    bool Drive();
    bool AnswerPanel();

    Play& play;
    Walker walker;
    std::string task, icon; // that the screen shows
    std::string wish;       // the word that he looks for on buttons
    bool hasBought = false; // in the shop that lies open
    bool hasClosed = false; // a panel, in this step
    std::optional<TutorialStep> step;
    const Button* lastPressed = nullptr; // a picture that did nothing doesn't tempt him again
    const Hearthforge::ItemScript* talkedTo = nullptr;
    std::vector<const Hearthforge::ItemScript*> tooExpensive; // until tomorrow
    int32_t presses = 0, failures = 0;
    int32_t attempts = 0; // at the task
    float waitsFor = 0;   // s
};
