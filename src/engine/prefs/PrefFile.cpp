#include "engine/prefs/PrefFile.h"

#include "engine/core/Log.h"
#include "engine/prefs/Database.h"

#include <fmt/format.h>

#include <algorithm>
#include <cerrno>
#include <fcntl.h>
#include <limits>
#include <sqlite3.h>
#include <sys/file.h>
#include <system_error>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// Kept in the file's header. Raise it when an older game would lose or misread what is written now.
constexpr int Format = 1;

enum class Finding { Whole, Missing, Damaged, TooNew, Refused };

struct Reading {
    Finding finding;
    std::string reason;
    PrefValues values;
};

bool MeansDamage(const DatabaseError& error, const fs::path& file)
{
    switch (error.code) {
    case SQLITE_IOERR_READ:
    case SQLITE_IOERR_CORRUPTFS:
        return true;
    case SQLITE_READONLY: // the disk would allow it, so it is the file that says so
        return access(file.c_str(), W_OK) == 0;
    default:
        const int kind = error.code & 0xff;
        return kind == SQLITE_CORRUPT || kind == SQLITE_NOTADB;
    }
}

// SQLite has no NaN: it is stored as null.
PrefValue ReadValue(const Statement& row, int column)
{
    switch (row.Type(column)) {
    case SQLITE_INTEGER:
        if (const int64_t value = row.Int(column); value == int32_t(value))
            return int32_t(value);
        return {};
    case SQLITE_FLOAT:
        return float(row.Float(column));
    case SQLITE_TEXT:
        return std::string(row.Text(column));
    case SQLITE_NULL:
        return std::numeric_limits<float>::quiet_NaN();
    default:
        return {};
    }
}

Reading ReadRows(const fs::path& file)
{
    Database database(file, Database::Access::Read);
    Statement format(database, "PRAGMA user_version");
    if (format.Step() && format.Int(0) > Format)
        return {Finding::TooNew, {}, {}};
    Statement check(database, "PRAGMA integrity_check(1)");
    check.Step();
    if (std::string fault(check.Text(0)); fault != "ok") {
        std::ranges::replace(fault, '\n', ' ');
        return {Finding::Damaged, std::move(fault), {}};
    }
    Statement table(database, "SELECT 1 FROM sqlite_schema WHERE name = 'prefs'");
    if (!table.Step())
        return {Finding::Missing, {}, {}};

    Reading reading{Finding::Whole, {}, {}};
    Statement rows(database, "SELECT key, value FROM prefs");
    while (rows.Step()) {
        PrefValue value = ReadValue(rows, 1);
        if (value.index() == 0)
            Log::Warning("The save's value of \"{}\" is of no known type", rows.Text(0));
        else
            reading.values.emplace(rows.Text(0), std::move(value));
    }
    return reading;
}

Reading Read(const fs::path& file)
{
    std::error_code failure;
    if (!fs::exists(file, failure))
        return {failure ? Finding::Refused : Finding::Missing, failure.message(), {}};
    try {
        return ReadRows(file);
    } catch (const DatabaseError& error) {
        const bool isDamaged = MeansDamage(error, file) || error.code == SQLITE_ERROR;
        return {isDamaged ? Finding::Damaged : Finding::Refused, error.what(), {}};
    }
}

void FlushToDisk(const fs::path& fileOrFolder)
{
    const int opened = open(fileOrFolder.c_str(), O_RDONLY | O_CLOEXEC);
    const bool isFlushed = opened >= 0 && fsync(opened) == 0;
    const int reason = errno;
    if (opened >= 0)
        close(opened);
    if (!isFlushed)
        throw std::system_error(reason, std::generic_category());
}

}

// Starts inside a transaction, so that a new table never exists without its first rows.
struct PrefFile::Connection {
    explicit Connection(const fs::path& file)
        : database(file, Database::Access::Write),
          put(Prepare(), "INSERT OR REPLACE INTO prefs VALUES (?1, ?2)"),
          remove(database, "DELETE FROM prefs WHERE key = ?1")
    {
    }

    Database& Prepare()
    {
        database.Run("PRAGMA journal_mode = WAL");
        database.Run("PRAGMA synchronous = NORMAL");
        database.Run("BEGIN IMMEDIATE");
        database.Run(
            "CREATE TABLE IF NOT EXISTS prefs (key TEXT PRIMARY KEY, value ANY) STRICT, WITHOUT ROWID");
        database.Run(fmt::format("PRAGMA user_version = {}", Format).c_str());
        return database;
    }

    Database database;
    Statement put;
    Statement remove;
};

PrefFile::PrefFile(fs::path file) : path(std::move(file)) {}

PrefFile::~PrefFile()
{
    connection.reset();
    if (lock >= 0)
        close(lock);
}

PrefOpening PrefFile::Open()
{
    std::error_code ignored; // the first write will tell
    fs::create_directories(path.parent_path(), ignored);
    if (!Lock()) {
        Log::Error("Another process plays the save {}", path.string());
        return PrefOpening::InUse;
    }

    Reading reading = Read(path);
    if (reading.finding == Finding::TooNew) {
        Log::Error("The save {} was written by a newer game and stays as it is", path.string());
        return PrefOpening::TooNew;
    }
    if (reading.finding == Finding::Refused) {
        Log::Error("The save {} can't be read: {}", path.string(), reading.reason);
        return PrefOpening::Unreadable;
    }
    if (reading.finding == Finding::Whole) {
        contents = std::move(reading.values);
        KeepGoodCopy();
        return PrefOpening::Ready;
    }
    if (reading.finding == Finding::Damaged)
        Log::Error("The save {} is damaged and will be set aside: {}", path.string(), reading.reason);
    isDamaged = true;
    isNew = true;
    return ReadGoodCopy();
}

PrefOpening PrefFile::ReadGoodCopy()
{
    const fs::path copy = Beside(".good");
    Reading reading = Read(copy);
    switch (reading.finding) {
    case Finding::Whole:
        Log::Warning("The last good copy takes the place of the save {}", path.string());
        contents = std::move(reading.values);
        break;
    case Finding::Missing:
        break;
    case Finding::Damaged:
        Log::Error("The last good copy {} is damaged too: {}", copy.string(), reading.reason);
        break;
    case Finding::TooNew:
        Log::Error("The last good copy {} was written by a newer game and stays as it is", copy.string());
        return PrefOpening::TooNew;
    case Finding::Refused:
        Log::Error("The last good copy {} can't be read: {}", copy.string(), reading.reason);
        return PrefOpening::Unreadable;
    }
    try {
        if (reading.finding == Finding::Damaged)
            SetAside(copy);
        Write({});
    } catch (const std::exception& error) {
        Log::Error("The save {} can't be written yet: {}", path.string(), error.what());
    }
    return PrefOpening::Ready;
}

// The system drops the lock when the process ends, however it ends.
bool PrefFile::Lock()
{
    if (lock < 0)
        lock = open(Beside(".lock").c_str(), O_RDONLY | O_CREAT | O_CLOEXEC, 0644);
    if (lock < 0 || flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK)
        return true;
    close(lock);
    lock = -1;
    return false;
}

void PrefFile::KeepGoodCopy()
{
    const fs::path fresh = Beside(".good.new");
    try {
        fs::remove(fresh);
        {
            Database database(path, Database::Access::Read);
            Statement copy(database, "VACUUM INTO ?1");
            const std::string target = fresh.string();
            copy.Bind(1, target);
            copy.Step();
        }
        FlushToDisk(fresh);
        fs::rename(fresh, Beside(".good"));
    } catch (const std::exception& error) {
        Log::Warning("The save {} has no fresh copy: {}", path.string(), error.what());
        std::error_code ignored;
        fs::remove(fresh, ignored); // half a copy only takes room
    }
}

void PrefFile::SetAside(const fs::path& damaged)
{
    int number = 1;
    while (fs::exists(Beside(".damaged" + std::to_string(number))))
        ++number;
    const std::string target = Beside(".damaged" + std::to_string(number)).string();
    for (const char* part : {"", "-wal", "-journal"}) {
        if (fs::exists(damaged.string() + part))
            fs::rename(damaged.string() + part, target + part);
    }
    fs::remove(damaged.string() + "-shm"); // an index that SQLite makes anew
}

void PrefFile::Write(const PrefValues& changes)
{
    for (const auto& [key, value] : changes) {
        if (value.index() == 0)
            contents.erase(key);
        else
            contents.insert_or_assign(key, value);
    }
    if (!isNew) {
        try {
            return Commit(changes);
        } catch (const DatabaseError& error) {
            if (!MeansDamage(error, path))
                throw;
            Log::Error("The save {} was damaged meanwhile and is written anew: {}", path.string(),
                       error.what());
            isDamaged = true;
            isNew = true;
        }
    }
    if (isDamaged) {
        SetAside(path);
        isDamaged = false;
    }
    Commit(contents);
    isNew = false;
}

void PrefFile::Commit(const PrefValues& changes)
{
    if (lock < 0 && !Lock())
        throw std::runtime_error("another process plays it");
    try {
        if (connection)
            connection->database.Run("BEGIN IMMEDIATE");
        else
            connection = std::make_unique<Connection>(path);
        for (const auto& [key, value] : changes) {
            Statement& statement = value.index() == 0 ? connection->remove : connection->put;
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
        connection->database.Run("COMMIT");
    } catch (...) {
        connection.reset(); // takes the transaction back, and the next try starts afresh
        throw;
    }
}
