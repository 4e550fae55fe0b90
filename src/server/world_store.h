// The server's world on disk: accounts, and every player's records.
#pragma once

#include <sqlite3.h>

#include "server/player.h"
#include "server/world_trouble.h"

struct Account {
    int64_t id = 0;
    int64_t player = 0;  // 0 before the first login
    std::string passwordHash;
};

class WorldStore {
public:
    // Raised with every change that an older build would misread. Those builds then leave the world alone.
    static constexpr int64_t VERSION = 2;

    // "" keeps the world in memory. A file is checked and copied when it opens and closes; a damaged one is set aside
    // and its copy takes its place. All functions raise a `WorldFault`: a world is never begun anew over an old one.
    explicit WorldStore(const std::string& file);
    ~WorldStore();
    WorldStore(const WorldStore&) = delete;

    // An account by its login kind and its id there: the device of a guest, else the agent id.
    std::optional<Account> account(int kind, const std::string& agent);
    Account addAccount(int kind, const std::string& agent, const std::string& passwordHash = "");
    // The device of the world's one guest; none if it has more, or none.
    std::optional<std::string> onlyGuest();
    // Earlier games showed all servers the same id. Where no guest has this one yet, the guest whose former one becomes
    // it gets it.
    void renameGuest(const std::string& id, const std::function<std::string(const std::string& former)>& becomes);
    void setPlayer(int64_t account, int64_t player);
    // Ids begin with 20000001.
    int64_t newPlayerId();
    // False if another player has this name. The player's former name is free again.
    bool takeName(int64_t player, const std::string& name);
    std::vector<int64_t> namedPlayers();
    // But for the newest player, whose id would come again.
    std::vector<int64_t> namelessPlayers();
    // His account begins anew.
    void drop(int64_t player);

    // What the server alone knows of a player, without his records.
    Value notes(int64_t player);
    // All records of a player; null if there is no such player.
    std::unique_ptr<ServerPlayer> load(int64_t player);
    // Writes what has changed, of all these players or, with an error, of none.
    void save(const std::vector<ServerPlayer*>& players);

    // The moment when this world began.
    int64_t began = 0;
    void setBegan(int64_t moment);

    // What the player hasn't been told yet.
    std::optional<WorldTrouble> trouble;

private:
    class Statement;
    void run(const char* sql);
    static void succeed(sqlite3* database, int result);

    void openOrRestore();
    void connect(const std::string& path);
    void disconnect();
    // Reads all of it. False for a database without a world.
    bool check();
    // Makes the tables that are missing, and stamps the version.
    void begin();
    void keepCopy();

    const std::string file;
    sqlite3* database = nullptr;
    // Accounts of guests by what their ids become, until there is another guest: anybody may ask, and there may be
    // many.
    std::optional<std::map<std::string, int64_t>> formerGuests;
};
