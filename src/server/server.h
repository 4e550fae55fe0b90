// The local game server: account server, gate, world and player server in one process, behind real TCP connections.
#pragma once

#include <random>

#include "host/transport.h"
#include "server/player.h"
#include "server/population.h"
#include "server/web_service.h"
#include "server/world_trouble.h"

struct ServerConfig {
    std::string world;  // the world's file; "" keeps the world in memory
    std::string address = "127.0.0.1";
    int port = 0;         // the port for clients; 0 takes a free one
    int webPort = 0;      // the port of the version check
    uint64_t seed = 1;    // for the server's random numbers and for a new world's simulated players
    bool puzzle = false;  // true if new players play the match-3 mode
};

// Notes that all players share and that belong to no single feature.
struct WorldNotes {
    int64_t seed = -1;        // the simulated players' seed; -1 before the world begins
    int64_t clock = 0;        // the world's time, noted once a minute
    int64_t leaptFrom = 0;    // the time before `clock` last jumped ahead by more than two days
    int64_t leaptTo = 0;      // the time after that jump
    int64_t doubtedDate = 0;  // when the device's date was first doubted, by the device's clock; 0 if it isn't
    // How many real players have taken the gift for a first recharge, and how many have bought the fund.
    int64_t firstGifts = 0, fundBuyers = 0;
    static void registerKeys(Keys<WorldNotes>& keys);
};

class WorldStore;
class ServerSession;
struct Gatekeeper;
class Request;
struct Login;

class Server {
public:
    // Throws a `WorldFault` if the world doesn't open.
    explicit Server(ServerConfig config = {});
    ~Server();

    // Starts listening, on the same port as before if the server was stopped. Returns false and logs the reason if this
    // fails. Connections are answered between frames, on the main thread.
    bool start();
    // Stops listening and drops all connections without notice, as a crash would. The world stays open.
    void stop();
    // Drops all connections but keeps listening, as if the network had failed for a moment.
    void dropConnections();
    bool running() const { return bool(listener); }
    const std::string& address() const { return config.address; }
    int port() const { return listener ? listener->port() : 0; }
    WebService web;  // the web service, which keeps running when the game server stops
    // Does all work of the server that is due by the clock, such as beginning a new game day. Call it once a frame.
    void step();
    // Returns what has gone wrong with the world's file since the last call.
    std::optional<WorldTrouble> takeTrouble();
    // The ids of the devices that have played with this world's folder, also on other servers, and the device of the
    // world's only guest. Only the game that owns the folder may read them, never a client that connects.
    bool knowsDevice(const std::string& id);
    void noteDevice(const std::string& id);
    std::optional<std::string> onlyGuest();

    // ---- Tours and tests
    // Changes a value of a player, who may be offline, and sends it to the client.
    bool give(int64_t playerId, const std::string& unit, const std::string& key, const Value& value, int64_t id = 0);
    Value value(int64_t playerId, const std::string& unit, const std::string& key, int64_t id = 0);
    // The last player who has logged in, 0 for none.
    int64_t lastPlayer() const { return latest; }

    // Returns a second real player, who is created by the first call. Nobody can log in as this player, so they are
    // always offline.
    ServerPlayer& standIn(const std::string& name = "孟尝君");
    // Runs an operation as a player's request.
    struct Outcome {
        int64_t code;
        Value extra;
    };
    Outcome actFor(ServerPlayer& player, int64_t system, const std::string& operation, const Value& arguments);
    // Does for a player without a connection what a login does, so that everything that is due for them happens.
    void logInFor(ServerPlayer& absent) { welcome(*player(absent.id)), afterLogin(absent); }
    void catchUpFor(ServerPlayer& absent) { catchUp(*player(absent.id), 0); }

    ServerPlayer& create(const Login& login);
    // Runs an operation for a player and returns the server's answer: an entry for each changed record, and last the
    // entry with the operation's result.
    Value answered(ServerPlayer& player, const Value& stream);
    // Runs an operation that the player's client has sent. After a long silence the player is first paid for the
    // absence, as at a login.
    Value answeredToClient(ServerPlayer& player, const Value& stream);

    // ---- Functions for the code in answers/, which answers the players' requests
    // Returns a player, who is loaded from disk if necessary; null if there is none. A request may change any player.
    // The changes are stored and sent when it ends. Don't keep the pointer any longer, because offline players may be
    // unloaded.
    ServerPlayer* player(int64_t id);
    // Gives a player a name. Returns false if another player has it.
    bool takeName(int64_t playerId, const std::string& name);
    // Returns the players who are online and have got their data.
    std::vector<ServerPlayer*> playing();
    Population population{*this};
    std::mt19937 random;
    double real();  // a random number from 0 up to 1
    int64_t roll(int64_t from, int64_t to);
    bool chance(double part) { return real() < part; }
    // Schedules a function that `onTime` has registered. It runs after so many seconds, or at the next login if the
    // player is offline then. It replaces a scheduled one with the same name and the same `about`.
    void later(ServerPlayer& player, int64_t seconds, const std::string& name, Value about = Value());
    // Cancels the functions that `later` has scheduled for the player under this name.
    void notLater(ServerPlayer& player, const std::string& name);
    // Sends changed records to a player who is online. `entries` has the form of the server's answers.
    void tell(int64_t playerId, const Value& entries);
    void tellAll(const Value& entries);
    // Returns the notes that all players share. They are stored with the world.
    Notes& shared() { return players.at(0)->notes; }
    // Returns how many players have taken the gift for a first recharge. The server makes up some of them.
    int64_t firstGifts();
    // Returns how many players have bought the fund, a product that pays rewards as the player's level rises. The
    // server makes up some of them, thirty more each day.
    int64_t fundBuyers();
    // Stores the changes that were made outside of requests, and sends them to the players.
    void keep();

    // ---- Messages that the server sends without being asked
    // Sends a message to a player who is online.
    void send(int64_t playerId, const std::string& message, const Packet& packet = {});
    // Shows a line in the rolling text of all players who are online: "return {msg={{'text',1}}}".
    void announce(const std::string& notice) { informAll(0, 0, notice); }
    // Tells all players who are online to restart their clients.
    void announceVersion(int64_t oldVersion, int64_t newVersion) { informAll(oldVersion, newVersion, ""); }
    void kick(int64_t playerId);
    // Makes the client ask for all its data again.
    void resetData(int64_t playerId) { send(playerId, "P_C_HandleServerResetPlayerData"); }

private:
    friend class Population;
    friend class ServerSession;
    void closed(ServerSession* session);
    // Closes connections that take too long to log in, and the oldest one if too many wait.
    void closeStrangers();
    ServerSession* online(int64_t playerId) const;
    ServerPlayer* playerOf(const ServerSession& session);  // returns the connection's player; null for a stranger
    void informAll(int64_t oldVersion, int64_t newVersion, const std::string& notice);
    // Call this when a login has entered the game. Ends the player's other connections and logins.
    void takeOver(const Login& login, const ServerSession* session);

    void beginVisit(ServerPlayer& player);
    // `welcome` prepares a player's data for the login and returns the values of its answer. `afterLogin` does what
    // follows, such as paying for the time away.
    Packet welcome(ServerPlayer& player);
    void afterLogin(ServerPlayer& player);
    // Stores all changes and sends them to the players concerned, except to `asker`, whose answer brings them. If they
    // can't be stored, all of them are undone and this throws.
    void keepChanges(int64_t asker);
    void undoChanges();
    // Logs an error. Also notes trouble with the world's file, of which the player must be told.
    void failed(const std::string& doing, const std::exception& error);
    void unloadAbsent();
    // Deletes players who never chose a name. Otherwise strangers could fill the world.
    void dropNameless();

    // Brings a player up to date: after a change of the clock, with a new day, and with timed changes. Each of these is
    // stored by itself.
    void catchUp(ServerPlayer& player, int64_t asker);
    void followClock();
    // `followClock` returns true if the clock was set back since the player was last here. `turnDay` returns true if a
    // new game day has begun for the player.
    bool followClock(ServerPlayer& player);
    bool turnDay(ServerPlayer& player);
    void runTimed(ServerPlayer& player, int64_t asker);

    ServerConfig config;
    std::unique_ptr<WorldStore> world;
    std::unique_ptr<Gatekeeper> gatekeeper;
    std::shared_ptr<Listener> listener;
    std::vector<std::unique_ptr<ServerSession>> sessions;
    std::map<int64_t, std::unique_ptr<ServerPlayer>> players;
    // The ids of the players whose records were used since the last operation ended. Only these records can have
    // changed.
    std::set<int64_t> reached;
    std::vector<int64_t> nameless;  // players without a name whom `dropNameless` still has to check today
    int64_t namelessOn = 0;         // the game day on which `nameless` was filled
    int64_t latest = 0;
    int64_t stepped = 0;  // the second in which `step` last ran
};
