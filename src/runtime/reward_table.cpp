/*
 * Reads the reward and price lists in `data/rewards` and finds entries in them by list name and
 * position or rank. The first lookup parses all files into two maps, which then stay unchanged;
 * RewardTable and PriceList search them by name at each call. A reward is written as a word such
 * as "gold" or as an id, whose range decides its kind. Faulty lines and missing lists are reported
 * through `reportFault`, and a missing list acts as an empty one.
 */
#include "runtime/reward_table.h"

#include <sstream>

#include "engine/fault.h"
#include "engine/files.h"
#include "runtime/text.h"

namespace {

struct Lists {
    std::map<std::string, std::vector<RewardTier>, std::less<>> rewards;
    std::map<std::string, std::vector<int64_t>, std::less<>> prices;
};

// The word for each RewardKind, in the same order.
constexpr std::array<const char*, 17> WORDS{
    "",          "money",     "gold",         "cup",   "coin",  "exp",       "stamina", "unionPoint", "pvpCoin",
    "honorCoin", "marchCoin", "instanceCoin", "goods", "equip", "equipment", "card",    "item"};

// The empty word needs its own test because it matches the first entry of WORDS.
std::optional<RewardKind> findKind(std::string_view word) {
    const auto found = std::ranges::find(WORDS, word);
    if (found == WORDS.end() || word.empty()) return {};
    return RewardKind(found - WORDS.begin());
}

bool readNumber(std::string_view text, int64_t& number) {
    const auto read = numberIn<int64_t>(text);
    if (read) number = *read;
    return read.has_value();
}

template <class F>
bool eachWord(std::string_view text, F use) {
    std::istringstream words{std::string(text)};
    for (std::string word; words >> word;)
        if (!use(word)) return false;
    return true;
}

// Reads numbers from text. A star repeats a number: "60 80*3" gives 60 80 80 80.
bool readNumbers(std::string_view text, std::vector<int64_t>& numbers) {
    return eachWord(text, [&](std::string_view word) {
        size_t star = std::min(word.find('*'), word.size());
        int64_t number = 0, times = 1;
        if (!readNumber(word.substr(0, star), number)) return false;
        // "80*" and "80*0" are both refused: a star needs a count of at least 1.
        if (star < word.size() && (!readNumber(word.substr(star + 1), times) || times < 1)) return false;
        numbers.insert(numbers.end(), size_t(times), number);
        return true;
    });
}

// Reads a file of lists. A line without a tab begins a reward list, "NAME = numbers" is a price list, and any other
// line is a tier of the reward list above it.
void readFileInto(Lists& lists, const std::string& place, const std::string& content) {
    // Points into a map, whose elements stay in place when lists are added. It starts as null for
    // each file, so a tier needs a list name above it in the same file.
    std::vector<RewardTier>* list = nullptr;
    std::istringstream lines(content);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        if (line.ends_with('\r')) line.pop_back();
        auto fault = [&](const char* what) { reportFault(place + ":" + std::to_string(number), what + (": " + line)); };
        if (line.empty() || line[0] == '#') continue;
        // The test for a tab keeps a tier whose text contains " = " from being read as a price
        // list.
        if (size_t equals = line.find(" = "); equals != line.npos && line.find('\t') == line.npos) {
            if (!readNumbers(std::string_view(line).substr(equals + 3), lists.prices[line.substr(0, equals)]))
                fault("bad price");
            continue;
        }
        size_t first = line.find('\t');
        if (first == line.npos) {
            list = &lists.rewards[line];
            continue;
        }
        size_t second = std::min(line.find('\t', first + 1), line.size());
        RewardTier tier;
        auto rewards = readRewards(std::string_view(line).substr(first + 1, second - first - 1));
        // A line that begins with a tab is valid: its `need` stays empty, and `forRank` gives that
        // tier to any rank that reaches it.
        if (!list || !rewards || !readNumbers(std::string_view(line).substr(0, first), tier.need)) {
            fault("bad reward");
            continue;
        }
        tier.rewards = std::move(*rewards);
        if (second < line.size()) tier.text = line.substr(second + 1);
        list->push_back(std::move(tier));
    }
}

const Lists& lists() {
    static const Lists all = [] {
        Lists read;
        for (auto& file : assetsIn("data/rewards", ".txt"))
            if (auto content = readFile(assetPath("data/rewards/" + file)))
                readFileInto(read, "rewards/" + file, *content);
        return read;
    }();
    return all;
}

template <class List>
const List& named(const std::map<std::string, List, std::less<>>& all, const char* name) {
    static const List NONE;
    auto found = all.find(name);
    if (found != all.end()) return found->second;
    reportFault("rewards", std::string("no list ") + name);
    return NONE;
}

}  // namespace

const char* wordOf(RewardKind kind) { return WORDS[size_t(kind)]; }

RewardKind kindOfWord(std::string_view word) {
    if (const auto kind = findKind(word)) return *kind;
    reportFault("reward", "no kind " + std::string(word));
    return NOTHING;
}

// The ranges don't overlap, so the order of the tests doesn't matter. 500001 is GOODS, while
// 500000 lies in no range and gives NOTHING.
RewardKind kindOfId(int64_t id) {
    if (id >= 500001 && id <= 599999) return GOODS;
    if (id >= 10000000 && id <= 10999999) return EQUIP;
    if (id >= 50000000 && id <= 59999999) return CARD;
    if ((id >= 11210001 && id <= 11450130) || (id >= 110000001 && id <= 149999999)) return ITEM;
    return NOTHING;
}

void to_json(Value& value, RewardKind kind) { value = wordOf(kind); }

Reward readReward(const Value& idOrWord, int64_t count) {
    return idOrWord.is_string() ? Reward(kindOfWord(text(idOrWord)), count) : Reward(integer(idOrWord), count);
}

const Value& given(const Value& answer, RewardKind kind) { return field(field(answer, "rewardTab"), wordOf(kind)); }

// One bad word makes the whole result empty (no value), but an empty text gives a valid list
// without rewards. A word without a star counts once.
std::optional<std::vector<Reward>> readRewards(std::string_view text) {
    std::vector<Reward> rewards;
    bool valid = eachWord(text, [&](const std::string& word) {
        size_t star = std::min(word.find('*'), word.size());
        const std::string what = word.substr(0, star);
        int64_t id = 0, count = 1;
        if (star < word.size() && (!readNumber(std::string_view(word).substr(star + 1), count) || count < 1))
            return false;
        const bool thing = readNumber(what, id);
        rewards.push_back(thing ? Reward(id, count) : Reward(findKind(what).value_or(NOTHING), count));
        // An id must give a kind that `isThing` accepts, and a word one that it doesn't, so a
        // thing can't be listed without its id.
        return rewards.back().kind != NOTHING && isThing(rewards.back().kind) == thing;
    });
    if (!valid) return {};
    return rewards;
}

const std::vector<RewardTier>& RewardTable::tiers() const { return named(lists().rewards, name); }

const RewardTier& RewardTable::operator[](int64_t n) const {
    static const RewardTier NONE;
    return n >= 1 && n <= size() ? tiers()[size_t(n - 1)] : NONE;
}

// The first match wins, so tiers must stand in ascending order of their first number. With 1, 3
// and 10, rank 2 gets the tier of 3, and rank 11 gets an empty tier.
const RewardTier& RewardTable::forRank(int64_t rank) const {
    static const RewardTier NONE;
    for (const RewardTier& tier : tiers())
        if (tier.need.empty() || rank <= tier.need[0]) return tier;
    return NONE;
}

const std::vector<int64_t>& PriceList::prices() const { return named(lists().prices, name); }

int64_t PriceList::operator[](int64_t n) const {
    const std::vector<int64_t>& all = prices();
    if (all.empty()) return 0;
    // Positions count from 1, and those outside the list get the nearest price. With 60 80 90, n =
    // 9 gives 90 and n = 0 gives 60.
    return all[size_t(std::clamp<int64_t>(n, 1, int64_t(all.size()))) - 1];
}

// The names come sorted, as the map keeps them; price lists aren't included.
std::vector<std::string> rewardTableNames() {
    std::vector<std::string> names;
    for (auto& [name, tiers] : lists().rewards) names.push_back(name);
    return names;
}
