#include "engine/prefs/PrefFile.h"

#include "engine/core/Log.h"
#include "engine/prefs/Database.h"
#include "engine/prefs/PrefReader.h"
#include "engine/prefs/PrefSalvage.h"
#include "engine/prefs/PrefSeal.h"

#include <fmt/format.h>

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <system_error>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

constexpr std::chrono::minutes CopyEvery(1);

void FlushToDisk(const fs::path& file)
{
    const int opened = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    const bool isFlushed = opened >= 0 && fsync(opened) == 0;
    const int reason = errno;
    if (opened >= 0)
        close(opened);
    if (!isFlushed)
        throw std::system_error(reason, std::generic_category());
}

}

struct PrefFile::Connection {
    Connection(const fs::path& file, const char* journal)
        : database(file, Database::Access::Write),
          put(Prepare(journal), "INSERT OR REPLACE INTO prefs VALUES (?1, ?2)"),
          remove(database, "DELETE FROM prefs WHERE key = ?1")
    {
    }

    // Whoever else changes a row breaks no seal but takes it off.
    Database& Prepare(const char* journal)
    {
        database.Run(fmt::format("PRAGMA journal_mode = {}", journal).c_str());
        database.Run("PRAGMA synchronous = NORMAL");
        database.Run("BEGIN IMMEDIATE");
        database.Run(
            "CREATE TABLE IF NOT EXISTS prefs (key TEXT PRIMARY KEY, value ANY) STRICT, WITHOUT ROWID");
        for (const auto& [change, row] : {std::pair("INSERT", "new"), {"UPDATE", "new"}, {"DELETE", "old"}})
            database.Run(fmt::format("CREATE TRIGGER IF NOT EXISTS unsealBy{0} AFTER {0} ON prefs "
                                     "WHEN {1}.key <> '{2}' BEGIN DELETE FROM prefs WHERE key = '{2}'; END",
                                     change, row, PrefSeal::Key)
                             .c_str());
        database.Run(fmt::format("PRAGMA user_version = {}", PrefReader::Format).c_str());
        database.Run("COMMIT");
        return database;
    }

    void Write(const PrefValues& changes, int32_t seal)
    {
        database.Run("BEGIN IMMEDIATE");
        for (const auto& [key, value] : changes)
            WriteRow(key, value);
        WriteRow(PrefSeal::Key, seal);
        database.Run("COMMIT");
    }

    void WriteRow(const std::string& key, const PrefValue& value)
    {
        Statement& statement = value.index() == 0 ? remove : put;
        statement.Bind(1, key);
        if (const auto* whole = std::get_if<int32_t>(&value))
            statement.Bind(2, *whole);
        else if (const auto* single = std::get_if<float>(&value))
            statement.Bind(2, double(*single));
        else if (const auto* text = std::get_if<std::string>(&value))
            statement.Bind(2, *text);
        statement.Step();
        statement.Rewind();
    }

    Database database;
    Statement put;
    Statement remove;
};

PrefFile::PrefFile(fs::path file) : path(std::move(file)) {}

PrefFile::~PrefFile()
{
    if (isInPlace && !isCopied)
        KeepGoodCopy();
    connection.reset();
    if (lock >= 0)
        close(lock);
}

PrefOpening PrefFile::Open()
{
    if (!Lock()) {
        Log::Error("Another process plays the save {}", path.string());
        return PrefOpening::InUse;
    }

    PrefReading reading = PrefReader::Read(path);
    switch (reading.finding) {
    case PrefReading::Finding::TooNew:
        Log::Error("The save {} was written by a newer game and stays as it is", path.string());
        return PrefOpening::TooNew;
    case PrefReading::Finding::Refused:
        Log::Error("The save {} can't be read: {}", path.string(), reading.reason);
        return PrefOpening::Unreadable;
    case PrefReading::Finding::Whole:
        contents = std::move(reading.rows);
        isInPlace = true;
        KeepGoodCopy();
        return PrefOpening::Ready;
    case PrefReading::Finding::Damaged:
        Log::Error("The save {} is damaged and will be set aside: {}", path.string(), reading.reason);
        Rescue(std::move(reading.rows));
        break;
    case PrefReading::Finding::Missing:
        break;
    }
    try {
        if (damage > PrefDamage::Repaired)
            SetAside(Beside(".good"));
        PutInPlace();
    } catch (const std::exception& error) {
        Log::Error("The save {} can't be written yet: {}", path.string(), error.what());
    }
    return PrefOpening::Ready;
}

// The first whole one of these is also the newest. Without any, each row comes from the first that has it.
void PrefFile::Rescue(PrefValues readable)
{
    PrefValues sources[]{SalvageRows(path), std::move(readable), SalvageRows(Beside(".good"))};
    damage = PrefDamage::Repaired;
    for (PrefValues& rows : sources) {
        if (PrefSeal::TakeFrom(rows) == PrefSeal::State::Whole) {
            contents = std::move(rows);
            return;
        }
    }
    for (PrefValues& rows : sources)
        contents.merge(rows);
    if (contents.empty())
        damage = fs::is_empty(path) ? PrefDamage::None : PrefDamage::Lost;
    else
        damage = PrefDamage::Partly;
}

// The system drops the lock when the process ends, however it ends.
bool PrefFile::Lock()
{
    std::error_code ignored; // the first write will tell
    fs::create_directories(path.parent_path(), ignored);
    if (lock < 0)
        lock = open(Beside(".lock").c_str(), O_RDONLY | O_CREAT | O_CLOEXEC, 0644);
    if (lock < 0 || flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK)
        return true;
    close(lock);
    lock = -1;
    return false;
}

void PrefFile::Write(const PrefValues& changes)
{
    for (const auto& [key, value] : changes) {
        if (value.index() == 0)
            contents.erase(key);
        else
            contents.insert_or_assign(key, value);
    }
    isCopied = isCopied && changes.empty();
    if (isInPlace && IsGone()) {
        Log::Warning("Somebody has taken the save {} away: it is written anew", path.string());
        isInPlace = false;
        close(std::exchange(lock, -1)); // it may be gone too
    }
    if (lock < 0 && !Lock())
        throw std::runtime_error("another process plays it");
    if (isInPlace && !changes.empty())
        Commit(changes);
    if (!isInPlace)
        PutInPlace();
    if (!isCopied && std::chrono::steady_clock::now() >= nextCopy)
        KeepGoodCopy();
}

bool PrefFile::IsGone() const
{
    std::error_code unknown;
    return connection ? connection->database.HasMoved() : !fs::exists(path, unknown) && !unknown;
}

void PrefFile::Commit(const PrefValues& changes)
{
    try {
        if (!connection)
            connection = std::make_unique<Connection>(path, "WAL");
        connection->Write(changes, PrefSeal::SumOf(contents));
    } catch (const DatabaseError& error) {
        connection.reset(); // takes the transaction back, and the next try starts afresh
        if (!PrefReader::MeansDamage(error, path))
            throw;
        Log::Error("The save {} was damaged meanwhile and is written anew: {}", path.string(), error.what());
        isInPlace = false;
    }
}

void PrefFile::PutInPlace()
{
    connection.reset();
    const fs::path fresh = WriteAnew(path);
    SetAside(path);
    fs::rename(fresh, path);
    isInPlace = true;
}

void PrefFile::KeepGoodCopy()
{
    nextCopy = std::chrono::steady_clock::now() + CopyEvery;
    connection.reset(); // brings the log into the file, so that a damaged log costs no more than a minute
    try {
        fs::rename(WriteAnew(Beside(".good")), Beside(".good"));
        isCopied = true;
    } catch (const std::exception& error) {
        Log::Warning("The save {} has no fresh copy: {}", path.string(), error.what());
    }
}

// Under another name, for nobody may ever find half a save.
fs::path PrefFile::WriteAnew(const fs::path& target) const
{
    const fs::path fresh = target.string() + ".new";
    fs::remove(fresh);
    try {
        Connection(fresh, "OFF").Write(contents, PrefSeal::SumOf(contents));
        FlushToDisk(fresh);
    } catch (...) {
        std::error_code ignored;
        fs::remove(fresh, ignored); // it would only take room
        throw;
    }
    return fresh;
}

// Its place is never empty meanwhile: that would mean that the player wants a new game.
void PrefFile::SetAside(const fs::path& file) const
{
    const auto beside = [this](int number) { return Beside(".damaged" + std::to_string(number)).string(); };
    int number = 1;
    while (fs::exists(beside(number)))
        ++number;
    const bool isWorthKeeping = fs::exists(file) && !fs::is_empty(file);
    if (isWorthKeeping)
        fs::copy_file(file, beside(number));
    for (const char* part : {"-wal", "-journal"}) {
        const std::string log = file.string() + part;
        if (isWorthKeeping && fs::exists(log))
            fs::rename(log, beside(number) + part);
        else
            fs::remove(log);
    }
    fs::remove(file.string() + "-shm"); // an index that SQLite makes anew
}
