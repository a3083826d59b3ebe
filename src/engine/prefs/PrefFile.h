// The save on disk: an SQLite file with one row a key, and beside it
//
//     <file>.lock       held by the process that plays this save
//     <file>.good       a copy of the last save that was whole when the game started
//     <file>.damaged1   what couldn't be read any more; these are never deleted
#pragma once

#include "engine/prefs/PrefValue.h"

#include <filesystem>
#include <memory>
#include <string>

enum class PrefOpening {
    Ready,
    InUse,      // another process plays this save
    TooNew,     // a newer game wrote it, in a way that this one doesn't know
    Unreadable, // there is a save, but this process isn't let at it, and starting anew would hide it
};

class PrefFile {
public:
    explicit PrefFile(std::filesystem::path file);
    ~PrefFile();
    PrefFile(const PrefFile&) = delete;
    PrefFile& operator=(const PrefFile&) = delete;

    // Takes the save for this process, checks and reads it, and renews the good copy. A damaged save is set
    // aside, and the good copy takes its place. A disk that can't be written to hinders none of it.
    PrefOpening Open();

    // What the file holds, or will as soon as the disk lets it.
    const PrefValues& Contents() const { return contents; }

    // All of the changes in one transaction; throws when none of them could be written.
    void Write(const PrefValues& changes);

private:
    struct Connection;

    bool Lock(); // false when another process holds it
    PrefOpening ReadGoodCopy();
    void KeepGoodCopy();
    void SetAside(const std::filesystem::path& damaged);
    void Commit(const PrefValues& changes);
    std::filesystem::path Beside(const std::string& ending) const { return path.string() + ending; }

    std::filesystem::path path;
    int lock = -1;
    PrefValues contents;
    bool isDamaged = false; // what lies in the file's place must make way
    bool isNew = false;     // the file holds nothing yet, so all contents must go into it
    std::unique_ptr<Connection> connection;
};
