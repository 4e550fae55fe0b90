#include "shop/activities/activity_rewards.h"

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "home/town/dungeon_record.h"
#include "items/equipment/item_record.h"
#include "items/older/piece_rules.h"
#include "profile/basic_record.h"
#include "profile/cooldown_record.h"
#include "runtime/client_version.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"

const Reward& wheelReward(int64_t wheel, int64_t slot, int64_t time) {
    static constexpr std::array<RewardTable, 2> BASE{RewardTable{"WheelOfFortune1"}, RewardTable{"WheelOfFortune2"}},
        DAILY{RewardTable{"WheelOfFortuneDaily1"}, RewardTable{"WheelOfFortuneDaily2"}};
    const size_t n = wheel == 2;
    if (slot % 6 == 0) return DAILY[n][weekdayOf(time) + 1].rewards[size_t(slot / 6 - 1)];
    return BASE[n][1].rewards[size_t(slot - 1)];
}

const RewardTable* festivalGoalList(int64_t mode) {
    static constexpr std::array LISTS{&FestSuperActivityTab.Sign, &FestSuperActivityTab.Recharge,
                                      &FestSuperActivityTab.Cost};
    return mode >= 1 && mode <= int64_t(LISTS.size()) ? LISTS[size_t(mode - 1)] : nullptr;
}

std::vector<Reward> welfareRewards(int64_t n, int64_t week) {
    constexpr int FRAGMENTS = 51;
    std::vector<Reward> rewards, inTurn;
    for (const Reward& reward : Welfare_Activity_Data[n].rewards)
        (reward.id / 10000 == FRAGMENTS ? inTurn : rewards).push_back(reward);
    if (!inTurn.empty()) rewards.push_back(inTurn[size_t(week - 1) % inTurn.size()]);
    return rewards;
}

int mealAt(int64_t time) {
    const int64_t hour = calendarOf(time).hour;
    for (size_t meal = 0; meal < MEAL_HOURS.size(); ++meal)
        if (hour >= MEAL_HOURS[meal].first && hour < MEAL_HOURS[meal].second) return int(meal) + 1;
    return 0;
}

bool isVersionGiftDue(const BasicRecord& player) {
    constexpr int64_t MINOR = 1000000;
    return (player.Version < MINOR ? player.Version : player.Version / MINOR) < GetClientVersion().packed / MINOR;
}

int rewardSet(int64_t firstPeriod, int64_t time) {
    const int64_t period = std::max<int64_t>(time - firstPeriod, 0) / (8 * ONE_DAY_SEC) + 1;
    return period == 1 ? 1 : period % 2 == 0 ? 2 : 3;
}

const RewardTable* goalList(int64_t category, int64_t tab) {
    static constexpr std::array<std::array<const char*, 3>, 6> NAMES{{
        {"SuperActivityLevelMission1", "SuperActivityLevelMission2", "SuperActivityLevelMission3"},
        {"SuperActivityDungeon1", "SuperActivityDungeon2"},
        {"SuperActivityHeroStrengthen1", "SuperActivityHeroStrengthen2"},
        {"SuperActivityItemStrengthen1", "SuperActivityItemStrengthen2"},
        {"SuperActivityPVP1", "SuperActivityPVP2"},
        {"SuperActivityTower1"},
    }};
    static const auto tables = [] {
        std::map<std::pair<int64_t, int64_t>, RewardTable> all;
        for (size_t i = 0; i < 6; ++i)
            for (size_t j = 0; j < 3; ++j)
                if (NAMES[i][j]) all.emplace(std::pair(i + 1, j + 1), RewardTable(NAMES[i][j]));
        return all;
    }();
    auto found = tables.find({category, tab});
    return found == tables.end() ? nullptr : &found->second;
}

int64_t goalEvent(int64_t category, int64_t tab, int64_t goal) {
    return joinedId(joinedId(joinedId(COOL_SUPER_ACTIVITY, category), tab), goal);
}

GoalCount countGoals(const std::function<bool(int64_t event)>& isThere) {
    GoalCount count;
    for (int64_t category = 1; goalList(category, 1); ++category)
        for (int64_t tab = 1; const RewardTable* list = goalList(category, tab); ++tab)
            for (int64_t goal = 1; goal < list->size(); ++goal, ++count.all)
                count.claimed += isThere(goalEvent(category, tab, goal));
    return count;
}

bool isGoalCategoryOpen(int64_t category, int64_t registered, int64_t time) {
    return category < 3 || time >= GetTimeTran(category - 1, registered);
}

// True if a dungeon has reached a level. While it is being opened or upgraded, only its lower levels count.
static bool hasLevel(const DungeonRecord& dungeon, int64_t level, int64_t now) {
    const int64_t own = dungeon.DungeonID / 10000;
    return dungeon.DungeonStatus > 0 && (level < own || (level == own && dungeon.OpenTime <= now));
}

GoalProgress goalProgress(const GoalData& data, int64_t category, int64_t tab, int64_t goal) {
    const RewardTable* list = goalList(category, tab);
    if (!list || goal < 1 || goal >= list->size()) return {};
    const std::vector<int64_t>& need = (*list)[goal + 1].need;
    const int64_t first = need.at(0), level = need.size() > 1 ? need[1] : 0;
    auto reached = [&](int64_t have) { return GoalProgress{have >= first, have, first}; };
    auto count = [&](const auto& records, auto holds) {
        return reached(std::ranges::count_if(records, [&](auto* one) { return holds(*one); }));
    };
    switch (category * 10 + tab) {
        case 11:
            return reached(data.basic.RoleLV);
        case 12:
        case 13:
            return {data.hasBeaten(first)};
        case 21:
            return count(data.dungeons, [&](const DungeonRecord& one) { return hasLevel(one, level, data.now); });
        case 22: {
            int64_t kills = 0;
            for (const DungeonRecord* one : data.dungeons) kills += one->BossKilledSum;
            return reached(kills);
        }
        case 31:
            return count(data.heroes, [&](const CardRecord& one) { return one.Quality >= level; });
        case 32:
            return count(data.heroes, [&](const CardRecord& one) { return getCardStar(one.DataID) >= level; });
        case 41:
            return count(data.items, [&](const ItemRecord& one) { return one.isOlder() && one.Quality >= level - 1; });
        case 42:
            return count(data.items, [&](const ItemRecord& one) { return one.isOlder() && starOfPiece(one) >= level; });
        case 51:
            return {data.basic.historyRank != 0 && data.basic.historyRank <= first};
        case 52:
            return reached(data.basic.HistoryRankScore);
        default:
            return reached(data.bestFloor);
    }
}
