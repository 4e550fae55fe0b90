// Unions as they are stored with the world. An operation reads a union, changes the copy and stores it. A refusal also
// undoes this.
#pragma once

#include "guild/union/union_rules.h"
#include "server/population.h"

struct KeptMember {
    int64_t id = 0, post = UNION_MEMBER;
    int64_t given = 0, givenToday = 0;          // experience that the member has given to the union
    std::array<int64_t, PACKET_KINDS> taken{};  // what the member has taken from today's red packets
    int64_t visited = 0;                        // when a simulated member last visited the union
    int64_t bestRoll = 0;
    std::vector<int64_t> bestRolledAt;  // when the member rolled their best dice result; empty before the first roll
};

struct KeptApplication {
    int64_t id = 0, time = 0;
};

// A kind of red packet. Each member has a share of it, so nobody loses theirs to a new member.
struct KeptPackets {
    int64_t since = 0;  // when today's packets were handed out; 0 before that
};

struct KeptUnion {
    int64_t id = 0;
    std::string name, notice;
    int64_t logo = 1, level = 1, experience = 0, supplies = 0;
    int64_t limitType = UNION_ON_APPLICATION, limitLevel = 0;
    std::vector<KeptMember> members;  // the members, one of whom is always the leader
    std::vector<KeptApplication> applications;
    std::array<KeptPackets, PACKET_KINDS> packets;
    // For each kind of red packet, "1" if it is handed out every day by itself. A leader who only plays on the main
    // screen can't hand out any there, but members in the town wait for them.
    std::string autoMode = "111";
    std::vector<std::string> log;  // the union's log: coded records, the oldest first
    int64_t day = 0;               // the last game day that has begun in the union
    int64_t livedUntil = 0;        // the time up to which the server has made up what the simulated members did
    int64_t nextApplicant = 0;

    KeptMember* member(int64_t player);  // returns a member; null for a player outside the union
    const KeptMember& leader() const;
    bool full() const { return int64_t(members.size()) >= unionCapacity(level); }
    int64_t packetsLeft(int64_t kind) const;
    bool hasApplied(int64_t player) const;
    void dropApplication(int64_t player);
    void gain(int64_t amount);  // adds experience to the union, with the levels and supplies that it brings
    void note(int64_t time, const std::string& coded);
};

// ---- The world's unions. The simulated players' unions are founded at the first call of any function

std::optional<KeptUnion> findUnion(Server& server, int64_t id);
std::vector<KeptUnion> allUnions(Server& server);
void storeUnion(Server& server, const KeptUnion& kept);
// Returns the ids of the unions that have changed since the last call.
std::vector<int64_t> takeChangedUnions(Server& server);
void dissolveUnion(Server& server, int64_t id);
int64_t newUnionId(Server& server);
int64_t membersOfAll(Server& server);
// Returns the level of the player's union; 0 for a player without one.
int64_t unionLevelOf(Server& server, const ServerPlayer& player);

// ---- What members do in their union, real and simulated ones alike

constexpr bool isSimulatedId(int64_t id) {
    return id >= FIRST_SIMULATED_ID && id < FIRST_SIMULATED_ID + SIMULATED_PLAYERS;
}
bool isInAUnion(Server& server, int64_t player);
// Returns a player's name in the form for a union's log. Some capital letters and the slash are codes there, so the
// name must not contain them.
std::string nameForLog(const std::string& name);
std::string nameForLog(Server& server, int64_t player);

// Admitting members, removing them and giving them posts also changes the records of real players, who may be offline.
void admitMember(Server& server, KeptUnion& kept, int64_t player, int64_t time);
// Admits an applicant, who also gets a mail.
void admitApplicant(Server& server, KeptUnion& kept, int64_t player, int64_t time);
void removeMember(Server& server, KeptUnion& kept, int64_t player, int64_t time);
// Sends a mail about a player's union, which replaces the last one. Does nothing for simulated players.
void sendUnionMail(Server& server, int64_t player, const std::string& title, const std::string& text);
void givePost(Server& server, const KeptUnion& kept, KeptMember& member, int64_t post);

void noteDonation(Server& server, KeptUnion& kept, KeptMember& donor, int64_t kind, int64_t time);
void noteRoll(KeptMember& member, int64_t winning, int64_t time);
// Hands out red packets. Returns false if the union's level or supplies don't allow it, or if this kind is already out.
bool handOutPackets(KeptUnion& kept, int64_t kind, int64_t time);
// Takes the member's share of a red packet and returns what is in it.
int64_t takePacket(Server& server, KeptUnion& kept, KeptMember& taker, int64_t kind);
