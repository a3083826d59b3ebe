// The base of the panels on which a player chooses the car that he takes to a game.
#pragma once

#include "engine/core/Component.h"

#include <string>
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
