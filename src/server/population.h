// Everybody in the world: the simulated players and the real ones of this server, alike to whoever lists them.
#pragma once

#include "server/simulated_players.h"

class Server;
class ServerPlayer;
using ProfilePtr = std::shared_ptr<const PlayerProfile>;

class Population {
public:
    explicit Population(Server& server) : server(server) {}

    // Null for nobody. A real player is as his last kept change left him; `profileOf` gives him as he is this moment.
    ProfilePtr profile(int64_t id);
    ProfilePtr simulated(int place);  // places beyond the ends give the weakest or the strongest
    // The real players who have a name, in the order in which they came. Of a great world's some join them only in the
    // first minutes after the server's start.
    std::vector<ProfilePtr> real();
    // Everybody by one of their values, the highest first; `asker` stands there as he is this moment. Of equals those
    // who came first lead, and all real players before the simulated ones, so that everybody sees the same order.
    std::vector<ProfilePtr> ranking(int64_t PlayerProfile::*value, const ServerPlayer& asker);
    // So many others whose value lies nearest to the asker's, the nearest first.
    std::vector<ProfilePtr> around(int64_t PlayerProfile::*value, const ServerPlayer& asker, size_t count);

    // Makes one more of today's simulated profiles and reads some of the real players', so that no ranking has to do it
    // all within one frame.
    void makeAhead();

    int64_t began() const;  // the moment from which the simulated players grow
    bool isSimulatedName(const std::string& name);
    // A real player has a name from now on.
    void named(int64_t id) { namedPlayers().insert(id); }
    // A real player's records have changed.
    void forget(int64_t id) { kept.erase(id); }

private:
    uint64_t seed() const;
    const std::vector<std::string>& names();
    std::set<int64_t>& namedPlayers();
    std::vector<ProfilePtr> others(int64_t id);

    Server& server;
    std::vector<std::string> namesByPlace;
    int64_t madeOn = -1;  // the game day of the simulated profiles
    std::array<ProfilePtr, SIMULATED_PLAYERS> made;
    std::optional<std::set<int64_t>> namedIds;  // of real players
    int64_t readUpTo = 0;                       // of them, since the server has started
    // What anybody asks of real players is answered from here: nobody's records are read for a list.
    std::unordered_map<int64_t, ProfilePtr> kept;
};

// A player's place in a ranking, from 1; 0 if he isn't in it.
int64_t rankIn(const std::vector<ProfilePtr>& ranking, int64_t id);

struct UnionTag {
    int64_t id = 0;  // 0 outside a union
    std::string name;
};
// The union that rows and messages show beside a player's name.
UnionTag unionOf(Server& server, const PlayerProfile& profile);
