#include "server/answers/tasks.h"

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "items/equipment/equipment_stats.h"
#include "modes/campaign/stage_run.h"
#include "modes/mode_rewards.h"
#include "profile/event_flags.h"
#include "quests/achievement_steps.h"
#include "quests/task_record.h"
#include "quests/task_rewards.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/welfare.h"
#include "server/line_ups.h"
#include "server/strength.h"
#include "shop/recharge_table.h"

// ---- Progress of daily tasks and achievements

void countTask(ServerPlayer& player, int64_t id, int64_t amount) {
    TaskRecord* task = player.tasks.find(id);
    if (!task || amount <= 0) return;
    if (id < AchieveChestTaskID && gameDayOf(task->Time) < gameDayOf(serverNow())) {
        task->Have = task->Count = 0;
        task->Time = serverNow();
    }
    task->Have += amount;
}

namespace {

struct Counted {
    SystemId system;
    const char* operation;
    int64_t daily, achievement;                   // the tasks that the operation counts for; 0 for none
    int64_t (*amount)(const Request&) = nullptr;  // how much the operation adds to the progress; 1 if null
};

// clang-format off
const Counted COUNTED[] = {
    {SYS_BASIC, "arenaUpload", TaskID(4), AchieveID(4)},
    {SYS_BASIC, "unionExp", TaskID(3), 0},
    {SYS_BASIC, "PVPUpload", TaskID(4), AchieveID(4)},
    {SYS_BASIC, "Sign", TaskID(6), 0},
    {SYS_BASIC, "revive", TaskID(7), 0},
    {SYS_BASIC, "getMoneyFromMine", TaskID(8), 0},
    {SYS_BASIC, "startHuntTreasure", TaskID(9), 0},
    {SYS_BASIC, "towerUpload", TaskID(18), 0},
    {SYS_BASIC, "joinDailyMapRank", 0, AchieveID(7)},
    {SYS_BASIC, "setSpeedUp", 0, AchieveID(12)},
    {SYS_BASIC, "Buy", TaskID(1), 0, [](const Request& r) -> int64_t { return field(r.extra, "index") == 1; }},
    {SYS_BASIC, "Buy", TaskID(2), 0, [](const Request& r) -> int64_t { return field(r.extra, "index") == 2; }},
    {SYS_INSTANCE, "FBUpload", TaskID(5), 0},
    {SYS_INSTANCE, "FBRefresh", TaskID(17), 0, [](const Request& r) { return r.integer(2, 1); }},
    {SYS_INSTANCE, "WorldBossUpload", TaskID(11), 0},
    {SYS_SOCIAL, "sendPower", TaskID(10), 0},
    {SYS_SOCIAL, "sendAllPower", TaskID(10), 0, [](const Request& r) { return int64_t(r.extra.size()); }},
    {SYS_PACKAGE, "buyItemInShop", TaskID(12), 0, [](const Request& r) -> int64_t { return r.extra.contains("DataID"); }},
    {SYS_CARD, "upLevel", TaskID(14), 0, [](const Request& r) { return r.integer(2, 1); }},
    {SYS_CARD, "Advance", 0, AchieveID(9)},
    {SYS_ITEMGROUP, "lvUp", TaskID(21), 0,
     [](const Request& r) { return integer(field(r.extra, "after")) - integer(field(r.extra, "before")); }},
    {SYS_ITEM, "decompose", TaskID(22), 0, [](const Request& r) { return int64_t(r.argument(1).size()); }},
    {SYS_ITEM, "refine", 0, AchieveID(17)},
    {SYS_ITEM, "Wash", 0, AchieveID(17), [](const Request& r) { return integer(field(r.extra, "Num")); }},
    {SYS_BASIC, "GetMonthCardReward", 0, AchieveID(10)},
    {SYS_TASK, "getTaskReward", 0, AchieveID(10), [](const Request& r) -> int64_t { return !isDailyChest(r.integer(1, 0)); }},
};
// clang-format on

int64_t bestSlotLevel(const ServerPlayer& player) {
    int64_t best = 0;
    for (auto& [id, column] : player.itemGroups.all())
        for (int64_t experience : column.Exp) best = std::max(best, slotLevel(experience, 0).level);
    return best;
}

// Updates achievements whose progress is a value of another record, such as the player's level. Looks only at records
// that have changed, unless `all` is set. The progress never falls: a hero who rests goes back to level 1, but the
// player has reached the higher level all the same.
void renewAchievements(ServerPlayer& player, bool all = false) {
    auto reach = [&](int chain, int64_t value) {
        const TaskRecord* task = player.tasks.read(AchieveID(chain));
        if (task && task->Have < value) player.tasks[AchieveID(chain)].Have = value;
    };
    if (all || player.basic.touched()) {
        const BasicRecord& basic = player.basic.read();
        reach(0, basic.ReviveCount);
        reach(1, basic.RoleLV);
        reach(8, basic.TotalCup);
        reach(15, basic.HistoryMaxMap - STAGE_KEY);
    }
    if (all || player.cards.touched()) {
        int64_t level = 0, skill = 0;
        for (const CardRecord* hero : heroesOf(player)) {
            level = std::max(level, hero->Level);
            skill = std::max(skill, std::ranges::max(hero->SkillLv));
        }
        reach(3, player.heroesGained());
        reach(5, level);
        reach(14, skill);
        if (const CardRecord* ensign = ensignOf(player)) reach(13, ensign->Level);
    }
    if (all || player.itemGroups.touched()) reach(16, bestSlotLevel(player));
    if (const CooldownRecord* mine = player.events.read(COOL_MINE_GET)) reach(2, mine->Flag[MINE_LEVEL]);
    if (const CooldownRecord* tower = player.events.read(COOL_TOWER_BEST)) reach(6, tower->value());
}

}  // namespace

void countTasks(const Request& request) {
    for (const Counted& counted : COUNTED) {
        if (counted.system != request.system || counted.operation != request.operation) continue;
        const int64_t amount = counted.amount ? counted.amount(request) : 1;
        if (counted.daily) countTask(request.player, counted.daily, amount);
        if (counted.achievement) countTask(request.player, counted.achievement, amount);
    }
    renewAchievements(request.player);
    countWelfare(request);
}

// ---- Claiming the rewards of tasks and achievements

bool claimMonthCard(Request& request, int card) {
    auto& basic = *request.player.basic;
    int64_t& days = card == 1 ? basic.Card1Count : basic.Card2Count;
    int64_t& last = card == 1 ? basic.Card1Time : basic.Card2Time;
    const int64_t left = monthCardDaysLeft(days, last, request.now);
    if (left <= 0 || gameDayOf(last) >= gameDayOf(request.now)) return false;
    days = left - 1;
    last = request.now;
    // The month card's daily task pays the same diamonds. So it counts as done when the card's diamonds are claimed.
    TaskRecord& task = request.player.tasks[TaskID(card)];
    task.Count = 1;
    task.Time = request.now;
    request.reward({GOLD, MONTH_CARD_GOLD[size_t(card - 1)]});
    return true;
}

namespace {

bool isToday(const Request& request, const TaskRecord& task) { return gameDayOf(task.Time) >= gameDayOf(request.now); }

int64_t pointsToday(const Request& request) {
    int64_t points = 0;
    for (int64_t id : Repository.Task.ids()) {
        auto row = Repository.Task[id];
        const TaskRecord* task = request.player.tasks.read(id);
        if (!isDailyChest(id) && task && task->Count > 0 && isToday(request, *task) &&
            request.player.basic.read().RoleLV >= row->Level)
            points += row->Point;
    }
    return points;
}

void getTaskReward(Request& request) {
    const int64_t id = request.integer(1);
    auto row = Repository.Task[id];
    request.need(row && id < AchieveChestTaskID, ERROR_INDEX);
    TaskRecord& task = request.player.tasks[id];
    const bool today = isToday(request, task);
    if (isDailyChest(id)) {
        request.need(!today && pointsToday(request) >= row->Point);
    } else {
        request.need(request.player.basic.read().RoleLV >= row->Level);
        request.need(today && task.Have >= row->Count && task.Count == 0);
    }
    task.Count = 1;
    task.Time = request.now;
    if (id == TaskID(1) || id == TaskID(2)) request.need(claimMonthCard(request, id == TaskID(1) ? 1 : 2));
    else request.reward(taskRewards(*row));
}

// Claims the reward for the next step of an achievement if its target is reached. Each step also adds points to the
// achievement chest, which has rewards of its own.
bool claimStep(Request& request, int64_t chain) {
    constexpr int64_t POINTS = 10;
    TaskRecord& task = request.player.tasks[chain];
    const AchieveStep step = achieveStep(chain, task.Count);
    if (step.row == 0 || task.Have < step.target) return false;
    ++task.Count;
    request.reward(taskRewards(*Repository.Achieve[step.row]));
    if (chain != AchieveChestTaskID) request.player.tasks[AchieveChestTaskID].Have += POINTS;
    return true;
}

void getOneAchieveReward(Request& request) {
    const int64_t chain = request.integer(1);
    request.need(Repository.Achieve[chain] && request.player.tasks.read(chain), ERROR_INDEX);
    renewAchievements(request.player, true);
    request.need(claimStep(request, chain));
}

void getAllAchieveReward(Request& request) {
    renewAchievements(request.player, true);
    // Each round claims one step of every chain. A claim can complete another step, because it fills the achievement
    // chest, and its diamonds count for an achievement.
    bool any = false;
    for (bool claimed = true; claimed; any |= claimed) {
        claimed = claimStep(request, AchieveChestTaskID);
        for (int chain = 0; chain <= 17; ++chain) claimed |= claimStep(request, AchieveID(chain));
    }
    request.need(any);
    request.sumUpRewards();
}

void getGuideTaskReward(Request& request) {
    const int64_t id = request.integer(1);
    auto row = Repository.Guidetask[id];
    request.need(bool(row), ERROR_INDEX);
    TaskRecord& task = request.player.tasks[id];
    const TaskRecord* condition = request.player.tasks.read(row->Condition);
    request.need(task.Have >= task.Need && task.Count == 0 &&
                 (row->Condition == 0 || (condition && condition->Count == 1)));
    task.Count = 1;
    ++request.player.event(COOL_ROOKIE_REWARD, COOLDOWN_INFI).Flag[GUIDE_TASKS_DONE];
    request.reward(taskRewards(*row));
}

// Completes the daily task of each month card that is still running.
void countMonthCards(Server&, ServerPlayer& player) {
    const BasicRecord& basic = player.basic.read();
    if (monthCardDaysLeft(basic.Card1Count, basic.Card1Time, serverNow()) > 0) countTask(player, TaskID(1));
    if (monthCardDaysLeft(basic.Card2Count, basic.Card2Time, serverNow()) > 0) countTask(player, TaskID(2));
}

}  // namespace

void loadTaskAnswers() {
    answer(SYS_TASK, "getTaskReward", getTaskReward);
    answer(SYS_TASK, "getOneAchieveReward", getOneAchieveReward);
    answer(SYS_TASK, "getAllAchieveReward", getAllAchieveReward);
    answer(SYS_TASK, "getGuideTaskReward", getGuideTaskReward);
    everyDay(countMonthCards);
    // Saves of earlier builds have counted less, such as no heroes who are gone.
    everyLoad([](ServerPlayer& player) { renewAchievements(player, true); });
}
