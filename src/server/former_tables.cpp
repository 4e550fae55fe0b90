#include "server/former_tables.h"

#include "profile/cooldown_record.h"
#include "quests/achievement_steps.h"
#include "quests/task_record.h"
#include "server/answers/older_heroes.h"
#include "shop/recharge_table.h"

namespace {

// The former targets of a chain of achievements, from step `from` on. After the last target, each step asked for
// `interval` more.
struct FormerChain {
    int64_t chain, from;
    std::vector<int64_t> targets;
    int64_t interval;

    int64_t targetOf(int64_t step) const {
        const int64_t beyond = step - from - int64_t(targets.size()) + 1;
        return beyond > 0 ? targets.back() + beyond * interval : targets[size_t(step - from)];
    }
};

// Converts the player's achievements. Each step that asks for no more than the player was already rewarded for counts
// as claimed. So nothing is paid twice, and nothing has to be reached twice.
void moveAchievements(ServerPlayer& player) {
    const FormerChain CHAINS[] = {
        {200201, 3, {15, 20, 30, 40, 60, 80, 100}, 0},
        {200301, 0, {5}, 5},
        {200701, 4, {15, 20, 30, 40, 50, 60}, 10},
        {201301, 6, {60, 70, 85, 100}, 0},
        {201401, 6, {60, 70, 85, 100}, 0},
        {201601, 6, {100, 130, 160, 200}, 0},
        {201701, 0, {5}, 10},
    };
    for (const FormerChain& former : CHAINS) {
        const TaskRecord* task = player.tasks.read(former.chain);
        if (!task || task->Count <= former.from) continue;
        const int64_t rewarded = former.targetOf(task->Count - 1);
        int64_t steps = former.from;
        for (AchieveStep next; (next = achieveStep(former.chain, steps)).row && next.target <= rewarded;) ++steps;
        player.tasks[former.chain].Count = steps;
    }
}

// Converts the marks of the diamond products that the player has already bought once. A mark's id contains the
// product's row in a data table, and these rows have changed.
void moveFirstPurchases(ServerPlayer& player) {
    constexpr int64_t FIRST = 6;
    constexpr std::array FORMER_ROWS{"diamonds.198", "diamonds.328", "diamonds.648", "diamonds.128", "diamonds.998"};
    std::vector<int64_t> bought;
    for (size_t i = 0; i < FORMER_ROWS.size(); ++i) {
        CooldownRecord& event = player.event(COOL_FIRST_BUY + FIRST + int64_t(i), COOLDOWN_INFI);
        if (std::exchange(event.value(), 0) != 0) bought.push_back(rechargeRowOf(FORMER_ROWS[i]));
    }
    for (int64_t row : bought)
        if (row > 0) player.event(COOL_FIRST_BUY + row, COOLDOWN_INFI).value() = 1;
}

// Notes how much less the player paid for high skill levels than these levels cost now. When a hero leaves the march,
// the player gets back today's price of the levels without this difference.
void noteCheaperSkills(ServerPlayer& player) {
    constexpr int64_t DEARER_FROM = 80;
    for (auto& [uuid, hero] : player.cards.all()) {
        int64_t unpaid = 0;
        for (int64_t level = DEARER_FROM; level < hero.SkillLv[0]; ++level)
            unpaid += skillBooks(level) - (8 + 7 * (level - 31) / 10);
        addUnpaid(player, uuid, UNPAID_BOOKS, unpaid);
    }
}

// Marks a player who was last played with one of the first builds. `WorldStore` sets this mark when it loads the
// player's notes.
struct FormerTablesNotes {
    int64_t applies = 0;
    static void registerKeys(Keys<FormerTablesNotes>& keys) {
        keys.registerKey("formerTables", &FormerTablesNotes::applies);
    }
};

}  // namespace

void leaveFormerTables(ServerPlayer& player) {
    if (!player.notes.read<FormerTablesNotes>().applies) return;
    moveAchievements(player);
    moveFirstPurchases(player);
    noteCheaperSkills(player);
    player.notes.of<FormerTablesNotes>().applies = 0;
    player.leftFormerTables = true;
}
