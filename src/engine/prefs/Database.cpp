#include "engine/prefs/Database.h"

#include <fmt/format.h>
#include <sqlite3.h>

namespace {

constexpr int BusyMilliseconds = 1000; // somebody may look at the file with another program

[[noreturn]] void Throw(sqlite3* database, int result)
{
    const int code = database ? sqlite3_extended_errcode(database) : result;
    throw DatabaseError(database ? sqlite3_errmsg(database) : sqlite3_errstr(result), code);
}

bool HasLog(const std::filesystem::path& file)
{
    std::error_code ignored;
    return std::filesystem::exists(file.string() + "-wal", ignored) ||
           std::filesystem::exists(file.string() + "-journal", ignored);
}

// Tells SQLite that the file stands still, so that it makes no files of its own beside it.
std::string UnchangingUri(const std::filesystem::path& file)
{
    std::string uri = "file:";
    for (const char character : std::filesystem::absolute(file).string()) {
        if (character == '%' || character == '?' || character == '#')
            uri += fmt::format("%{:02x}", character);
        else
            uri += character;
    }
    return uri + "?immutable=1";
}

}

void Database::Close::operator()(sqlite3* database) const
{
    sqlite3_close(database);
}

Database::Database(const std::filesystem::path& file, Access access)
{
    int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_NOMUTEX;
    std::string name = file.string();
    if (access == Access::Write) {
        flags |= SQLITE_OPEN_CREATE;
    } else if (!HasLog(file)) {
        flags = SQLITE_OPEN_READONLY | SQLITE_OPEN_NOMUTEX | SQLITE_OPEN_URI;
        name = UnchangingUri(file);
    }
    sqlite3* opened = nullptr;
    const int result = sqlite3_open_v2(name.c_str(), &opened, flags, nullptr);
    handle.reset(opened);
    if (result != SQLITE_OK)
        Throw(opened, result);
    sqlite3_busy_timeout(opened, BusyMilliseconds);
    if (access == Access::Read)
        sqlite3_db_config(opened, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
}

void Database::Run(const char* statement)
{
    const int result = sqlite3_exec(handle.get(), statement, nullptr, nullptr, nullptr);
    if (result != SQLITE_OK)
        Throw(handle.get(), result);
}

bool Database::HasMoved() const
{
    int hasMoved = 0;
    sqlite3_file_control(handle.get(), nullptr, SQLITE_FCNTL_HAS_MOVED, &hasMoved);
    return hasMoved != 0;
}

void Statement::Finalize::operator()(sqlite3_stmt* statement) const
{
    sqlite3_finalize(statement);
}

Statement::Statement(Database& database, const char* text)
{
    sqlite3_stmt* prepared = nullptr;
    const int result = sqlite3_prepare_v2(database.handle.get(), text, -1, &prepared, nullptr);
    handle.reset(prepared);
    if (result != SQLITE_OK)
        Throw(database.handle.get(), result);
}

void Statement::Check(int result) const
{
    if (result != SQLITE_OK)
        Throw(sqlite3_db_handle(handle.get()), result);
}

void Statement::Bind(int parameter, std::string_view value)
{
    Check(sqlite3_bind_text64(handle.get(), parameter, value.data() ? value.data() : "", value.size(),
                              SQLITE_STATIC, SQLITE_UTF8));
}

void Statement::Bind(int parameter, int32_t value)
{
    Check(sqlite3_bind_int(handle.get(), parameter, value));
}

void Statement::Bind(int parameter, double value)
{
    Check(sqlite3_bind_double(handle.get(), parameter, value));
}

bool Statement::Step()
{
    const int result = sqlite3_step(handle.get());
    if (result == SQLITE_ROW)
        return true;
    if (result != SQLITE_DONE)
        Throw(sqlite3_db_handle(handle.get()), result);
    return false;
}

void Statement::Rewind()
{
    sqlite3_reset(handle.get()); // repeats the last step's error, which has been thrown
    sqlite3_clear_bindings(handle.get());
}

int Statement::Type(int column) const
{
    return sqlite3_column_type(handle.get(), column);
}

std::string_view Statement::Text(int column) const
{
    const unsigned char* text = sqlite3_column_text(handle.get(), column);
    return {reinterpret_cast<const char*>(text), size_t(sqlite3_column_bytes(handle.get(), column))};
}

int64_t Statement::Int(int column) const
{
    return sqlite3_column_int64(handle.get(), column);
}

double Statement::Float(int column) const
{
    return sqlite3_column_double(handle.get(), column);
}
