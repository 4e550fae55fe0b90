// Makes the simulated player stronger: idle gold, the heroes of the main line-up, the dragon soul, equipment.
#include "dialogs/stat_lists.h"
#include "heroes/card_record.h"
#include "heroes/raise_prices.h"
#include "home/hangup_record.h"
#include "home/hangup_rules.h"
#include "items/equipment/equipment_plans.h"
#include "items/equipment/item_mgr.h"
#include "quests/guide/guide_steps.h"
#include "server/answers.h"
#include "server/line_ups.h"
#include "tools/balance/habits.h"

namespace {

int starOf(const CardRecord& hero) { return Repository.Card[hero.DataID]->Star; }

// Spends `purse` on levels for the heroes of the main line-up, always for the hero with the lowest level. Returns the
// number of levels for each hero.
std::map<int64_t, int64_t> levelsFor(const Player& player, double purse, int64_t top, const auto& levelOf,
                                     const auto& priceFrom) {
    std::map<int64_t, int64_t> bought;
    const auto march = player.march();
    auto level = [&](const CardRecord* hero) { return levelOf(*hero) + bought[hero->UUID]; };
    for (;;) {
        const CardRecord* least = *std::ranges::min_element(march, {}, level);
        if (level(least) >= top || (purse -= double(priceFrom(*least, level(least)))) < 0) break;
        ++bought[least->UUID];
    }
    std::erase_if(bought, [](auto& one) { return one.second == 0; });
    return bought;
}

// ---- Idle gold

// The part of the idle gold that the player may spend at once. A little remains, because the amount as a plain number
// may be rounded up.
constexpr double ROUNDING = .999;

// Buys levels of the idle tasks that pay for themselves within `seconds`, the fastest first. The player harvests
// nothing by hand: a task is opened together with its automatic harvest, which outlasts a return to the city.
void raiseIdleTasks(Player& player, double seconds) {
    struct Plan {
        const HangupRecord* task;
        double step, income;
        int64_t bought = 0;
        double price() const { return step * double(task->level + bought); }
    };
    player.errand = "idle tasks";
    double purse = idleGold(player.records()) * ROUNDING;
    std::vector<Plan> plans;
    for (auto& [id, task] : player.records().hangups.all()) {
        const auto row = Repository.HangUp[id];
        if (task.level == 0) {
            const double price =
                coinNumber(row->OpenConsume) + (task.autoHangup ? 0 : coinNumber(row->AutomaticConsume));
            if (price > purse) break;
            purse -= price;
            player.ask(SYS_HANGUP, "hangupLevelup", id, 1);
            if (!task.autoHangup) player.ask(SYS_HANGUP, "setAutoHangup", id);
        }
        plans.push_back({&task, coinNumber(row->BasicsConsume), coinNumber(row->Reward) / row->Time});
    }
    while (!plans.empty()) {
        Plan& best = *std::ranges::min_element(plans, {}, [](const Plan& plan) { return plan.price() / plan.income; });
        if (best.price() > best.income * seconds || (purse -= best.price()) < 0) break;
        ++best.bought;
    }
    for (const Plan& plan : plans)
        if (plan.bought) player.ask(SYS_HANGUP, "hangupLevelup", plan.task->hangupID, plan.bought);
}

// ---- Heroes

constexpr double CLEARLY_BETTER = 1.25;

const CardRecord* weakestOf(const Player& player) {
    return std::ranges::min(player.march(), {}, [](const CardRecord* hero) { return promiseOf(hero->DataID); });
}

// Returns the most promising of the heroes who could join the main line-up, or null.
const CardRecord* bestRecruit(const Player& player) {
    auto heroes = heroesOf(player.records());
    std::erase_if(heroes, [&](const CardRecord* hero) { return !wouldMarch(player, hero->DataID); });
    auto worth = [](const CardRecord* hero) { return std::pair(promiseOf(hero->DataID), hero->DataID); };
    return heroes.empty() ? nullptr : std::ranges::max(heroes, {}, worth);
}

void fillMarch(Player& player) {
    player.errand = "places in the march";
    while (player.tries(SYS_BASIC, "AddWorkCardCount")) {
    }
    while (const CardRecord* recruit = bestRecruit(player))
        if (!player.tries(SYS_CARD, "setisWork", recruit->UUID, 0)) break;
}

void spendMedals(Player& player) {
    player.errand = "medal levels";
    auto price = [](const CardRecord& hero, int64_t level) { return getLevelupCost(starOf(hero), level, 1); };
    for (auto [hero, levels] :
         levelsFor(player, double(player.basic().Cup), CardMaxLevel, std::mem_fn(&CardRecord::Level), price))
        for (int64_t atOnce : {100, 10, 1})
            for (; levels >= atOnce; levels -= atOnce) player.ask(SYS_CARD, "upLevel", hero, atOnce);
}

void spendSkillBooks(Player& player) {
    player.errand = "skill levels";
    for (auto [hero, levels] : levelsFor(
             player, double(player.goods(SKILL_BOOK)), CardMaxSkillLevel,
             [](const CardRecord& hero) { return hero.SkillLv[0]; },
             [](const CardRecord&, int64_t level) { return skillBooks(level); }))
        player.ask(SYS_CARD, "skillLevelup", hero, levels);
}

// Buys stars and advancement only for heroes who had three stars or more from the start. Other heroes will be replaced,
// and what was spent on them would be lost.
void promoteHeroes(Player& player) {
    constexpr int WITH_STONES = 1, AT_TWO_STARS = 50200000;
    auto march = player.march();
    std::erase_if(march,
                  [](const CardRecord* hero) { return bool(Repository.Card[AT_TWO_STARS + hero->DataID % 1000]); });
    std::ranges::stable_sort(march, {}, &CardRecord::Advanced);
    for (const CardRecord* hero : march) {
        player.errand = "stars";
        if (spareDiamonds(player) >= starUpPrice(hero->DataID, hero->Level))
            player.tries(SYS_CARD, "StarUp", hero->UUID);
        player.errand = "advancement";
        player.tries(SYS_CARD, "Advance", hero->UUID, WITH_STONES);
    }
}

// ---- Equipment

void wearTheBest(Player& player) {
    player.renewClient();
    Value plan = Value::array();
    for (auto& [piece, into] : buildAutoEquipPlan()) plan.push_back({piece, into.column - COLUMN_KEY, into.slot});
    if (!plan.empty()) player.ask(SYS_ITEMGROUP, "autoEquipe", plan);
}

// Strengthens the equipment slots, always the lowest of those that hold a piece.
void strengthenSlots(Player& player) {
    for (;;) {
        player.renewClient();
        const itemGroupMgr& columns = GetItemGroupMgr();
        std::vector<ColumnSlot> slots;
        for (int64_t piece : GetItemMgr().getHaveEquipedItems())
            slots.push_back(*GetItemMgr().getItemOwnerGroup(piece));
        const ColumnSlot lowest = std::ranges::min(slots, {}, [&](ColumnSlot at) { return columns.experienceOf(at); });
        const auto stones = planStones(columns.calExpNeedToTarget(lowest, columns.GetItemLv(lowest).level + 1));
        Value sent;
        for (auto [goods, count] : stones.value_or(Stones())) sent[std::to_string(goods)] = count;
        if (!stones || !player.tries(SYS_ITEMGROUP, "lvUp", lowest.column, lowest.slot, sent)) return;
    }
}

// Refines each piece of equipment that a hero wears once, and locks its good stats, so that they stay.
void refinePieces(Player& player) {
    constexpr double GOOD = .95;  // a refined stat is good from this part of its range on
    for (int64_t piece : GetItemMgr().getHaveEquipedItems()) {
        std::vector<int> locked;
        for (auto& [row, stat] : GetItemMgr().getItemRefineStats(piece))
            if (isRateStat(stat.key) && stat.val >= std::lerp(stat.min, stat.max, GOOD)) locked.push_back(row);
        if (spareCoins(player) > 0) player.tries(SYS_ITEM, "refine", piece, locked);
    }
}

}  // namespace

void spendIdleGold(Player& player) {
    constexpr double SOON = 600;
    if (player.basic().RookieStep <= STEP_CLAIM_STAR_UP) return;
    raiseIdleTasks(player, SOON);
    player.errand = "temporary levels";
    auto price = [](const CardRecord& hero, int64_t level) {
        return coinNumber(Repository.Expend[level + 1]->CardExpend[priceColumn(starOf(hero))]);
    };
    for (auto [hero, levels] : levelsFor(player, idleGold(player.records()) * ROUNDING, CardMaxTempLevel,
                                         std::mem_fn(&CardRecord::TempLevel), price))
        player.ask(SYS_CARD, "upTempLevel", hero, levels);
}

// The product of a hero's base HP and attack, which all levels multiply.
double promiseOf(int64_t dataId) {
    const auto base = Repository.Stats[Repository.Card[dataId]->StatsID];
    return base->MaxHP * base->Attack;
}

void investIdleGold(Player& player) { raiseIdleTasks(player, 6 * HOUR); }

bool wouldMarch(const Player& player, int64_t dataId) {
    const auto march = player.march();
    if (std::ranges::any_of(march, [&](auto* hero) { return heroNumber(hero->DataID) == heroNumber(dataId); }))
        return false;
    return std::ssize(march) < player.basic().MaxWorkCard ||
           promiseOf(dataId) > promiseOf(weakestOf(player)->DataID) * CLEARLY_BETTER;
}

void regroup(Player& player) {
    fillMarch(player);
    player.errand = "resting heroes";
    while (const CardRecord* recruit = bestRecruit(player)) {
        player.ask(SYS_CARD, "setisWork", weakestOf(player)->UUID, 1);
        player.ask(SYS_CARD, "setisWork", recruit->UUID, 0);
    }
}

// Raises only what the guide has shown already. Otherwise the player would spend what the guide's next step needs.
void raiseHeroes(Player& player) {
    const int64_t step = player.basic().RookieStep;
    if (step <= STEP_CLAIM_STAR_UP) return;
    fillMarch(player);
    if (step <= STEP_SKILL_LEVEL) return;
    spendSkillBooks(player);
    if (step <= STEP_MEDAL_LEVEL) return;
    promoteHeroes(player);
    spendMedals(player);
    if (step <= STEP_SOUL_ADVANCE) return;
    player.errand = "dragon soul";
    while (player.tries(SYS_CARD, "flagLevel", DRAGON_SOUL)) {
    }
    while (spareCoins(player) > 0 && player.tries(SYS_CARD, "flagQuality", DRAGON_SOUL)) {
    }
}

void tendEquipment(Player& player) {
    const int64_t step = player.basic().RookieStep;
    if (step < STEP_EQUIP_ALL) return;
    player.errand = "equipment";
    wearTheBest(player);
    if (step <= STEP_CLAIM_STRENGTHEN) return;
    player.renewClient();
    if (const auto spare = GetItemMgr().getCanEquipeItems(); !spare.empty()) player.ask(SYS_ITEM, "decompose", spare);
    strengthenSlots(player);
    refinePieces(player);
}
