// The base of the panels on which a player chooses the car that he takes to a game.
#pragma once

#include "engine/core/Component.h"

#include <string>
#include <string_view>
#include <vector>

class CarChoice : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> OwnedCarPrefab; // a row, with a child "CarIco" and a child "CarNameTxt"
    Ref<SceneObject> NoMyCarsPrefab; // shown when he has none
    Ref<SceneObject> ContentMyCars;  // holds the rows
    std::vector<std::string> MyGarageCarsArray;

    void ShowMyCars();
    void Close(); // he drives on

protected:
    CarChoice() = default;

    void OnEnabled() override { ShowMyCars(); }
    virtual bool TakesPart(int32_t /*carId*/) const { return true; }
    virtual void SetUpRow(SceneObject& row, const std::string& id) = 0;

    static void ShowCar(const SceneObject& row, int32_t carId);
    static void Clear(const SceneObject& rows);
};

// The hand-over to the scene of a game, for one car of the player's.
namespace MiniGame {

void Begin(std::string_view carString, std::string_view counterKey); // writes the save

// What he has paid for a game that can't begin awaits him in the town.
void Stake(int32_t coins);
int32_t StakeToReturn();
void HasBegun();
void GiveBack();

// Who leaves the scene of a game stands beside its spot once he is in the town.
void LeadBack();

}
