// The server's data about unions, as the screens use it.
#pragma once

#include "guild/union/union_rules.h"
#include "host/value.h"
#include "runtime/declared.h"

struct UnionMember {
    struct Hero {
        int64_t dataId = 0, level = 0, advanced = 0, quality = 0;
    };
    int64_t id = 0;
    std::string name;
    int64_t level = 0, post = 0, strength = 0, face = 0;
    std::vector<Hero> lineUp;
    int64_t ensign = 0, ensignLevel = 0;
    int64_t lastLogin = 0, lastLogout = 0;  // times of the member's last login and logout; 0 if unknown
    int64_t contribution = 0, contributionToday = 0, experienceGiven = 0;
    std::array<int64_t, PACKET_KINDS> taken{};
    int64_t bestRoll = 0;
    std::vector<int64_t> bestRolledAt;  // when the member rolled their best dice; empty before the first roll
};

struct UnionApplicant {
    int64_t id = 0;
    std::string name;
    int64_t level = 0, strength = 0, face = 0, time = 0;
};

// A union in the list of unions.
struct UnionSummary {
    int64_t id = 0;
    std::string name, leader, notice;
    int64_t level = 1, logo = 1, strength = 0, capacity = 0, members = 0, limitType = 0, limitLv = 0;
};

struct OwnUnion : UnionSummary {
    int64_t experience = 0, supplies = 0;
    std::array<int64_t, PACKET_KINDS> packetsLeft{}, packetsHandedOut{};
    std::string autoMode = "000";
    std::string message;  // the union's decoded log
};

struct UnionHolder {
    std::map<int64_t, UnionSummary> unions;  // the unions in the list by their rows, counted from 1
    OwnUnion selfUnion;                      // the player's own union; its id is 0 if the player has none
    int64_t selfRank = 0;
    std::vector<UnionMember> memberInfo;  // requests refer to members and applicants by their positions, counted from 1
    std::vector<UnionApplicant> requestInfo;
    int64_t intakes = 0;  // number of answers that were stored; open windows redraw when it changes

    // Stores the server's answer about unions. The list of unions arrives in pages, whose rows are added to those
    // before.
    void setUnionInfo(const Value& answer);
    void setSelfUnion(const Value& record);
    void emptyLists();

    const UnionMember* member(int place) const;  // the member at a position of the list, or null
    int placeOf(int64_t id) const;               // position of a member; 0 if there is none
    const UnionMember* bestRoller() const;       // the member with the best roll of the dice; null if nobody has rolled
    // Members who have opened a kind of red packet, the luckiest first.
    std::vector<UnionMember> takers(int kind) const;
};

// The main screen and the town have different layouts for unions and store their data separately, but share rules and
// windows.
enum class UnionLook { Live, Older };
inline Declared<UnionHolder> UnionTable, gui47Data;
inline UnionHolder& holderOf(UnionLook look) { return look == UnionLook::Live ? *UnionTable : *gui47Data; }
