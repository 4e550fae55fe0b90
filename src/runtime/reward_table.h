// Lists of rewards and prices that client and server share. The files `assets/data/rewards/*.txt` hold them by name, so
// that they can be tuned without compiling. A header of each feature names the lists that it reads: `inline const
// RewardTable FestRewardTab{"FestRewardTab"};`.
#pragma once

#include "host/value.h"

// The kinds of rewards. Tables, answers and saves contain a word for each, which reward_table.cpp lists in the same
// order.
enum class RewardKind {
    NOTHING,
    MONEY,  // a reward in gold coins
    GOLD,   // a reward in diamonds
    CUP,    // a reward in medals
    COIN,   // a reward in idle gold
    EXP,
    STAMINA,
    UNION_POINT,
    PVP_COIN,
    HONOR_COIN,  // the arena's coins, as the arena's shop names them
    MARCH_COIN,
    INSTANCE_COIN,
    // The following kinds of rewards have ids, such as an item's.
    GOODS,
    EQUIP,
    EQUIPMENT,  // another word for EQUIP, a piece of equipment
    CARD,
    ITEM,  // an item of the match-3 mode, such as a prop
};
using enum RewardKind;

constexpr bool isThing(RewardKind kind) { return kind >= GOODS; }

const char* wordOf(RewardKind kind);
// Returns the kind of a word. An unknown word is reported and gives NOTHING.
RewardKind kindOfWord(std::string_view word);
// Returns the kind of an id, which follows from its range; NOTHING if it is in no range.
RewardKind kindOfId(int64_t id);
void to_json(Value& value, RewardKind kind);  // a reward's kind is sent as its word

// A reward: {MONEY, 500} is 500 gold coins, {520002, 3} is three items with that id.
struct Reward {
    RewardKind kind = NOTHING;
    int64_t id = 0, count = 0;

    Reward() = default;
    Reward(RewardKind currency, int64_t count = 0) : kind(currency), count(count) {}
    Reward(int64_t id, int64_t count) : kind(kindOfId(id)), id(id), count(count) {}
    // Creates a reward that comes from one of the lists.
    Reward(RewardKind kind, int64_t id, int64_t count) : kind(kind), id(id), count(count) {}
    bool operator==(const Reward&) const = default;
};

// A reward in the form that the server's answers use: an item by its id, a currency by its word.
inline Value idOrWord(const Reward& reward) { return reward.id ? Value(reward.id) : Value(reward.kind); }
Reward readReward(const Value& idOrWord, int64_t count);
// Returns the rewards of one kind from an answer of the server, which lists them in `rewardTab`.
const Value& given(const Value& answer, RewardKind kind);

// Reads rewards from text such as "money*500 520002*3 50400008": currencies have words, items have ids, and the count
// is 1 if none is given. Returns nothing if the text isn't valid.
std::optional<std::vector<Reward>> readRewards(std::string_view text);

struct RewardTier {
    // The goals of this tier, such as a rank or a number of stars. The comment above the list in its file says which
    // goals they are. Empty for a tier that applies to everybody else.
    std::vector<int64_t> need;
    std::vector<Reward> rewards;
    std::string text;

    int64_t needs() const { return need.empty() ? 0 : need[0]; }
};

class RewardTable {
public:
    constexpr explicit RewardTable(const char* name) : name(name) {}

    const std::vector<RewardTier>& tiers() const;
    auto begin() const { return tiers().begin(); }
    auto end() const { return tiers().end(); }
    int64_t size() const { return int64_t(tiers().size()); }
    // Returns tier n, counted from 1; an empty tier if there is no such tier.
    const RewardTier& operator[](int64_t n) const;
    // Returns the tier for a rank. Each tier names the last rank that it applies to; a tier without a goal applies to
    // all ranks behind those.
    const RewardTier& forRank(int64_t rank) const;

    const char* const name;
};

// A list of prices that rise with each purchase.
class PriceList {
public:
    constexpr explicit PriceList(const char* name) : name(name) {}

    // Returns the price of purchase n, counted from 1. After the end of the list, the last price applies.
    int64_t operator[](int64_t n) const;
    const std::vector<int64_t>& prices() const;

    const char* const name;
};

// Loads all lists and returns their names, for tests.
std::vector<std::string> rewardTableNames();
