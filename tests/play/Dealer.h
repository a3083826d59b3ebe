// Plays somebody who knows the game and lives by it. He claims what he has earned, learns and builds, buys
// cars on the laptop, sells them, and goes home to sleep: all with his feet, his eyes and the buttons that he
// sees.
#pragma once

#include "play/Walker.h"

#include <string>
#include <string_view>

class Button;
class Play;

namespace Hearthforge {
enum class ItemType : int32_t;
}

class Dealer {
public:
    explicit Dealer(Play& newPlay);

    bool LiveDay(); // from one morning to the next; false: he got stuck

    struct Day {
        int32_t claimed = 0, learnt = 0, built = 0, bought = 0, sold = 0;
    };
    Day today;
    std::string diary;

private:
    void Note(const std::string& line);
    bool ComeFree();
    bool Press(std::string_view nameOrOperation);
    bool Use(Hearthforge::ItemType kind);

    void Claim();
    void LearnAndBuild();
    void Build(std::string_view building);
    void Buy();
    bool BuyOneInSight();
    void PutOnSale();
    void Serve();
    bool GoToBed();

    Play& play;
    Walker walker;
    bool wasAtShop = false; // since he last sold something
};
