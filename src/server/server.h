// The local game server: account server, gate, world and player server in one process, behind real TCP connections.
#pragma once

#include <random>

#include "host/transport.h"
#include "server/player.h"
#include "server/population.h"
#include "server/web_service.h"
#include "server/world_trouble.h"

struct ServerConfig {
    std::string world;  // file of the world; "" keeps it in memory
    std::string address = "127.0.0.1";
    int port = 0;         // 0 takes a free one
    int webPort = 0;      // of the version check
    uint64_t seed = 1;    // what it rolls, and who the simulated players of a new world are
    bool puzzle = false;  // new players play the match-3 mode
};

// What all players share, as far as it belongs to no single feature.
struct WorldNotes {
    int64_t seed = -1;                       // of the simulated players; none before the world begins
    int64_t clock = 0;                       // the time, noted once a minute
    int64_t leaptFrom = 0;                   // the time from which `clock` last leapt ahead by more than two days
    int64_t doubtedDate = 0;                 // since when, by the device's clock, its date is doubted; 0 if it isn't
    int64_t firstGifts = 0, fundBuyers = 0;  // how many real players have taken them
    static void registerKeys(Keys<WorldNotes>& keys);
};

class WorldStore;
class ServerSession;
struct Gatekeeper;
class Request;
struct Login;

class Server {
public:
    // Raises a `WorldFault` if the world doesn't open.
    explicit Server(ServerConfig config = {});
    ~Server();

    // Listens, on the port that it had before if it did; false, with the reason in the log, if it can't. Connections
    // are answered between frames, on the main thread.
    bool start();
    // Drops all connections, without a word, as a crash would. The world stays.
    void stop();
    // Drops them, and goes on listening: the network failed for a moment.
    void dropConnections();
    bool running() const { return bool(listener); }
    const std::string& address() const { return config.address; }
    int port() const { return listener ? listener->port() : 0; }
    WebService web;  // goes on when the game server stops
    // Does what is due by the clock. Call it once a frame.
    void step();
    // What has gone wrong with the world since the last call.
    std::optional<WorldTrouble> takeTrouble();
    // For the game that keeps this world in its own folder, never for anybody who connects: the devices that have
    // played with that folder, here or elsewhere, and that of the world's one guest.
    bool knowsDevice(const std::string& id);
    void noteDevice(const std::string& id);
    std::optional<std::string> onlyGuest();

    // ---- Tours and tests
    // Changes a value of a player, who need not be online, and tells his client.
    bool give(int64_t playerId, const std::string& unit, const std::string& key, const Value& value, int64_t id = 0);
    Value value(int64_t playerId, const std::string& unit, const std::string& key, int64_t id = 0);
    // The last player who has logged in, 0 for none.
    int64_t lastPlayer() const { return latest; }

    // A second real player, made when first asked for. Nobody can log in as him, so he is always away.
    ServerPlayer& standIn(const std::string& name = "孟尝君");
    // Runs an operation as a player's request.
    struct Outcome {
        int64_t code;
        Value extra;
    };
    Outcome actFor(ServerPlayer& player, int64_t system, const std::string& operation, const Value& arguments);
    // For a player without a connection: his login, and what has fallen due since.
    void logInFor(ServerPlayer& absent) { welcome(*player(absent.id)), afterLogin(absent); }
    void catchUpFor(ServerPlayer& absent) { catchUp(*player(absent.id), 0); }

    ServerPlayer& create(const Login& login);
    // Runs one operation and gives the entries of its answer; the last one is the operation's own.
    Value answered(ServerPlayer& player, const Value& stream);
    // The same for what his client asks. If it was silent for long, he is paid first, as at a login.
    Value answeredToClient(ServerPlayer& player, const Value& stream);

    // ---- What answers use
    // A player of this server, loaded when first asked for; null if there is none. Changes of any player are kept and
    // told with the request that made them. Each request or step asks anew: an absent player may be unloaded.
    ServerPlayer* player(int64_t id);
    // False if another player has this name.
    bool takeName(int64_t playerId, const std::string& name);
    // Those who are online, as soon as their data has been asked for.
    std::vector<ServerPlayer*> playing();
    Population population{*this};
    std::mt19937 random;
    double real();  // from 0 up to 1
    int64_t roll(int64_t from, int64_t to);
    bool chance(double part) { return real() < part; }
    // Runs a timed change when so many seconds have passed, or at the player's next login. It takes the place of one
    // that waits under the same name and about the same.
    void later(ServerPlayer& player, int64_t seconds, const std::string& name, Value about = Value());
    // Drops what waits under this name.
    void notLater(ServerPlayer& player, const std::string& name);
    // Sends entries to a player who is online.
    void tell(int64_t playerId, const Value& entries);
    void tellAll(const Value& entries);
    // What all players share; kept with the world.
    Notes& shared() { return players.at(0)->notes; }
    // How many have taken the gift of a first recharge, among them players that the server makes up.
    int64_t firstGifts();
    // How many have bought the fund, among them players that the server makes up, thirty more each day.
    int64_t fundBuyers();
    // Keeps and tells what has changed outside of requests.
    void keep();

    // ---- Messages that nobody has asked for
    // Sends one to a player who is online.
    void send(int64_t playerId, const std::string& message, const Packet& packet = {});
    // A line for the rolling text of all who are online: "return {msg={{'text',1}}}".
    void announce(const std::string& notice) { informAll(0, 0, notice); }
    // All who are online must restart their clients.
    void announceVersion(int64_t oldVersion, int64_t newVersion) { informAll(oldVersion, newVersion, ""); }
    void kick(int64_t playerId);
    // Makes the client ask for all its data again.
    void resetData(int64_t playerId) { send(playerId, "P_C_HandleServerResetPlayerData"); }

private:
    friend class Population;
    friend class ServerSession;
    void closed(ServerSession* session);
    // Whoever takes too long to log in has to go, and the oldest of them when they are too many.
    void closeStrangers();
    ServerSession* online(int64_t playerId) const;
    ServerPlayer* playerOf(const ServerSession& session);  // null for a stranger
    void informAll(int64_t oldVersion, int64_t newVersion, const std::string& notice);
    // A login has come into the game: other connections and logins of its player end.
    void takeOver(const Login& login, const ServerSession* session);

    void beginVisit(ServerPlayer& player);
    // The player's data as he finds it when he comes in, and what follows it.
    Packet welcome(ServerPlayer& player);
    void afterLogin(ServerPlayer& player);
    // Keeps all changes and tells them to the players concerned, but for `asker`, whose answer tells his own. Raises an
    // error, with all of them undone, if they can't be kept.
    void keepChanges(int64_t asker);
    void undoChanges();
    // Logs it, and notes what the player has to hear of.
    void failed(const std::string& doing, const std::exception& error);
    void unloadAbsent();
    // Drops who has stayed at the first screen, where one chooses a name. Strangers would else fill the world.
    void dropNameless();

    // Brings a player to the present: a clock that was set back, a new day, timed changes. Each is kept by itself.
    void catchUp(ServerPlayer& player, int64_t asker);
    void followClock();
    // Each is true if something was due.
    bool followClock(ServerPlayer& player);
    bool turnDay(ServerPlayer& player);
    void runTimed(ServerPlayer& player, int64_t asker);

    ServerConfig config;
    std::unique_ptr<WorldStore> world;
    std::unique_ptr<Gatekeeper> gatekeeper;
    std::shared_ptr<Listener> listener;
    std::vector<std::unique_ptr<ServerSession>> sessions;
    std::map<int64_t, std::unique_ptr<ServerPlayer>> players;
    // The players who were asked for since the last operation ended: only they can have changed.
    std::set<int64_t> reached;
    std::vector<int64_t> nameless;  // whom today hasn't judged yet
    int64_t namelessOn = 0;         // the game day of that list
    int64_t latest = 0;
    int64_t stepped = 0;  // the second of the last step
};
