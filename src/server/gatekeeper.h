// What keeps strangers from troubling those who play: the counts behind `limits.h`, and the thread that hashes
// passwords.
#pragma once

#include "host/clock.h"
#include "host/server_key.h"

class Server;

// The world's own, by which games know it.
ServerKeys keysOf(Server& server);

// A hash takes a quarter of a second of processor time, which the players must not wait for. Main thread.
class Passwords {
public:
    Passwords();
    ~Passwords();

    // Accounts take turns, so the guesses for one wait behind each other; so do all new ones. While too many wait, the
    // last of the longest line is given up: he gets an empty hash, or no verdict.
    void hash(const std::string& password, std::function<void(const std::string& hash)> done);
    void verify(const std::string& account, const std::string& hash, const std::string& password,
                std::function<void(std::optional<bool> right)> done);

private:
    // `work` runs on the thread, or at once if it is given up; what it gives runs on the main one.
    using Work = std::function<std::function<void()>(bool givenUp)>;
    void run(const std::string& account, Work work);
    struct Worker;
    std::unique_ptr<Worker> worker;
};

// So many at once, and afterwards as many a minute as come back.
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

// A login that the account server has allowed. Its uid proves it to gate and world server.
struct Login {
    int64_t account = 0, player = 0;
    std::string device;
    int osType = 0;
    int64_t serverUuid = 0;
    bool playing = false;    // was in the game, so the gate may resume it
    bool kickedOut = false;  // another device has taken over
};

// The last ones of each player, one a device.
class Logins {
public:
    // Gives its uid. Whoever knows that plays as this player, so it can't be guessed.
    int64_t add(std::shared_ptr<Login> login);
    std::shared_ptr<Login> find(int64_t uid) const;  // null for none
    // Those of the same player on other devices.
    void kickOthers(const Login& login);
    void drop(int64_t player);
    void clear() { byUid.clear(), ofPlayer.clear(); }

private:
    std::unordered_map<int64_t, std::shared_ptr<Login>> byUid;
    std::unordered_map<int64_t, std::vector<int64_t>> ofPlayer;  // their uids, the oldest first
};

// Writes what a log line says, but no more than the limits allow: anybody may cause lines. Any thread.
std::function<void(const std::string& line)> boundedLog(std::function<void(const std::string& line)> write);

struct Gatekeeper {
    Gatekeeper();
    // True as long as the player may still report errors today.
    bool takesReport(int64_t player);

    Passwords passwords;
    Allowance newPlayers;
    Logins logins;

private:
    int64_t reportsOf = 0;           // the game day
    std::map<int64_t, int> reports;  // by player
};
