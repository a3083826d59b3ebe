// A checksum over all rows of a save, in a row of its own, since SQLite has none: it tells when a damaged
// byte has made another value of one.
#pragma once

#include "engine/prefs/PrefValue.h"

namespace PrefSeal {

inline constexpr const char* Key = "Seal";

enum class State {
    None, // somebody else has changed a row since, with another program or an older game
    Whole,
    Broken
};

int32_t SumOf(const PrefValues& rows);
State TakeFrom(PrefValues& rows); // as they were read, with the seal among them

}
