// Plays somebody who knows the game and lives by it. He buys what promises a profit, has it mended where that
// pays, bargains, hires help, claims what he has earned, learns and builds, and goes home to sleep: all with
// his feet, his eyes and the buttons that he sees, and one thing after the other.
#pragma once

#include "play/Walker.h"

#include <optional>
#include <set>
#include <string>
#include <string_view>

class Button;
class BuyerPutOnSale;
class Play;
class SceneObject;
class Slider;
namespace Hearthforge {
class CarInfoRandomizer;
class ItemScript;
class ServiceBay;
enum class ItemType : int32_t;
}

class Dealer {
public:
    explicit Dealer(Play& newPlay);

    bool LiveDay(); // from one morning to the next; false: he got stuck

    struct Day {
        int32_t claimed = 0, learnt = 0, built = 0, bought = 0, sold = 0, washed = 0;
    };
    Day today;
    std::string errand; // that the game proposed to him this morning
    std::string diary;
    int64_t Worth() const; // coins: what he has, and what he has paid for his cars and buildings

private:
    struct Offer {
        std::string model;
        int32_t price = 0;
        auto operator<=>(const Offer&) const = default;
    };

    void Note(const std::string& line);
    bool ComeFree();
    bool Press(std::string_view nameOrOperation);
    bool Use(Hearthforge::ItemType kind);
    bool Use(const Hearthforge::ItemScript& thing);
    static int32_t Money();
    static int32_t PriceOn(const SceneObject& label);

    bool OpenOffice();
    void ReadErrand();
    void TradeV1();
    void TradeV2();
    void Claim();
    void LearnAndBuild();
    void Build(std::string_view building);
    bool GoToBed();

    // --- his cars, and whoever wants them (DealerTrade.cpp) ------------------------------------------------

    bool OpenLaptop();
    void Buy();
    bool ChooseDearest(std::string_view buttonName, int32_t most);
    std::optional<Offer> TakeDearest(int32_t most);
    void BuyInStreet(size_t upTo);
    void BuyChosen();
    void HaveTowed();
    static bool CanHire();
    void HireHelp();
    void PutOnSale();
    void SetPrice(const BuyerPutOnSale& panel);
    void MoveTo(const Slider& slider, float part);
    void Serve();

    // --- what he has done to them (DealerServices.cpp) -----------------------------------------------------

    void LookAfterCars();
    static bool Pays();
    static bool IsWorthWork(const Hearthforge::CarInfoRandomizer& car);
    bool HaveMoved(const SceneObject& car, std::string_view choice, std::string_view payment);
    bool DriveTo(const Hearthforge::ServiceBay* bay);
    void GetIn(const SceneObject& car);
    void Refuel(const SceneObject& car);
    void Repair(const Hearthforge::CarInfoRandomizer& car);
    void Wash(const Hearthforge::CarInfoRandomizer& car);
    void Paint(const Hearthforge::CarInfoRandomizer& car);
    void WaitFor(const SceneObject& car);

    static constexpr size_t Most = 3; // cars at a time
    static constexpr float ActingFrame = 1.0f / 15, DrivingFrame = 0.1f, WaitingFrame = 0.33f; // s

    Play& play;
    Walker walker;
    std::set<Offer> offers;      // that the laptop has shown him last
    std::string chosen;          // the model that he goes for
    bool repairsPay = true;      // as far as he knows
    int64_t builtFor = 0;        // coins
    int32_t soldWhenAtShop = -1; // today: there is nothing new before he has sold another
};
