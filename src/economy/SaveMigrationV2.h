// Brings a save of the second economy up to date.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Economy {

struct EconomyProfileV2;

namespace SaveMigrationV2 {

inline constexpr std::string_view VersionKey = "v2_save_version";
inline constexpr int32_t Current = 5;
inline constexpr std::string_view ExperienceKey = "Experience";

// The first economy's levels: the experience for the first one, and how it grows.
inline constexpr double LegacyLevelBase = 1000;
inline constexpr double LegacyLevelGrowth = 1.035;

// The stored preferences. Nothing is saved here: the host saves once everything is written, because half a
// migration would convert the experience again at the next start.
class IPrefs {
public:
    virtual ~IPrefs() = default;
    virtual bool Has(std::string_view key) const = 0;
    virtual int32_t GetInt(std::string_view key, int32_t fallback) const = 0;
    virtual std::string GetString(std::string_view key, std::string_view fallback) const = 0;
    virtual void SetInt(std::string_view key, int32_t value) = 0;
    virtual void SetString(std::string_view key, std::string_view value) = 0;
    virtual void Delete(std::string_view key) = 0;
};

int32_t Run(IPrefs& prefs, const EconomyProfileV2& p); // returns the version that it found
void XpToLevelCurve(IPrefs& prefs, const EconomyProfileV2& p);
int32_t LegacyXpToNext(int32_t level);

// The second economy's experience for the same level and the same part of it.
int64_t ConvertLegacyXp(const EconomyProfileV2& p, int64_t legacyTotal);

}

}
