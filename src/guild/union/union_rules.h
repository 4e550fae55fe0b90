// The rules of unions, for client and server: posts and rights, prices, limits, and the practising field.
#pragma once

#include "guild/union/union_tables.h"

enum UnionPost { UNION_LEADER = 1, UNION_DEPUTY = 2, UNION_MEMBER = 10 };
enum UnionRight {
    RIGHT_NOTICE = 1,
    RIGHT_REVIEW = 2,
    RIGHT_LIMIT = 3,
    RIGHT_POSTS = 4,
    RIGHT_REMOVE = 6,
    RIGHT_DISSOLVE = 7,
    RIGHT_REWARD = 8,
    RIGHT_NAME = 9,
    RIGHT_RED_PACKETS = 10,
};
constexpr bool postHasRight(int64_t post, int right) {
    return post == UNION_LEADER ||
           (post == UNION_DEPUTY && (right == RIGHT_REVIEW || right == RIGHT_LIMIT || right == RIGHT_REMOVE));
}

enum UnionLimit { UNION_OPEN, UNION_ON_APPLICATION, UNION_CLOSED };
enum UnionJoinResult { UNION_APPLIED = 1, UNION_JOINED };
enum UnionRefusal {
    UNION_TOO_LATE = -2,
    UNION_NAME_TAKEN = -3,
    UNION_BAD_TEXT = -4,
    // Refusals for conditions that the client's screens check before they send a request. The server checks them again,
    // because other players or a new day may have changed them meanwhile.
    UNION_OUTSIDER = -20,
    UNION_INSIDER = -21,
    UNION_NO_RIGHT = -22,
    UNION_FULL = -23,
    UNION_MEMBER_CHANGED = -24,
    UNION_LEADER_STAYS = -25,
    UNION_USED_UP = -26,
    UNION_NO_PACKETS = -27,
    UNION_NO_SUPPLIES = -28,
};

constexpr int64_t UNION_PRICE = 300;  // price of founding a union, in diamonds
constexpr int UNION_LOGOS = 6, UNION_NOTICE_LETTERS = 100, UNION_TOP_LIMIT = 100;
constexpr int UNION_PAGE = 10;  // rows of the ranking in one answer
constexpr int64_t UNION_REWARDS_LEVEL = 2, UNION_PRACTICE_LEVEL = 3;

constexpr int64_t unionCapacity(int64_t level) { return 20 + 2 * level; }
inline int64_t topUnionLevel() { return int64_t(UnionLvTab.prices().size()); }

inline std::vector<Reward> leaderRewards(int64_t level) {
    const int64_t times = std::min<int64_t>(level, 5);
    return {{MONEY, 10000 * times}, {500003, times}, {530001, times}};
}

// ---- Donations to the union

enum DonationKind { DONATE_MONEY = 1, DONATE_DIAMONDS };
struct Donation {
    int64_t price, gain;  // `gain` is added to the union's experience and to the donor's union coins
};
constexpr int64_t DONATIONS_A_DAY = 5;
constexpr Donation donationOf(int64_t kind) { return kind == DONATE_MONEY ? Donation{30000, 50} : Donation{30, 100}; }

// ---- Red packets. The kinds are 1 dragon-soul fragments, 2 gold coins, 3 diamonds

constexpr int PACKET_KINDS = 3;
constexpr int64_t NOT_HANDED_OUT = -1;
// The price of a red packet, which the union pays with its supplies.
constexpr int64_t packetCost(int64_t kind, int64_t level) {
    return (kind == 3 ? 80 : 60) + 20 * std::clamp<int64_t>(level, 1, 10);
}

// ---- The union's dice

enum DiceMode { DICE_ROLL = 1, DICE_AGAIN, DICE_COLLECT };
constexpr int64_t WINNING_FACE = 3, DRAWS_A_DAY = 5, FREE_ROLLS_A_DAY = 5, MOST_PAID_ROLLS = 30;
using DiceFaces = std::array<int64_t, 6>;  // the face of each die; 0 before the roll
inline int64_t winningDice(const DiceFaces& faces) { return std::ranges::count(faces, WINNING_FACE); }
inline const std::vector<Reward>& diceRewards(const DiceFaces& faces) {
    return UnionLuckyRewardTab[winningDice(faces) + 1].rewards;
}

// ---- The practising field

struct PractisingPlace {
    int64_t hours, price, experience;
    // Returns the rewards for practising at this place. Diamonds buy about as much here as in the shops.
    std::vector<Reward> rewards() const {
        std::vector<Reward> all;
        for (int64_t goods : {500002, 500003, 500004, 500071}) all.push_back({goods, hours / 2});
        all.push_back({MONEY, hours * 250 + price * 15});
        return all;
    }
};
constexpr std::array<PractisingPlace, 6> PRACTISING_PLACES{
    {{2, 0, 1560}, {2, 0, 1680}, {2, 0, 1800}, {6, 100, 3840}, {6, 150, 6480}, {6, 200, 9600}}};
constexpr int64_t PRACTICE_OPENS_AT = 7;  // hour at which the practising field opens
