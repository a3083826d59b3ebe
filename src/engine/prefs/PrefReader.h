// Reads a save with SQLite, and judges it. It changes nothing on the disk.
#pragma once

#include "engine/prefs/PrefValue.h"

#include <filesystem>
#include <string>

class DatabaseError;

struct PrefReading {
    enum class Finding {
        Whole,
        Missing,
        Damaged,
        TooNew, // a newer game wrote it, in a way that this one doesn't know
        Refused // the disk doesn't let this process at it
    };
    Finding finding;
    std::string reason;
    PrefValues rows; // of a damaged one what could be read, and its seal
};

namespace PrefReader {

// Kept in the file's header. Raise it when an older game would lose or misread what is written now.
inline constexpr int Format = 1;

PrefReading Read(const std::filesystem::path& file);
bool MeansDamage(const DatabaseError& error, const std::filesystem::path& file);

}
