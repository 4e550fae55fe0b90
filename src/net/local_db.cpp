#include "net/local_db.h"

#include <sodium.h>

#include <filesystem>

#include "engine/files.h"
#include "host/data_folder.h"
#include "host/log.h"
#include "host/message.h"
#include "host/settings.h"
#include "net/connection.h"
#include "net/player.h"
#include "runtime/client_version.h"
#include "runtime/shown_id.h"

// ---- How values are stored

namespace {
using Key = std::array<unsigned char, crypto_secretbox_KEYBYTES>;

Key key() {
    std::string secret = text(settings().get("LocalDataKey"), "ink and rice paper");
    Key key;
    crypto_generichash(key.data(), key.size(), reinterpret_cast<const unsigned char*>(secret.data()), secret.size(),
                       nullptr, 0);
    return key;
}

unsigned char* bytesOf(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
const unsigned char* bytesOf(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
}  // namespace

std::string autoPackEncry(const Value& value) {
    if (value.is_null() || sodium_init() < 0) return {};
    std::string packed = packMessage(value);
    std::string stored(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES + packed.size(), '\0');
    randombytes_buf(stored.data(), crypto_secretbox_NONCEBYTES);
    crypto_secretbox_easy(bytesOf(stored) + crypto_secretbox_NONCEBYTES, bytesOf(packed), packed.size(),
                          bytesOf(stored), key().data());
    return stored;
}

std::optional<Value> autoUnpackDecry(std::string_view bytes) {
    constexpr size_t head = crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;
    if (bytes.size() < head || sodium_init() < 0) return {};
    std::string packed(bytes.size() - head, '\0');
    if (crypto_secretbox_open_easy(bytesOf(packed), bytesOf(bytes) + crypto_secretbox_NONCEBYTES,
                                   bytes.size() - crypto_secretbox_NONCEBYTES, bytesOf(bytes), key().data()) != 0)
        return {};
    std::string fault;
    return unpackMessage(packed, fault);
}

// ---- The database

int SQLITE::open(const std::string& file) {
    int result = sqlite3_open(file.c_str(), &dbcon);
    // SQLite doesn't wait for the disk after each change. Otherwise a login would stop for seconds while the disk is
    // busy. If a power failure damages the file, the game starts a new one. Progress, payments and the device's id are
    // stored in other files.
    // A friend's server decides how much is stored for it, so the file can't grow above 3 MB.
    for (const char* setting : {"PRAGMA synchronous = OFF;", "PRAGMA max_page_count = 768;"})
        if (result == SQLITE_OK) result = sqlite3_exec(dbcon, setting, nullptr, nullptr, nullptr);
    // Starting a write transaction fails if another program uses the file. The check below finds damaged files.
    for (const char* probe : {"BEGIN IMMEDIATE;", "COMMIT;"})
        if (result == SQLITE_OK) result = sqlite3_exec(dbcon, probe, nullptr, nullptr, nullptr);
    if (result == SQLITE_OK) {
        bool sound = false;
        result = run("PRAGMA quick_check(1);", nullptr, [&](sqlite3_stmt* row) {
            sound = std::string_view(reinterpret_cast<const char*>(sqlite3_column_text(row, 0))) == "ok";
        });
        if (result == SQLITE_OK && !sound) result = SQLITE_CORRUPT;
    }
    if (result != SQLITE_OK) Close();
    return result;
}

int SQLITE::Connect() {
    int result = open(path);
    int fault = result & 0xff;
    if (fault == SQLITE_CORRUPT || fault == SQLITE_NOTADB) {
        std::error_code error;
        std::filesystem::rename(path, path + ".damaged", error);
        force_print("The local database was damaged and starts anew; the old one is kept as %s.damaged", path.c_str());
        ErrorSend(fault, result, "");
        result = open(path);
    }
    if (result != SQLITE_OK) {
        force_print("The local database can't be used (%s); this run keeps its data in memory", sqlite3_errstr(result));
        ErrorSend(result & 0xff, result, "");
        result = open(":memory:");
    }
    return result;
}

void SQLITE::Close() {
    sqlite3_close(dbcon);
    dbcon = nullptr;
}

int SQLITE::run(const std::string& statement, const std::string* blob, const std::function<void(sqlite3_stmt*)>& row) {
    sqlite3_stmt* prepared = nullptr;
    int result = sqlite3_prepare_v2(dbcon, statement.c_str(), -1, &prepared, nullptr);
    if (result == SQLITE_OK && blob)
        result = sqlite3_bind_blob64(prepared, 1, blob->data(), blob->size(), SQLITE_STATIC);
    if (result == SQLITE_OK) result = sqlite3_step(prepared);
    if (result == SQLITE_ROW && row) row(prepared);
    sqlite3_finalize(prepared);
    if (result == SQLITE_ROW || result == SQLITE_DONE) result = SQLITE_OK;
    ErrorSend(result, sqlite3_extended_errcode(dbcon), statement);
    return result;
}

int SQLITE::Exec(const std::string& statement) { return run(statement, nullptr, nullptr); }

int SQLITE::SaveLuaObj(const std::string& statement, const Value& value) {
    std::string stored = autoPackEncry(value);
    dlog("SaveLuaObj %s %zu", statement.c_str(), stored.size());
    if (stored.size() > 40000) dlog("SaveLuaObj maybe too long!");
    if (!stored.empty()) return run(statement, &stored, nullptr);
    dlog("SaveLuaObj maybe too long! enable to save!");
    ErrorSend(SAVE_LUA_OBJ_TABLE_TOO_BIG, -1, statement);
    return -1;
}

int SQLITE::GetLuaObj(const std::string& statement, Value& value) {
    std::optional<std::string> stored;
    int result = run(statement, nullptr, [&](sqlite3_stmt* row) {
        stored.emplace(static_cast<const char*>(sqlite3_column_blob(row, 0)), size_t(sqlite3_column_bytes(row, 0)));
    });
    std::optional<Value> read = stored ? autoUnpackDecry(*stored) : Value();
    if (result == SQLITE_OK && read) {
        value = std::move(*read);
        return 0;
    }
    ErrorSend(GET_LUA_OBJ_TABLE_FAIL, result, statement);
    return -1;
}

int64_t SQLITE::GetNumber(const std::string& statement) {
    int64_t number = 0;
    const int result = run(statement, nullptr, [&](sqlite3_stmt* row) { number = sqlite3_column_int64(row, 0); });
    return result == SQLITE_OK ? number : -1;
}

void SQLITE::ErrorSend(int id, int64_t ext, const std::string& sql) {
    if (id == 0) return;
    dlog("ErrorSend,id:%d,ext:%lld,sql:%s", id, (long long)ext, sql.c_str());
    if (!sendError.insert(id).second) return;
    cacheError.push_back({id, ext, sql});
    ErrorSendCache();
}

void SQLITE::ErrorSendCache() {
    if (cacheError.empty() || g_client.GetLoginStatus() != NET_OK || !CheckNetConnected()) return;
    const Value stage = g_client.player->unitNamed("mBasicInfo")->value("MaxMap");
    Packet packet;
    packet.write(g_client.GetPlayerId(), stage, SERVER_VERSION, cacheError.size());
    for (auto& error : cacheError) packet.write(error.id, error.ext, error.sql);
    cacheError.clear();
    sendWorld("C_P_Sqlite3ErrorSendServer", packet);
}

// Imports the last login from a file that earlier versions used, and deletes that file.
static void takeOverConfigFile(SQLITE& database, const std::string& file) {
    auto bytes = readFile(file);
    if (!bytes || bytes->empty()) return;
    std::string fault;
    auto content = unpackMessage(*bytes, fault);
    bool stored = content &&
                  database.Exec("CREATE TABLE IF NOT EXISTS ACC_CONF (ID INTEGER primary key, data BLOB);") == 0 &&
                  database.SaveLuaObj("INSERT OR REPLACE INTO ACC_CONF(ID, data) VALUES(1, ?);", *content) == 0;
    std::error_code stays;
    if (stored) std::filesystem::remove(file, stays);
    else logwarn("%s could not be taken over", file.c_str());
}

std::string localDBFile() {
    return dataPath(serverPrefix().empty() ? "localdata/local.data" : "localdata/servers/" + serverPrefix() + ".data");
}

SQLITE& LocalDB() {
    static std::unique_ptr<SQLITE> database;
    static std::string opened;
    if (std::string path = localDBFile(); !database || path != opened) {
        opened = path;
        // A database that is nearly full starts anew, because it only holds what the servers send again.
        for (const char* stored : {"localdata/local.data", "localdata/servers"}) deleteIfLarge(stored, 2);
        database = std::make_unique<SQLITE>(localDBFile());  // makes the file's folder again if it was deleted
        database->Connect();
        if (serverPrefix().empty()) takeOverConfigFile(*database, dataPath("localdata/dataConfig.conf"));
    }
    return *database;
}
