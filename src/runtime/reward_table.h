// Reward and price lists that client and server share. `assets/data/rewards/*.txt` holds them by name, for people to
// tune; a header of each feature names those it reads: `inline const RewardTable FestRewardTab{"FestRewardTab"};`.
#pragma once

// One thing that is given. Kinds are the categories of a `rewardTab`: "money" gold coins, "gold" diamonds, "cup"
// medals, "coin" idle gold, "stamina", "goods", "equip", "card" …; "item" is a thing of the puzzle mode. Currencies
// have no id.
struct Reward {
    std::string kind;
    int64_t id = 0, count = 0;
    bool operator==(const Reward&) const = default;
};

// Which kind of thing has this id; empty for none. An id's range alone tells it.
std::string_view kindOfId(int64_t id);

// "money*500 520002*3 50400008": currencies by name, things by id, one piece where no count stands. None if it can't be
// read.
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
