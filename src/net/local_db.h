// The client's small database: the last login, downloaded configuration, profiles, one table for each player-data unit.
// Values are stored whole and enciphered.
#pragma once

#include <sqlite3.h>

#include "host/value.h"

enum SqliteErrorLog { SAVE_LUA_OBJ_TABLE_TOO_BIG = 100001, GET_LUA_OBJ_TABLE_FAIL = 100002 };

class SQLITE {
public:
    explicit SQLITE(std::string path) : path(std::move(path)) {}
    ~SQLITE() { Close(); }
    SQLITE(const SQLITE&) = delete;

    // Opens the file. A damaged one is kept beside it as "….damaged" and a new one begun; while another program holds
    // it, this run keeps its data in memory. Both are said in the log.
    int Connect();
    void Close();

    // Each gives the database's result code, 0 for success.
    int Exec(const std::string& statement);
    // Stores a value as the blob of the statement's one "?"; -1 for one that can't be stored.
    int SaveLuaObj(const std::string& statement, const Value& value);
    // Reads the one blob column of a query: null when no row matched.
    int GetLuaObj(const std::string& statement, Value& value);
    // Reads the one number of a query: 0 when no row matched, -1 when it fails.
    int64_t GetNumber(const std::string& statement);

    // Notes an error for the report to the server, each id once a run.
    void ErrorSend(int id, int64_t ext, const std::string& sql);
    // Sends what was noted, as soon as there is a connection.
    void ErrorSendCache();

private:
    int open(const std::string& file);
    // Runs a statement with `blob` as its "?", and calls `row` for the first row that it gives.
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

// The database of the data folder in force.
SQLITE& LocalDB();

// The stored form of a value: packed and enciphered with the key of the setting "LocalDataKey".
std::string autoPackEncry(const Value& value);
std::optional<Value> autoUnpackDecry(std::string_view bytes);
