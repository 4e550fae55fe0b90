// Reward and price lists that client and server share. `assets/data/rewards/*.txt` holds them by name, for people to
// tune; a header of each feature names those it reads: `inline const RewardTable FestRewardTab{"FestRewardTab"};`.
#pragma once

#include "host/value.h"

// What is given. Tables, answers and saves hold the words that reward_table.cpp lists in the same order.
enum class RewardKind {
    NOTHING,
    MONEY,  // gold coins
    GOLD,   // diamonds
    CUP,    // medals
    COIN,   // idle gold
    EXP,
    STAMINA,
    UNION_POINT,
    PVP_COIN,
    HONOR_COIN,  // the arena's coins under the name of its shop
    MARCH_COIN,
    INSTANCE_COIN,
    // Things, which have ids:
    GOODS,
    EQUIP,
    EQUIPMENT,  // another word for these pieces
    CARD,
    ITEM,  // of the match-3 mode
};
using enum RewardKind;

constexpr bool isThing(RewardKind kind) { return kind >= GOODS; }

const char* wordOf(RewardKind kind);
// Reports a word that names no kind, and gives NOTHING.
RewardKind kindOfWord(std::string_view word);
// An id's range alone tells what it is; NOTHING for one outside all ranges.
RewardKind kindOfId(int64_t id);
void to_json(Value& value, RewardKind kind);  // travels as its word

// {MONEY, 500} is 500 gold coins, {520002, 3} three things of that id.
struct Reward {
    RewardKind kind = NOTHING;
    int64_t id = 0, count = 0;

    Reward() = default;
    Reward(RewardKind currency, int64_t count = 0) : kind(currency), count(count) {}
    Reward(int64_t id, int64_t count) : kind(kindOfId(id)), id(id), count(count) {}
    Reward(RewardKind kind, int64_t id, int64_t count) : kind(kind), id(id), count(count) {}  // from a list
    bool operator==(const Reward&) const = default;
};

// Lists in answers name a thing by its id, a currency by its word.
inline Value idOrWord(const Reward& reward) { return reward.id ? Value(reward.id) : Value(reward.kind); }
Reward readReward(const Value& idOrWord, int64_t count);
// What an answer's `rewardTab` lists of a kind.
const Value& given(const Value& answer, RewardKind kind);

// "money*500 520002*3 50400008": currencies by their words, things by their ids, one piece where no count stands. None
// if it can't be read.
std::optional<std::vector<Reward>> readRewards(std::string_view text);

struct RewardTier {
    std::vector<int64_t> need;  // what has to be reached, as the list's comment says; empty for "everybody else"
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
    // Tier n, counted from 1; an empty one where there is none.
    const RewardTier& operator[](int64_t n) const;
    // The tier of a rank in a list of bands that name their last rank; past them the one without a need, if any.
    const RewardTier& forRank(int64_t rank) const;

    const char* const name;
};

// Prices that rise with each purchase.
class PriceList {
public:
    constexpr explicit PriceList(const char* name) : name(name) {}

    // The price of purchase n, counted from 1. Past the end the last one serves.
    int64_t operator[](int64_t n) const;
    const std::vector<int64_t>& prices() const;

    const char* const name;
};

// Loads all lists at once and gives their names, for tests.
std::vector<std::string> rewardTableNames();
