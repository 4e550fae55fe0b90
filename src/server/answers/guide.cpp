// The server's side of the guide, the main screen's tutorial for new players. `RookieStep` is the player's current
// step. It rises when a request does what the step asks for.
#include "server/answers/guide.h"

#include "heroes/card_record.h"
#include "heroes/free_recruits.h"
#include "heroes/raise_prices.h"
#include "items/equipment/equipment_levels.h"
#include "items/equipment/item_group_record.h"
#include "items/equipment/item_record.h"
#include "modes/campaign/stage_run.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "profile/feature_gates.h"
#include "quests/guide/guide_steps.h"
#include "quests/guide/guide_switch.h"
#include "quests/sign_rewards.h"
#include "quests/task_ids.h"
#include "quests/task_record.h"
#include "runtime/repository.h"
#include "server/answers.h"
#include "server/answers/shops.h"
#include "server/line_ups.h"
#include "server/server.h"
#include "server/strength.h"

int64_t freePiece(const ServerPlayer& player, int slot) {
    for (auto& [uuid, piece] : player.items.all()) {
        auto wears = [uuid](auto& column) { return std::ranges::count(column.second.ItemID, uuid) > 0; };
        if (!piece.isOlder() && slotOfSubclass(Repository.Item[piece.DataID]->Subclass) == slot &&
            std::ranges::none_of(player.itemGroups.all(), wears))
            return uuid;
    }
    return 0;
}

namespace {
struct StepEnd {
    GuideStep step;
    SystemId system;
    const char* operation;
    bool (*done)(const Request&) = nullptr;  // tells if a request ends the guide's step; null if each one does
};

// True if the player has recruited one of the free heroes. Heroes who cost something don't end the guide's steps.
bool recruitsFree(const Request& purchase) { return isRecruitedFree(integer(field(purchase.extra, "DataID"))); }
bool hasBeatenAGuard(const ServerPlayer& player) { return player.basic.read().MaxMap2 > 1001; }

// Lists which operation ends each step of the guide. Two kinds of steps are missing: those that the client ends by
// itself, and the first stages, which the army may also win while the player is away. A guide task consists of all
// steps up to the one that claims its reward.
const StepEnd STEPS[] = {
    {STEP_CLAIM_FIRST_STAGES, SYS_TASK, "getGuideTaskReward"},
    {STEP_HERO_LEVEL, SYS_CARD, "upTempLevel"},
    {STEP_CLAIM_HERO_LEVEL, SYS_TASK, "getGuideTaskReward"},
    {STEP_IDLE_OPEN, SYS_HANGUP, "hangupLevelup"},
    {STEP_IDLE_HARVEST, SYS_HANGUP, "manualHangup"},
    {STEP_IDLE_AUTOMATIC, SYS_HANGUP, "setAutoHangup"},
    {STEP_IDLE_AUTOMATIC, SYS_HANGUP, "setAutoHangupByGold"},
    {STEP_CLAIM_IDLE, SYS_TASK, "getGuideTaskReward"},
    {STEP_RECRUIT, SYS_PACKAGE, "buyItemInShop", recruitsFree},
    {STEP_RECRUIT_SECOND, SYS_PACKAGE, "buyItemInShop", recruitsFree},
    {STEP_THIRD_PLACE, SYS_BASIC, "AddWorkCardCount"},
    {STEP_DEPLOY, SYS_CARD, "setisWork", [](const Request& r) { return r.integer(2, 1) == 0; }},
    {STEP_CLAIM_RECRUIT, SYS_TASK, "getGuideTaskReward"},
    {STEP_STAR_UP, SYS_CARD, "StarUp"},
    {STEP_CLAIM_STAR_UP, SYS_TASK, "getGuideTaskReward"},
    {STEP_GUARD_BOSS, SYS_CITYMAP, "upload", [](const Request& r) { return hasBeatenAGuard(r.player); }},
    {STEP_CLAIM_GUARD_BOSS, SYS_TASK, "getGuideTaskReward"},
    {STEP_SKILL_LEVEL, SYS_CARD, "skillLevelup"},
    {STEP_CLAIM_SKILL_LEVEL, SYS_TASK, "getGuideTaskReward"},
    {STEP_CITY_RETURN, SYS_BASIC, "revive"},
    {STEP_CLAIM_CITY_RETURN, SYS_TASK, "getGuideTaskReward"},
    {STEP_MEDAL_LEVEL, SYS_CARD, "upLevel"},
    {STEP_CLAIM_MEDAL_LEVEL, SYS_TASK, "getGuideTaskReward"},
    {STEP_ARENA, SYS_BASIC, "arenaUpload"},
    {STEP_CLAIM_ARENA, SYS_TASK, "getGuideTaskReward"},
    {STEP_SOUL_LEVEL, SYS_CARD, "flagLevel"},
    {STEP_SOUL_ADVANCE, SYS_CARD, "flagQuality"},
    {STEP_CLAIM_SOUL, SYS_TASK, "getGuideTaskReward"},
    {STEP_TRIAL_DRAW, SYS_INSTANCE, "FBRefresh"},
    {STEP_TRIAL_FIGHT, SYS_INSTANCE, "FBUpload"},
    {STEP_CLAIM_TRIAL, SYS_TASK, "getGuideTaskReward"},
    {STEP_CLAIM_MINE, SYS_TASK, "getGuideTaskReward"},
    {STEP_EQUIP, SYS_ITEMGROUP, "equipe"},
    {STEP_EQUIP_ALL, SYS_ITEMGROUP, "autoEquipe"},
    {STEP_CLAIM_EQUIP, SYS_TASK, "getGuideTaskReward"},
    {STEP_STRENGTHEN, SYS_ITEMGROUP, "lvUp"},
    {STEP_STRENGTHEN_SECOND, SYS_ITEMGROUP, "lvUp"},
    {STEP_STRENGTHEN_THIRD, SYS_ITEMGROUP, "lvUp"},
    {STEP_CLAIM_STRENGTHEN, SYS_TASK, "getGuideTaskReward"},
    {STEP_TOWER_ARMY, SYS_ARMY, "setArmyData"},
    {STEP_TOWER_FIGHT, SYS_BASIC, "towerUpload"},
    {STEP_CLAIM_TOWER, SYS_TASK, "getGuideTaskReward"},
};

bool isClaim(const StepEnd& step) { return step.system == SYS_TASK; }

bool canFillEmptySlot(const ServerPlayer& player) {
    const BasicRecord& basic = player.basic.read();
    const int64_t columns = usableColumns(basic.HistoryMaxMap - STAGE_KEY, basic.MaxWorkCard);
    for (int64_t column = 1; column <= columns; ++column)
        for (int slot = 1; slot <= EQUIP_SLOTS; ++slot)
            if (player.itemGroups.read(COLUMN_KEY + column)->ItemID[size_t(slot - 1)] == 0 && freePiece(player, slot))
                return true;
    return false;
}

// True if the player has already done what a guide step teaches. The step is then skipped, because the guide would
// point at a button that is gone or does nothing.
bool hasNothingToTeach(const ServerPlayer& player, int64_t step) {
    auto couldBeDeployed = [&](const CardRecord* hero) { return !hero->marches() && canMarch(player, hero->DataID); };
    auto couldRise = [](const CardRecord* hero) { return hero->marches() && !isTopStar(hero->DataID); };
    switch (step) {
        case STEP_FIRST_STAGES:
            return hasCleared(player.basic.read(), 5);
        case STEP_THIRD_PLACE:
            return player.basic.read().MaxWorkCard >= 3;
        case STEP_DEPLOY:
            return std::ranges::none_of(heroesOf(player), couldBeDeployed);
        case STEP_STAR_UP:
            return std::ranges::none_of(heroesOf(player), couldRise);
        case STEP_GUARD_BOSS:
            return hasBeatenAGuard(player);
        case STEP_SOUL_LEVEL:
            return ensignOf(player)->Level >= EnsignMaxLevel;
        case STEP_SOUL_ADVANCE:
            return ensignOf(player)->DataID % 100 >= EnsignMaxGrade;
        case STEP_EQUIP_ALL:
            return !canFillEmptySlot(player);
        case STEP_TOWER_ARMY:
            return player.armies.read(ArmyType_Tower)->CardID[0] != 0;
        default:
            return false;
    }
}

// Completes the guide's tasks for a player who has skipped the guide. They can still claim the gift boxes for these
// tasks.
void settleSkippedTasks(ServerPlayer& player) {
    const auto& ids = Repository.Guidetask.ids();
    const TaskRecord* last = player.tasks.read(ids.back());
    if (player.basic.read().RookieStep < STEP_GUIDE_OVER || !last || last->Count != 0) return;
    for (int64_t id : ids)
        if (player.tasks.has(id)) player.tasks[id].Have = player.tasks[id].Count = 1;
    player.event(COOL_ROOKIE_REWARD, COOLDOWN_INFI).Flag[GUIDE_TASKS_DONE] = int64_t(ids.size());
}

bool isGuided(const ServerPlayer& player) {
    const int64_t step = player.basic.read().RookieStep;
    return step >= STEP_FIRST_TASK && step <= STEP_CLAIM_TOWER;
}

// Returns the guide step that a request ends: the current one or a later one of the same guide task. Returns 0 if the
// request ends none. The steps from the first free hero to the third place in the march can't be skipped. Otherwise a
// player who takes the place first, or deploys another hero, would miss the free heroes.
int64_t stepEndedBy(const Request& request) {
    for (const StepEnd& step : STEPS) {
        if (step.step < request.player.basic.read().RookieStep) continue;
        if (step.system == request.system && step.operation == request.operation && (!step.done || step.done(request)))
            return step.step;
        if (isClaim(step) || (step.step >= STEP_RECRUIT && step.step <= STEP_THIRD_PLACE)) return 0;
    }
    return 0;
}

// Tells the client to start the current guide step. One step teaches the player to collect the gold of an idle task. It
// starts only when there is gold to collect.
void tellStep(Request& request) {
    if (request.player.basic.read().RookieStep != STEP_IDLE_HARVEST) return request.player.push(SYS_BASIC, "setRookie");
    request.server.later(request.player, Repository.HangUp[Repository.HangUp.ids().front()]->Time, "firstHarvest");
}

void firstHarvestIsRipe(Server&, ServerPlayer& player, const Value&) {
    if (player.basic.read().RookieStep == STEP_IDLE_HARVEST) player.push(SYS_BASIC, "setRookie");
}

// Gives the player the weapon and the strengthening stone that the guide's equipment steps need, if they are missing.
// This runs at every login. So whatever uses up a stone must end its step, and a weapon that another hero wears is
// moved instead of replaced. Otherwise a client could stay at a step and collect items without end.
void outfitForLesson(ServerPlayer& player, int64_t step) {
    constexpr int64_t FIRST_WEAPON = 10012101;
    const bool needsStone = step >= STEP_STRENGTHEN && step <= STEP_STRENGTHEN_THIRD;
    const bool needsWornWeapon = needsStone || step == STEP_NEXT_SLOT;
    if (step != STEP_EQUIP && !needsWornWeapon) return;
    if (needsStone && player.goodsCount(EQUIP_STONE_FIRST) == 0) player.addGoods(EQUIP_STONE_FIRST, 1);
    const size_t place = size_t(FIRST_SLOT.slot - 1);
    if (needsWornWeapon && player.itemGroups.read(FIRST_SLOT.column)->ItemID[place] != 0) return;
    int64_t weapon = freePiece(player, FIRST_SLOT.slot);
    for (auto& [id, column] : player.itemGroups.all())
        if (needsWornWeapon && weapon == 0 && column.ItemID[place] != 0)
            weapon = std::exchange(player.itemGroups[id].ItemID[place], 0);
    if (weapon == 0) weapon = player.addItem(FIRST_WEAPON, 0).UUID;
    if (needsWornWeapon) player.itemGroups[FIRST_SLOT.column].ItemID[place] = weapon;
}
}  // namespace

void beginGuide(ServerPlayer& player) {
    player.basic->RookieStep = stepAfterNaming();
    if (!newPlayersSkipGuide) return;
    // Three heroes can march. The guide would have given the player the third place.
    player.basic->MaxWorkCard = 3;
    settleSkippedTasks(player);
    player.event(COOL_ROOKIE_REWARD, COOLDOWN_INFI).Flag[GUIDE_BOXES_TAKEN] = GuideRewardTab.size();
}

void reachStep(ServerPlayer& player, int64_t reached) {
    while (hasNothingToTeach(player, reached)) ++reached;
    player.basic->RookieStep = reached;
    if (reached == STEP_RECRUIT || reached == STEP_RECRUIT_SECOND) offerRecruits(player);
    outfitForLesson(player, reached);
    // A guide task is done when the next step is to claim its reward.
    int task = 0;
    for (const StepEnd& step : STEPS) {
        if (!isClaim(step)) continue;
        if (step.step == reached) player.tasks[GuideTaskID(task)].Have = 1;
        ++task;
    }
}

void settleStep(ServerPlayer& player) {
    settleSkippedTasks(player);
    if (!isGuided(player)) return;
    int64_t step = player.basic.read().RookieStep;
    // Older builds let players skip the free heroes, for example by recruiting others. Those players go back to the
    // step for the first free hero whom they lack.
    const int64_t recruits = STEP_RECRUIT + freeRecruitsTaken(player);
    if (step <= STEP_CLAIM_RECRUIT && recruits < std::min<int64_t>(step, STEP_THIRD_PLACE)) {
        player.tasks[GuideTaskID(3)].Have = 0;  // this task's reward can't be claimed before the recruits have come
        step = recruits;
    }
    reachStep(player, step);
}

void guideStep(Request& request) {
    ServerPlayer& player = request.player;
    if (!isGuided(player)) return;
    const int64_t current = player.basic.read().RookieStep;
    const int64_t ended = stepEndedBy(request);
    if (!ended && !hasNothingToTeach(player, current)) return;
    reachStep(player, std::max(ended, current) + 1);
    tellStep(request);
}

void loadGuideAnswers() { onTime("firstHarvest", firstHarvestIsRipe); }
