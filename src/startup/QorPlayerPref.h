// Typed names for stored settings and counters; nothing is kept here.
#pragma once

#include "engine/prefs/Prefs.h"

namespace QorPlayerPref {

inline constexpr std::string_view SESSION_NUMBER = "session_number";

inline int32_t SessionNumber() // of launches
{
    return Prefs::GetInt(SESSION_NUMBER);
}

}
