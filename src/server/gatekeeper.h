// Protects the players from strangers, which are connections that haven't logged in. Counts what `limits.h` limits,
// keeps the accepted logins, and hashes passwords on a separate thread.
#pragma once

#include "host/clock.h"
#include "host/server_key.h"
#include "net/packet.h"

class Server;

// Returns the world's own keys, by which clients recognise this server.
ServerKeys keysOf(Server& server);

// Hashes passwords on a thread of its own, because each takes a quarter of a second of processor time and the players
// must not wait for it. Call it on the main thread.
class Passwords {
public:
    Passwords();
    ~Passwords();

    // `hash` hashes a new password, and `verify` checks one. Accounts take turns, so that many guesses for one account
    // only delay each other. All new accounts share one turn. If too many passwords wait, the last one of the longest
    // queue is given up: `hash` then gives an empty hash, and `verify` no result.
    void hash(const std::string& password, std::function<void(const std::string& hash)> done);
    void verify(const std::string& account, const std::string& hash, const std::string& password,
                std::function<void(std::optional<bool> right)> done);

private:
    // A piece of work on a password. It runs on the passwords' thread, or at once if the password is given up. The
    // function that it returns runs on the main thread.
    using Work = std::function<std::function<void()>(bool givenUp)>;
    void run(const std::string& account, Work work);
    struct Worker;
    std::unique_ptr<Worker> worker;
};

// Limits how often something may happen: `atOnce` times in a row, and after that `aMinute` times a minute.
class Allowance {
public:
    Allowance(int atOnce, int aMinute) : most(atOnce), aMinute(aMinute), left(atOnce) {}
    bool take() {
        const double now = hostClock.now();
        left = std::min(most, left + std::max(now - std::exchange(counted, now), 0.0) * aMinute / 60);
        return left >= 1 && (--left, true);
    }

private:
    const double most, aMinute;
    double left, counted = hostClock.now();
};

// A login that the account server has accepted. The client proves it to the gate and the world server by its uid.
struct Login {
    int64_t account = 0, player = 0;
    std::string device;
    int osType = 0;
    int64_t serverUuid = 0;
    bool playing = false;    // the player was in the game, so the gate may let them come back
    bool kickedOut = false;  // the player has logged in on another device since
    Proofs proofs;           // has a secret only if the client has encrypted its device id
};

// The last logins of each player, one for each device.
class Logins {
public:
    // Adds a login and returns its uid. The uid is random, because anybody who knows it can play as this player if the
    // login has no secret.
    int64_t add(std::shared_ptr<Login> login);
    std::shared_ptr<Login> find(int64_t uid) const;  // returns the login with this uid; null if there is none
    // Ends the player's logins on other devices.
    void kickOthers(const Login& login);
    void drop(int64_t player);
    void clear() { byUid.clear(), ofPlayer.clear(); }

private:
    std::unordered_map<int64_t, std::shared_ptr<Login>> byUid;
    std::unordered_map<int64_t, std::vector<int64_t>> ofPlayer;  // the uids of each player's logins, the oldest first
};

// Returns a function that writes log lines, but no more than the limits allow, because every stranger can cause some.
// Any thread may call it.
std::function<void(const std::string& line)> boundedLog(std::function<void(const std::string& line)> write);

struct Gatekeeper {
    Gatekeeper();
    // Counts an error report of a player. Returns false if the player has sent too many today.
    bool takesReport(int64_t player);

    Passwords passwords;
    Allowance newPlayers;
    Logins logins;
    // The last answers to each player's operations, by the player's id and the answer's number. A client that
    // reconnects gets those that were lost with its connection. They are packed, which takes a tenth of the memory.
    std::map<int64_t, std::map<int64_t, std::string>> lastAnswers;
    int64_t answered = 0;  // the number of the latest answer to any player

private:
    int64_t reportsOf = 0;           // the game day for which `reports` counts
    std::map<int64_t, int> reports;  // the number of error reports by player
};
