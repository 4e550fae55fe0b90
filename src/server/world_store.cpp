#include "server/world_store.h"

#include "host/log.h"
#include "host/message.h"
#include "net/player.h"

namespace {
struct Blob {
    std::string bytes;
};
}  // namespace

// A prepared SQL statement with its values. Values from outside never become part of the SQL text.
class WorldStore::Statement {
public:
    template <class... Values>
    Statement(sqlite3* database, const char* sql, const Values&... values) : database(database) {
        check(sqlite3_prepare_v2(database, sql, -1, &statement, nullptr));
        int place = 0;
        (bind(++place, values), ...);
    }
    ~Statement() { sqlite3_finalize(statement); }
    Statement(const Statement&) = delete;

    // Moves to the next row of the statement's result. Returns false if there is none.
    bool next() {
        int result = sqlite3_step(statement);
        if (result != SQLITE_ROW) check(result);
        return result == SQLITE_ROW;
    }
    int64_t number(int column) const { return sqlite3_column_int64(statement, column); }
    std::string bytes(int column) const {
        auto* data = static_cast<const char*>(sqlite3_column_blob(statement, column));
        return {data ? data : "", size_t(sqlite3_column_bytes(statement, column))};
    }

private:
    void bind(int place, int64_t value) { check(sqlite3_bind_int64(statement, place, value)); }
    void bind(int place, const std::string& value) {
        check(sqlite3_bind_text(statement, place, value.data(), int(value.size()), SQLITE_TRANSIENT));
    }
    void bind(int place, const Blob& value) {
        check(sqlite3_bind_blob(statement, place, value.bytes.data(), int(value.bytes.size()), SQLITE_TRANSIENT));
    }
    void check(int result) const { succeed(database, result); }

    sqlite3* database;
    sqlite3_stmt* statement = nullptr;
};

void WorldStore::succeed(sqlite3* database, int result) {
    auto fail = [&](WorldTrouble trouble) { throw WorldFault(trouble, sqlite3_errmsg(database)); };
    switch (result) {
        case SQLITE_OK:
        case SQLITE_DONE:
            return;
        case SQLITE_BUSY:
            throw WorldFault(WorldTrouble::IN_USE, "it is already being played");
        case SQLITE_FULL:
            return fail(WorldTrouble::DISK_FULL);
        case SQLITE_CANTOPEN:
        case SQLITE_READONLY:
        case SQLITE_PERM:
        case SQLITE_IOERR:
            return fail(WorldTrouble::UNWRITABLE);
        case SQLITE_CORRUPT:
        case SQLITE_NOTADB:
        case SQLITE_ERROR:  // the database lacks a table or a column
            return fail(WorldTrouble::DAMAGED);
        default:
            throw std::runtime_error(std::string("world: ") + sqlite3_errmsg(database));
    }
}

bool WorldStore::check() {
    auto count = [&](const char* sql) {
        Statement one(database, sql);
        return one.next() ? one.number(0) : 0;
    };
    if (count("PRAGMA user_version") > VERSION) throw WorldFault(WorldTrouble::NEWER, "a newer version has written it");
    if (count("SELECT COUNT(*) FROM sqlite_master") == 0) return false;
    if (Statement pages(database, "PRAGMA quick_check(1)"); !pages.next() || pages.bytes(0) != "ok")
        throw WorldFault(WorldTrouble::DAMAGED, pages.bytes(0));
    load(0);
    for (Statement players(database, "SELECT player FROM accounts WHERE player != 0"); players.next();)
        if (!load(players.number(0))) throw WorldFault(WorldTrouble::DAMAGED, "a player has no records");
    return true;
}

void WorldStore::begin() {
    run("PRAGMA journal_mode = WAL;");
    run("PRAGMA synchronous = NORMAL;");
    run("BEGIN;");
    run(("PRAGMA user_version = " + std::to_string(VERSION)).c_str());
    run("CREATE TABLE IF NOT EXISTS world (began INTEGER);");
    run("CREATE TABLE IF NOT EXISTS accounts (id INTEGER PRIMARY KEY, kind INTEGER, agent TEXT, password TEXT,"
        " player INTEGER DEFAULT 0, UNIQUE (kind, agent));");
    run("CREATE TABLE IF NOT EXISTS names (player INTEGER PRIMARY KEY, name TEXT UNIQUE);");
    // `system` is the part of the player's data to which a record belongs. Rows with the system 0 hold the player's
    // notes, and their `id` is the note's name.
    run("CREATE TABLE IF NOT EXISTS records (player INTEGER, system INTEGER, id INTEGER, data BLOB,"
        " PRIMARY KEY (player, system, id)) WITHOUT ROWID;");
    if (Statement time(database, "SELECT began FROM world"); time.next()) began = time.number(0);
    else Statement(database, "INSERT INTO world VALUES (?)", began = serverNow()).next();
    run("COMMIT;");
}

void WorldStore::setBegan(int64_t moment) {
    Statement(database, "UPDATE world SET began = ?", moment).next();
    began = moment;
}

void WorldStore::run(const char* sql) { Statement(database, sql).next(); }

std::optional<Account> WorldStore::account(int kind, const std::string& agent) {
    Statement found(database, "SELECT id, player, password FROM accounts WHERE kind = ? AND agent = ?", kind, agent);
    if (!found.next()) return {};
    return Account{found.number(0), found.number(1), found.bytes(2)};
}

Account WorldStore::addAccount(int kind, const std::string& agent, const std::string& passwordHash) {
    Statement(database, "INSERT INTO accounts (kind, agent, password) VALUES (?, ?, ?)", kind, agent, passwordHash)
        .next();
    if (kind == LOGIN_TYPE_GUEST) formerGuests.reset();
    return {sqlite3_last_insert_rowid(database), 0, passwordHash};
}

std::optional<std::string> WorldStore::onlyGuest() {
    Statement guests(database, "SELECT MIN(agent), COUNT(*) FROM accounts WHERE kind = ? AND player != 0",
                     int64_t(LOGIN_TYPE_GUEST));
    guests.next();
    return guests.number(1) == 1 ? std::optional(guests.bytes(0)) : std::nullopt;
}

void WorldStore::renameGuest(const std::string& id, const std::function<std::string(const std::string&)>& becomes) {
    if (account(LOGIN_TYPE_GUEST, id)) return;
    if (!formerGuests) {
        formerGuests.emplace();
        for (Statement guests(database, "SELECT id, agent FROM accounts WHERE kind = ?", int64_t(LOGIN_TYPE_GUEST));
             guests.next();)
            (*formerGuests)[becomes(guests.bytes(1))] = guests.number(0);
    }
    if (auto found = formerGuests->find(id); found != formerGuests->end())
        Statement(database, "UPDATE accounts SET agent = ? WHERE id = ?", id, found->second).next();
}

void WorldStore::setPlayer(int64_t account, int64_t player) {
    Statement(database, "UPDATE accounts SET player = ? WHERE id = ?", player, account).next();
}

int64_t WorldStore::newPlayerId() {
    Statement highest(database, "SELECT MAX(player) FROM accounts");
    highest.next();
    return std::max<int64_t>(highest.number(0), 20000000) + 1;
}

bool WorldStore::isTaken(const std::string& name, int64_t player) {
    return Statement(database, "SELECT player FROM names WHERE name = ? AND player != ?", name, player).next();
}

bool WorldStore::takeName(int64_t player, const std::string& name) {
    if (isTaken(name, player)) return false;
    Statement(database, "INSERT OR REPLACE INTO names VALUES (?, ?)", player, name).next();
    return true;
}

std::vector<int64_t> WorldStore::namedPlayers() {
    std::vector<int64_t> ids;
    for (Statement rows(database, "SELECT player FROM names ORDER BY player"); rows.next();)
        ids.push_back(rows.number(0));
    return ids;
}

std::vector<int64_t> WorldStore::namelessPlayers() {
    std::vector<int64_t> ids;
    for (Statement rows(database,
                        "SELECT player FROM accounts WHERE player != 0 AND player NOT IN (SELECT player FROM"
                        " names) AND player != (SELECT MAX(player) FROM accounts)");
         rows.next();)
        ids.push_back(rows.number(0));
    return ids;
}

// Deletes a player. The link from the account is removed first, because an account whose player has no records would be
// taken for damage.
void WorldStore::drop(int64_t player) {
    Statement(database, "UPDATE accounts SET player = 0 WHERE player = ?", player).next();
    Statement(database, "DELETE FROM records WHERE player = ?", player).next();
}

// Returns a player's notes. Worlds of version 1 hold all notes of a player together under the number 0. Notes that were
// stored by newer builds replace those or remove them. If there are no newer notes, the player wasn't played since
// version 1.
Value WorldStore::notes(int64_t player) {
    Value all = Value::object();
    bool wasPlayedSince = false;
    Statement rows(database, "SELECT id, data FROM records WHERE player = ? AND system = ? ORDER BY id", player,
                   int64_t(SYS_NONE));
    while (rows.next()) {
        const std::string name = rows.bytes(0);
        Value note = Value::from_msgpack(rows.bytes(1), true, false);
        if (note.is_discarded() || (name == "0" && !note.is_object()))
            throw WorldFault(WorldTrouble::DAMAGED,
                             "note " + name + " of " + std::to_string(player) + " is unreadable");
        wasPlayedSince |= name != "0";
        if (name == "0") (all = std::move(note))["formerTables"] = 1;
        else if (note.is_null()) all.erase(name);
        else all[name] = std::move(note);
    }
    if (wasPlayedSince) all.erase("formerTables");
    return all;
}

std::unique_ptr<ServerPlayer> WorldStore::load(int64_t id) {
    Statement rows(database, "SELECT system, id, data FROM records WHERE player = ?", id);
    std::unique_ptr<ServerPlayer> player;
    while (rows.next()) {
        if (!player) player = std::make_unique<ServerPlayer>(id);
        if (rows.number(0) == SYS_NONE) continue;
        std::string fault;
        auto row = unpackMessage(rows.bytes(2), fault);
        // Units that this build doesn't have are ignored; `records` is null for them.
        Records* records = player->unit(rows.number(0));
        if (!row || !row->is_object() || (records && !records->load(rows.number(1), *row)))
            throw WorldFault(WorldTrouble::DAMAGED,
                             "a record of player " + std::to_string(id) + " can't be read " + fault);
    }
    if (player) player->notes.load(notes(id));
    return player;
}

void WorldStore::save(const std::vector<ServerPlayer*>& players) {
    if (std::ranges::none_of(players, &ServerPlayer::touched)) return;
    // A player who only looks around in the game changes nothing but these notes. On a full disk this still works,
    // although the notes aren't stored.
    static const std::set<std::string> PASSING{"lastSeen", "clock", "formerTables"};
    bool matters = false, complete = false;
    run("BEGIN;");
    try {
        for (ServerPlayer* player : players) {
            auto write = [&](SystemId system, int64_t id, const Value* row) {
                if (row)
                    Statement(database, "INSERT OR REPLACE INTO records VALUES (?, ?, ?, ?)", player->id, system, id,
                              Blob{packMessage(*row)})
                        .next();
                else
                    Statement(database, "DELETE FROM records WHERE player = ? AND system = ? AND id = ?", player->id,
                              system, id)
                        .next();
            };
            auto writeChange = [&](SystemId system, int64_t id, const Value* row) {
                matters = true;
                write(system, id, row);
            };
            for (Records* records : player->units) records->store(writeChange, false);
            std::set<std::string> notes = player->notes.changed();
            if (player->leftFormerTables) {
                for (Records* records : player->units) records->store(write, true);
                notes.insert("formerTables");
            }
            for (const std::string& name : notes) {
                matters |= !PASSING.contains(name);
                Statement(database, "INSERT OR REPLACE INTO records VALUES (?, ?, ?, ?)", player->id, int64_t(SYS_NONE),
                          name, Blob{packMessage(field(player->notes, name))})
                    .next();
            }
        }
        complete = true;
        run("COMMIT;");
        for (ServerPlayer* player : players) player->leftFormerTables = false;
    } catch (...) {
        sqlite3_exec(database, "ROLLBACK;", nullptr, nullptr, nullptr);
        if (matters || !complete) throw;
    }
}
