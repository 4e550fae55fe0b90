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

    // Both give false, and never call `done`, while too many wait already. An empty hash says that it failed.
    bool hash(const std::string& password, std::function<void(const std::string& hash)> done);
    bool verify(const std::string& hash, const std::string& password, std::function<void(bool right)> done);

private:
    bool run(std::function<std::function<void()>()> work);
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

struct Gatekeeper {
    Gatekeeper();
    // True as long as the player may still report errors today.
    bool takesReport(int64_t player);

    Passwords passwords;
    Allowance newPlayers;

private:
    int64_t reportsOf = 0;           // the game day
    std::map<int64_t, int> reports;  // by player
};
