// The client's local database. It holds the last login, downloaded configuration, profiles, and one table for each
// player-data unit. Values are stored encrypted.
#pragma once

#include <sqlite3.h>

#include "host/value.h"

enum SqliteErrorLog { SAVE_LUA_OBJ_TABLE_TOO_BIG = 100001, GET_LUA_OBJ_TABLE_FAIL = 100002 };

class SQLITE {
public:
    explicit SQLITE(std::string path) : path(std::move(path)) {}
    ~SQLITE() { Close(); }
    SQLITE(const SQLITE&) = delete;

    // Opens the database file. A damaged file is renamed to "….damaged" and a new one is created. If another program
    // uses the file, the database is kept in memory for this run. Each of these faults is written to the log.
    int Connect();
    void Close();

    // The functions below return the database's result code, 0 for success.
    int Exec(const std::string& statement);
    // Stores a value as a blob, which replaces the "?" of the statement. Returns -1 if the value can't be stored.
    int SaveLuaObj(const std::string& statement, const Value& value);
    // Reads the value of a query with one blob column. The value is null if no row matched.
    int GetLuaObj(const std::string& statement, Value& value);
    // Returns the number of a query with one column; 0 if no row matched, -1 if the query failed.
    int64_t GetNumber(const std::string& statement);

    // Records an error for the report to the server. Each error code is reported once a run.
    void ErrorSend(int id, int64_t ext, const std::string& sql);
    // Sends the recorded errors to the server if there is a connection.
    void ErrorSendCache();

private:
    int open(const std::string& file);
    // Runs a statement. `blob` replaces its "?", and `row` is called for the first row of the result.
    int run(const std::string& statement, const std::string* blob, const std::function<void(sqlite3_stmt*)>& row);

    struct Error {
        int id;
        int64_t ext;
        std::string sql;
    };
    std::string path;
    sqlite3* dbcon = nullptr;
    std::set<int> sendError;
    std::vector<Error> cacheError;
};

// Returns the database of the present data folder and server. Each server outside has one of its own, because the
// accounts of all servers have the same numbers.
SQLITE& LocalDB();
std::string localDBFile();

// Encrypts a value for the database. The setting "LocalDataKey" holds the key.
std::string autoPackEncry(const Value& value);
std::optional<Value> autoUnpackDecry(std::string_view bytes);
