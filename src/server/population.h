// All players of the world. Rankings and lists treat simulated and real players alike.
#pragma once

#include "server/simulated_players.h"

class Server;
class ServerPlayer;
using ProfilePtr = std::shared_ptr<const PlayerProfile>;

class Population {
public:
    explicit Population(Server& server) : server(server) {}

    // Returns a player's profile; null if there is no such player. For a real player, this is the state after the last
    // operation. `profileOf` also shows what the running operation has changed.
    ProfilePtr profile(int64_t id);
    // Returns the simulated player at a place, from the weakest to the strongest. A place that is too low or too high
    // gives the weakest or the strongest player.
    ProfilePtr simulated(int place);
    // Returns the real players who have a name, the oldest players first. In a large world some of them are missing in
    // the first minutes after the server's start.
    std::vector<ProfilePtr> real();
    // Returns all players by one of their values, the highest first. The asker is listed with what the running
    // operation has changed. Among equals, older players come first, and all real players before the simulated ones. So
    // everybody sees the same order.
    std::vector<ProfilePtr> ranking(int64_t PlayerProfile::*value, const ServerPlayer& asker);
    // Returns the `count` other players whose value is nearest to the asker's, the nearest first.
    std::vector<ProfilePtr> around(int64_t PlayerProfile::*value, const ServerPlayer& asker, size_t count);

    // Prepares one more of today's simulated profiles and some real ones, so that no ranking has to prepare all of them
    // within one frame.
    void makeAhead();

    int64_t began() const;  // when the world began, from which the simulated players make progress
    bool isSimulatedName(const std::string& name);
    // Call this when a real player has got a name.
    void named(int64_t id) { namedPlayers().insert(id); }
    // Drops a real player's profile. Call this when the player's records have changed.
    void forget(int64_t id) { kept.erase(id); }

private:
    uint64_t seed() const;
    const std::vector<std::string>& names();
    std::set<int64_t>& namedPlayers();
    std::vector<ProfilePtr> others(int64_t id);

    Server& server;
    std::vector<std::string> namesByPlace;
    int64_t madeOn = -1;  // the game day for which the simulated players' profiles were made
    std::array<ProfilePtr, SIMULATED_PLAYERS> made;
    std::optional<std::set<int64_t>> namedIds;  // the real players who have a name
    int64_t readUpTo = 0;                       // real players' profiles are ready up to this player id
    // The real players' profiles. Lists and rankings are made from these, not from the players' records.
    std::unordered_map<int64_t, ProfilePtr> kept;
};

// Returns a player's place in a ranking, from 1; 0 if the player isn't in it.
int64_t rankIn(const std::vector<ProfilePtr>& ranking, int64_t id);

struct UnionTag {
    int64_t id = 0;  // the union's id; 0 for a player outside a union
    std::string name;
};
// Returns the union that lists and messages show beside a player's name.
UnionTag unionOf(Server& server, const PlayerProfile& profile);
