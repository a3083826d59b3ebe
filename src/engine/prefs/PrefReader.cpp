#include "engine/prefs/PrefReader.h"

#include "engine/core/Log.h"
#include "engine/prefs/Database.h"
#include "engine/prefs/PrefSalvage.h"
#include "engine/prefs/PrefSeal.h"

#include <algorithm>
#include <limits>
#include <sqlite3.h>
#include <system_error>
#include <unistd.h>

namespace {

using enum PrefReading::Finding;

constexpr int HighestFormat = 255; // it is raised by one now and then, so a higher one is damage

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

PrefValues ReadRows(Database& database)
{
    PrefValues values;
    Statement rows(database, "SELECT key, value FROM prefs");
    while (rows.Step()) {
        PrefValue value = ReadValue(rows, 1);
        if (value.index() == 0)
            Log::Warning("The save's value of \"{}\" is of no known type", rows.Text(0));
        else
            values.emplace(rows.Text(0), std::move(value));
    }
    return values;
}

PrefReading ReadWithSqlite(const std::filesystem::path& file)
{
    Database database(file, Database::Access::Read);
    Statement check(database, "PRAGMA integrity_check(1)");
    check.Step();
    if (std::string fault(check.Text(0)); fault != "ok") {
        std::ranges::replace(fault, '\n', ' ');
        return {Damaged, std::move(fault), {}};
    }
    Statement format(database, "PRAGMA user_version");
    if (format.Step() && format.Int(0) > PrefReader::Format && format.Int(0) <= HighestFormat)
        return {TooNew, {}, {}};
    PrefValues rows = ReadRows(database);
    // SQLite leaves out the rest of a log behind a damaged place, without a word.
    if (std::filesystem::exists(file.string() + "-wal") &&
        PrefSeal::SumOf(rows) != PrefSeal::SumOf(SalvageRows(file)))
        return {Damaged, "a part of its log can't be read", std::move(rows)};
    if (PrefSeal::TakeFrom(rows) == PrefSeal::State::Broken)
        return {Damaged, "a row isn't as it was written", {}};
    return {Whole, {}, std::move(rows)};
}

}

PrefReading PrefReader::Read(const std::filesystem::path& file)
{
    std::error_code failure;
    if (!std::filesystem::exists(file, failure))
        return {failure ? Refused : Missing, failure.message(), {}};
    if (std::filesystem::is_directory(file, failure)) // nothing could ever be kept in its place
        return {Refused, "it is a folder", {}};
    try {
        return ReadWithSqlite(file);
    } catch (const DatabaseError& error) {
        const bool isDamaged = MeansDamage(error, file) || error.code == SQLITE_ERROR;
        return {isDamaged ? Damaged : Refused, error.what(), {}};
    }
}

bool PrefReader::MeansDamage(const DatabaseError& error, const std::filesystem::path& file)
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
