// Unions as the world keeps them. An answer reads one, changes its copy and stores it; a refusal undoes that too.
#pragma once

#include "guild/union/union_rules.h"
#include "server/population.h"

struct KeptMember {
    int64_t id = 0, post = UNION_MEMBER;
    int64_t given = 0, givenToday = 0;          // experience for the union
    std::array<int64_t, PACKET_KINDS> taken{};  // from today's packets
    int64_t visited = 0;                        // when a simulated one last came by
    int64_t bestRoll = 0;
    std::vector<int64_t> bestRolledAt;  // empty before his first roll
};

struct KeptApplication {
    int64_t id = 0, time = 0;
};

struct KeptPackets {
    int64_t left = NOT_HANDED_OUT, shares = 0, since = 0;
};

struct KeptUnion {
    int64_t id = 0;
    std::string name, notice;
    int64_t logo = 1, level = 1, experience = 0, supplies = 0;
    int64_t limitType = UNION_ON_APPLICATION, limitLevel = 0;
    std::vector<KeptMember> members;  // never without a leader
    std::vector<KeptApplication> applications;
    std::array<KeptPackets, PACKET_KINDS> packets;
    std::string autoMode = "000";
    std::vector<std::string> log;  // coded records, the oldest first
    int64_t day = 0;               // the game day of its packets
    int64_t livedUntil = 0;        // what simulated players do has been done up to this moment
    int64_t nextApplicant = 0;

    KeptMember* member(int64_t player);  // null for an outsider
    const KeptMember& leader() const;
    bool full() const { return int64_t(members.size()) >= unionCapacity(level); }
    bool hasApplied(int64_t player) const;
    void dropApplication(int64_t player);
    void gain(int64_t amount);  // of experience, with the levels and supplies that it brings
    void note(int64_t time, const std::string& coded);
};

// ---- The world's unions. The first look at them founds the simulated ones.

std::optional<KeptUnion> findUnion(Server& server, int64_t id);
std::vector<KeptUnion> allUnions(Server& server);
void storeUnion(Server& server, const KeptUnion& kept);
// The ids of those that have changed since the last call.
std::vector<int64_t> takeChangedUnions(Server& server);
void dissolveUnion(Server& server, int64_t id);
int64_t newUnionId(Server& server);
int64_t membersOfAll(Server& server);
int64_t unionLevelOf(Server& server, const ServerPlayer& player);  // 0 outside a union

// ---- What members do, real and simulated ones alike

constexpr bool isSimulatedId(int64_t id) {
    return id >= FIRST_SIMULATED_ID && id < FIRST_SIMULATED_ID + SIMULATED_PLAYERS;
}
bool isInAUnion(Server& server, int64_t player);
// A name as it stands in the log, where some capitals and the slash have meanings.
std::string nameForLog(const std::string& name);
std::string nameForLog(Server& server, int64_t player);

// These three also change the records of a real player, who may be away.
void admitMember(Server& server, KeptUnion& kept, int64_t player, int64_t time);
void admitApplicant(Server& server, KeptUnion& kept, int64_t player, int64_t time);  // he gets a letter, too
void removeMember(Server& server, KeptUnion& kept, int64_t player, int64_t time);
void givePost(Server& server, const KeptUnion& kept, KeptMember& member, int64_t post);

void noteDonation(Server& server, KeptUnion& kept, KeptMember& donor, int64_t kind, int64_t time);
void noteRoll(KeptMember& member, int64_t winning, int64_t time);
// False if the union's level or supplies don't allow it, or that kind is out already.
bool handOutPackets(KeptUnion& kept, int64_t kind, int64_t time);
// One of the packets that are left; gives what is in it.
int64_t takePacket(Server& server, KeptUnion& kept, KeptMember& taker, int64_t kind);
