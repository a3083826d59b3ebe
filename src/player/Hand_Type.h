// What the player holds in his hand to work with.
#pragma once

#include "engine/core/ValueTypes.h"

namespace Hearthforge {

enum class Hand_Type : int32_t {
    Free = 0,
    Repair = 1,
    Build = 2,
    Clean = 3,
    Any = 4, // asked for by things that every hand may use
    PressureWasher = 5,
    Polisher = 6
};

}

ENUM_NAMES(Hearthforge::Hand_Type, {"Free", Hearthforge::Hand_Type::Free},
           {"Repair", Hearthforge::Hand_Type::Repair}, {"Build", Hearthforge::Hand_Type::Build},
           {"Clean", Hearthforge::Hand_Type::Clean}, {"Any", Hearthforge::Hand_Type::Any},
           {"PressureWasher", Hearthforge::Hand_Type::PressureWasher},
           {"Polisher", Hearthforge::Hand_Type::Polisher});
