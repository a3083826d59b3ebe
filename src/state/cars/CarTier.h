// How good the models of the first economy are, from F to A.
#pragma once

#include "engine/core/ValueTypes.h"

namespace Hearthforge {

enum class CarTier : int32_t { F, E, D, C, B, A };

}

ENUM_NAMES(Hearthforge::CarTier, {"F", Hearthforge::CarTier::F}, {"E", Hearthforge::CarTier::E},
           {"D", Hearthforge::CarTier::D}, {"C", Hearthforge::CarTier::C}, {"B", Hearthforge::CarTier::B},
           {"A", Hearthforge::CarTier::A});
