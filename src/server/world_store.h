// The server's world on disk: accounts, and every player's records.
#pragma once

#include <sqlite3.h>

#include "server/player.h"
#include "server/world_trouble.h"

struct Account {
    int64_t id = 0;
    int64_t player = 0;  // the account's player; 0 before the first login
    std::string passwordHash;
};

class WorldStore {
public:
    // The version of the form in which worlds are stored. Raise it with every change that older builds would misread.
    // They then refuse to open the world.
    static constexpr int64_t VERSION = 2;

    // Opens a world; "" keeps it in memory. A file is checked and copied when it opens and closes. If it is damaged, it
    // is set aside and its copy takes its place. All functions throw a `WorldFault` on errors, so that a new world
    // never replaces an old one.
    explicit WorldStore(const std::string& file);
    ~WorldStore();
    WorldStore(const WorldStore&) = delete;

    // Returns the account with this way of logging in and this id. A guest's id is the device's id. For other accounts
    // it is the id at the service that manages them.
    std::optional<Account> account(int kind, const std::string& agent);
    Account addAccount(int kind, const std::string& agent, const std::string& passwordHash = "");
    // Returns the device of the world's only guest; nothing if there are several or none.
    std::optional<std::string> onlyGuest();
    // Gives a guest's account the new device id `id`, unless an account has it already. Earlier clients sent the same
    // device id to all servers, and now each server gets a different one. `becomes` computes the new id from a former
    // one.
    void renameGuest(const std::string& id, const std::function<std::string(const std::string& former)>& becomes);
    void setPlayer(int64_t account, int64_t player);
    // Returns the id for a new player. Ids begin with 20000001.
    int64_t newPlayerId();
    // True if another player than this one has the name.
    bool isTaken(const std::string& name, int64_t player);
    // Gives a player a name, and frees their former one. Returns false if another player has this name.
    bool takeName(int64_t player, const std::string& name);
    std::vector<int64_t> namedPlayers();
    // Returns the players who have never chosen a name. The newest player is left out, because their id would be given
    // to another player.
    std::vector<int64_t> namelessPlayers();
    // Deletes a player. The account gets a new player at its next login.
    void drop(int64_t player);

    // Returns a player's notes without loading the records.
    Value notes(int64_t player);
    // Loads a player with all records; null if there is no such player.
    std::unique_ptr<ServerPlayer> load(int64_t player);
    // Stores the changes of all these players. If there is an error, none of them is stored.
    void save(const std::vector<ServerPlayer*>& players);

    // The moment when this world began.
    int64_t began = 0;
    void setBegan(int64_t moment);

    // Trouble with the world's file that the player wasn't told about yet.
    std::optional<WorldTrouble> trouble;

private:
    class Statement;
    void run(const char* sql);
    static void succeed(sqlite3* database, int result);

    void openOrRestore();
    void connect(const std::string& path);
    void disconnect();
    // Reads the whole world to check it. Returns false for a database without a world.
    bool check();
    // Creates missing tables and writes the version.
    void begin();
    void keepCopy();

    const std::string file;
    sqlite3* database = nullptr;
    // The guests' accounts by their new device ids, for `renameGuest`. The table is kept until there is another guest,
    // because every stranger can cause this search, and there may be many guests.
    std::optional<std::map<std::string, int64_t>> formerGuests;
};
