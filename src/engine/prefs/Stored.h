// A value of the save under its name: a line in the header of whoever owns it, for all who ask.
//
//     inline constexpr Stored<int32_t> Day{"Day"};
//     Day.Set(Day.Get() + 1);
//
// Truth is stored as 1.
#pragma once

#include "base/Rounding.h"
#include "engine/prefs/Prefs.h"

#include <type_traits>

template <class T>
struct Stored {
    std::string_view key;
    T absent{}; // how it reads when nothing is stored

    bool Exists() const { return Prefs::Has(key); }
    void Delete() const { Prefs::Delete(key); }

    T Get() const
    {
        if constexpr (std::is_same_v<T, bool>)
            return Prefs::GetInt(key, absent) == 1;
        else if constexpr (std::is_same_v<T, float>)
            return Prefs::GetFloat(key, absent);
        else
            return T(Prefs::GetInt(key, int32_t(absent)));
    }
    void Set(T value) const
    {
        if constexpr (std::is_same_v<T, float>)
            Prefs::SetFloat(key, value);
        else
            Prefs::SetInt(key, int32_t(value));
    }
    void Raise(int32_t by) const { Set(SaturateToInt32(double(Get()) + by)); }
};

struct StoredText {
    std::string_view key;

    bool Exists() const { return Prefs::Has(key); }
    std::string Get() const { return Prefs::GetText(key); }
    void Set(std::string_view value) const { Prefs::SetText(key, value); }
    void Delete() const { Prefs::Delete(key); }
};
