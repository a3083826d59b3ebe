// The game's one preference store, under short names: Prefs::GetInt("Money").
//
// The main loop commits at the end of a frame that asked for it, and at once when the game is left.
#pragma once

#include "engine/prefs/PrefStore.h"

namespace Prefs {

PrefStore& Store();

inline bool Has(std::string_view key)
{
    return Store().Has(key);
}
inline int32_t GetInt(std::string_view key, int32_t fallback = 0)
{
    return Store().GetInt(key, fallback);
}
inline float GetFloat(std::string_view key, float fallback = 0)
{
    return Store().GetFloat(key, fallback);
}
inline std::string GetText(std::string_view key, std::string_view fallback = "")
{
    return Store().GetText(key, fallback);
}
inline void SetInt(std::string_view key, int32_t value)
{
    Store().SetInt(key, value);
}
inline void SetFloat(std::string_view key, float value)
{
    Store().SetFloat(key, value);
}
inline void SetText(std::string_view key, std::string_view value)
{
    Store().SetText(key, value);
}
inline void Delete(std::string_view key)
{
    Store().Delete(key);
}
inline void DeleteAll()
{
    Store().DeleteAll();
}
inline void Save()
{
    Store().Save();
}

}
