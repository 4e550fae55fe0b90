#include "quests/guide/gates.h"

#include "modes/campaign/conquest_rules.h"
#include "modes/challenges/challenge_hub.h"
#include "modes/challenges/world_boss_rules.h"
#include "net/replies.h"
#include "profile/cooldown.h"
#include "profile/feature_gates.h"
#include "quests/guide/guide_state.h"
#include "quests/guide/guide_tasks.h"
#include "runtime/game_clock.h"

static const BasicRecord& player() { return GetBasicInfo().unit; }
static int64_t hourNow() { return calendarOf(gameTime()).hour; }

static std::string afterStage(int64_t stage) { return "需通关第" + std::to_string(stage) + "关后方可进入，主公加油！"; }

// Why a feature is locked for players who have passed its stage but haven't finished the current guide task.
static std::string growthRoadFirst() {
    const auto task = getCurrentGuideTaskTable();
    return "请先完成成长之路任务并领奖" + (task ? "：" + task->taskData->Name : "");
}

bool refused(const std::string& whyShut) {
    if (!whyShut.empty()) tellPlayer(whyShut);
    return !whyShut.empty();
}

// ---- Gates of the hero features

std::string whyHeroesAreShut() {
    if (player().RookieStep >= STEP_HERO_LEVEL) return "";
    return CheckOpenCard(player()) ? growthRoadFirst() : "需通关第五关后方可进入，主公加油！";
}
std::string whyHeroShopIsShut() {
    return opensWithStep(STEP_RECRUIT) ? "" : "需接取招募新武将任务后方可进入，主公加油！";
}
std::string whyStarUpIsShut() { return opensWithStep(STEP_STAR_UP) ? "" : "需接取武将升星任务才能升星"; }
std::string whySkillLevelsAreShut() {
    return opensWithStep(STEP_SKILL_LEVEL) ? "" : "需接取升级武将技能任务后方可进入，主公加油！";
}
std::string whyMedalLevelsAreShut() {
    if (player().ReviveCount == 0) return "需首次回城后方可进入，主公加油！";
    return opensWithStep(STEP_MEDAL_LEVEL) ? "" : "需接取武将勋章强化任务后方可进入，主公加油！";
}
std::string whyDragonSoulIsShut() {
    if (!hasCleared(player(), ENSIGN_STAGE)) return "需通关第70关后方可开启，主公加油";
    return opensWithStep(STEP_SOUL_LEVEL) ? "" : "需接取开启龙魂任务才能进入，主公加油";
}

// ---- Gates of growth, equipment, the map and friends

std::string whyIdleTasksAreShut() { return checkOpenHangUp(player()) ? "" : "需完成武将升级后方可进入，主公加油！"; }
std::string whySpeedUpIsShut() {
    return player().RookieStep < STEP_CLAIM_FIRST_STAGES ? "需通关第5关才能开启速度×1.5福利!" : "";
}
std::string whyEquipmentIsShut() {
    if (!CheckOpenItem(player())) return afterStage(100);
    if (player().RookieStep < STEP_EQUIP) return growthRoadFirst();
    return opensWithStep(STEP_EQUIP) ? "" : "需接取开启装备任务方可进入，主公加油！";
}
std::string whyStrengtheningIsShut() {
    if (!hasCleared(player(), 150)) return afterStage(150);
    return opensWithStep(STEP_STRENGTHEN) ? "" : "需接取强化装备栏任务方可进入";
}
std::string whyMineIsShut() {
    if (!CheckOpenJK(player())) return hasCleared(player(), MINE_STAGE) ? growthRoadFirst() : afterStage(MINE_STAGE);
    return opensWithStep(STEP_MINE) ? "" : "需接取开启金矿任务后方可进入，主公加油！";
}
std::string whyCityReturnIsShut() {
    if (!hasCleared(player(), 50)) return "需要通关50关后方可进入，主公加油！";
    if (player().RookieStep < STEP_CITY_RETURN) return growthRoadFirst();
    return player().MaxMap <= RETURN_AFTER ? "50关之后才能回城" : "";
}
std::string whyFriendsAreShut() { return CheckOpenSocial(player()) ? "" : "需通关第100关后方可开启，主公加油！"; }

// ---- Gates of the challenges

std::string whyChallengesAreShut() {
    if (player().RookieStep < STEP_ARENA) return "完成武将勋章强化任务后开启";
    return opensWithStep(STEP_ARENA) ? "" : "需接取竞技场PK任务后开启";
}
std::string whyArenaIsShut() {
    if (CheckOpenJJC(player(), GuideTipTable->hasReceived, int(hourNow()))) return "";
    if (!opensWithStep(STEP_ARENA)) return "需接取竞技场PK任务后才能进入";
    return hourNow() < 6 ? "竞技场已关闭，6点开放！" : "竞技场已关闭，明天再来吧！";
}
std::string whyTrialsAreShut(int family) {
    if (CheckOpenTrial(player(), family)) return "";
    if (family == 1) return "需开启龙魂后方可进入，主公加油！";
    return hasCleared(player(), trialStage(family)) ? growthRoadFirst() : afterStage(trialStage(family));
}
std::string whyTowerIsShut() {
    if (CheckOpenTower(player(), GuideTipTable->hasReceived)) return "";
    return hasCleared(player(), TOWER_STAGE) ? "需接取挑战塔任务后方可进入，主公加油！" : afterStage(TOWER_STAGE);
}
std::string whyWorldBossIsShut() {
    if (!CheckOpenWorldBoss(player())) return afterStage(TOWER_STAGE);
    if (SMGui05Data->serverDump) return "服务器数据异常";
    if (!bossCanBeVisited(hourNow())) return BOSS_HOURS_TEXT;
    return SMGui05Data->worldBossOpenFlag == BOSS_AWAITS_LEVEL ? "全服最高玩家达到35级才可进入" : "";
}
std::string whyBossFightIsShut() {
    for (const std::string& why : {whyChallengesAreShut(), whyWorldBossIsShut()})
        if (!why.empty()) return why;
    if (!bossCanBeFought(hourNow())) return BOSS_HOURS_TEXT;
    return valueOfEvent(COOL_WORLD_BOSS) >= BOSS_FIGHTS_A_DAY ? "今日次数已用完" : "";
}
std::string whyDailyRankingIsShut() {
    if (std::string why = whyChallengesAreShut(); !why.empty()) return why;
    return GetCooldownMgr().GetCoolDownInfoByID(COOL_DAILY_MAP_RANK) ? "" : "回城后即可参加每日排名赛哦";
}
