// SQLite with errors as exceptions, and no way to put a value into a statement but to bind it.
#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

class DatabaseError : public std::runtime_error {
public:
    DatabaseError(const std::string& message, int resultCode) : std::runtime_error(message), code(resultCode)
    {
    }
    int code; // SQLite's, the extended one
};

class Database {
public:
    enum class Access { Read, Write }; // reading changes nothing on the disk, and writing makes the file

    Database(const std::filesystem::path& file, Access access);
    void Run(const char* statement);
    bool HasMoved() const; // somebody has deleted, renamed or replaced the file since

private:
    friend class Statement;
    struct Close {
        void operator()(sqlite3* handle) const;
    };
    std::unique_ptr<sqlite3, Close> handle;
};

class Statement {
public:
    Statement(Database& database, const char* text);

    void Bind(int parameter, std::string_view value); // bound texts must live until the next Rewind
    void Bind(int parameter, int32_t value);
    void Bind(int parameter, double value);
    bool Step(); // true when there is a row to read
    void Rewind();

    // Of the current row, columns from 0.
    int Type(int column) const; // SQLITE_INTEGER, SQLITE_FLOAT, SQLITE_TEXT, SQLITE_BLOB or SQLITE_NULL
    std::string_view Text(int column) const;
    int64_t Int(int column) const;
    double Float(int column) const;

private:
    void Check(int result) const;

    struct Finalize {
        void operator()(sqlite3_stmt* handle) const;
    };
    std::unique_ptr<sqlite3_stmt, Finalize> handle;
};
