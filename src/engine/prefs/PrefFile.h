// The save on disk: an SQLite file with one row a key, and beside it
//
//     <file>.lock       held by the process that plays this save
//     <file>.good       a copy, at most a minute old while somebody plays
//     <file>.damaged1   what had to make way, such as a damaged save; these are never deleted
//
// Who deletes the save between two sessions wants a new game. One that goes during a session is written anew.
#pragma once

#include "engine/prefs/PrefValue.h"

#include <chrono>
#include <filesystem>
#include <memory>
#include <string>

enum class PrefOpening {
    Ready,
    InUse,      // another process plays this save
    TooNew,     // a newer game wrote it, in a way that this one doesn't know
    Unreadable, // there is a save, but this process isn't let at it, and starting anew would hide it
};

// What was found at the start, and what has come of it.
enum class PrefDamage {
    None,
    Repaired, // at most the last minute is missing
    Partly,   // all that could still be read is there
    Lost
};

class PrefFile {
public:
    explicit PrefFile(std::filesystem::path file);
    ~PrefFile();
    PrefFile(const PrefFile&) = delete;
    PrefFile& operator=(const PrefFile&) = delete;

    // Takes the save for this process, checks and reads it. A damaged one is set aside, and the best that can
    // be had takes its place. A disk that can't be written to hinders none of it.
    PrefOpening Open();
    PrefDamage Damage() const { return damage; }

    // What the file holds, or will as soon as the disk lets it.
    const PrefValues& Contents() const { return contents; }

    // All of the changes in one transaction; throws when none of them could be written.
    void Write(const PrefValues& changes);

private:
    struct Connection;

    bool Lock(); // false when another process holds it
    void Rescue(PrefValues readable);
    bool IsGone() const;
    void Commit(const PrefValues& changes);
    void PutInPlace();
    void KeepGoodCopy();
    std::filesystem::path WriteAnew(const std::filesystem::path& target) const;
    void SetAside(const std::filesystem::path& file) const;
    std::filesystem::path Beside(const std::string& ending) const { return path.string() + ending; }

    std::filesystem::path path;
    int lock = -1;
    PrefValues contents;
    PrefDamage damage = PrefDamage::None;
    bool isInPlace = false; // else all contents must go into a new file
    bool isCopied = false;  // as it is now
    std::chrono::steady_clock::time_point nextCopy;
    std::unique_ptr<Connection> connection;
};
