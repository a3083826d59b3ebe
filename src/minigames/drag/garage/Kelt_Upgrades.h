// What the drag garage has done to a car: five levels each of engine, handling and speed. They are kept under
// a name of the save, and the car drives with them.
#pragma once

#include "engine/core/Component.h"
#include "minigames/drag/garage/Kelt_CartItem.h"

#include <string>

class Kelt_Upgrades final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr int32_t Highest = 5;

    static std::string PlayersName(std::string_view model); // in the save
    void Load(std::string_view newSaveName);
    int32_t Level(CartItemType kind) const;
    void Raise(CartItemType kind);
    float Factor(CartItemType kind) const; // by which the car is better than from the works

private:
    std::string KeyOf(CartItemType kind) const;
    void Apply() const;

    std::string saveName;
};
