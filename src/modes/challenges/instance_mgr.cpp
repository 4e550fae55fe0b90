#include "modes/challenges/instance_mgr.h"

#include "battle/result_upload.h"
#include "heroes/card_mgr.h"
#include "host/analytics.h"
#include "host/log.h"
#include "modes/challenges/attempts.h"
#include "modes/challenges/mirror_trial.h"
#include "modes/challenges/trial_rules.h"
#include "modes/challenges/world_boss_standing.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "runtime/game_clock.h"
#include "runtime/text.h"

static void trialAllowed(int64_t error, const Value& extra, const InstanceRecord*) {
    if (const int64_t trial = integer(field(extra, "instanceID"))) CheckCardsBeforeFighting(trial);
    FBRefreshAfterReadyGo(error, extra);
}

static void reportDraws(const Value& answer) {
    constexpr int64_t AT_ONCE = 10;  // the most draws of one request; a friend's server may name any number
    const int64_t draws = std::min(integer(field(answer, "tag")), AT_ONCE);
    for (int64_t draw = 1; draw <= draws; ++draw) {
        const double drawn = number(at(field(answer, "nowMultiple"), draw));
        if (drawn > number(at(field(answer, "lastMultiple"), draw), INFINITY) && trialMultipleStep(drawn) > 1)
            analyticsEvent("试炼台刷新结果", {{"mode", plainNumber(drawn) + "倍"}});
        analyticsEvent("试炼台刷新总次数", {{"mode", flag(at(field(answer, "isFree"), draw)) ? "免费" : "收费"}});
    }
    if (draws == AT_ONCE) analyticsEvent("试炼台十连刷次数", {{"mode", "次数"}});
}

static void multipleDrawn(int64_t error, const Value& extra, const InstanceRecord*) {
    if (error == 0) reportDraws(extra);
    handleFBRefreshCallback(error, extra);
}

// Handles a further page of the world boss's ranking. If it was refused or empty, the next request asks for the same
// ranks again.
static void bossPageCame(int64_t error, const Value& extra, const InstanceRecord*) {
    const bool empty = field(field(extra, "playerData"), "playerData").empty();
    SMGui0515Table->unionRefreshing = false;
    if (error == 0 && !empty) return GetMoreWorldBossRecordCallBack(extra);
    if (!refused(error)) tellPlayer("没有更多记录了");
    SMGui0515Table->turnPages(-1);
}

bool instanceMgr::FBReadyGo(int64_t id) {
    const InstanceRecord* base = getUnit(trialBaseOf(id));
    const int64_t now = gameTime();
    const char* refusal = !base                                    ? "该副本不存在"
                          : gameDayOf(base->Time) > gameDayOf(now) ? "时间错误"
                          : base->Time > now                       ? "副本冷却时间还没到"
                          : !canTry(id)                            ? "挑战次数不足"
                                                                   : nullptr;
    if (refusal) tellPlayer(refusal);
    else request("FBreadyGo", id, id % 10);
    return !refusal;
}

int64_t instanceMgr::triesLeft(int64_t id) {
    const InstanceRecord* base = getUnit(trialBaseOf(id));
    return base ? trialTriesLeft(*base, gameTime()) : 0;
}

bool instanceMgr::canTry(int64_t id) { return triesLeft(id) > 0 || !hasWon(id); }

bool instanceMgr::hasWon(int64_t id) {
    const InstanceRecord* level = getUnit(id);
    return level && level->Level > 0;
}

bool instanceMgr::isUnlocked(int64_t id) {
    for (int64_t below = trialBaseOf(id); below < id; ++below)
        if (!hasWon(below)) return false;
    const auto row = Repository.Instance[id];
    return row && row->UnlockLevel <= GetRoleLV() && row->UnlockNumber < GetBasicInfo().unit.MaxMap;
}

bool trialRefused(int64_t error) {
    return refused(error,
                   {{NO_SUCH_TRIAL, "数据不存在"},
                    {TRIAL_COOLING_DOWN, "冷却时间未到"},
                    {NO_TRIAL_TRIES, "挑战次数不足"},
                    {TRIAL_CLOSED_TODAY, "该活动今日未开放"}},
                   "错误代码：");
}

int64_t GetFBRefreshCountByFBNumber(int family) {
    if (family >= 1 && family <= TRIAL_FAMILIES) return valueOfEvent(COOL_FB1_REFRESH + family - 1);
    dlog("[GetFBRefreshCountByFBNumber] 数据错误 FBNumber :%d", family);
    return 0;
}

// Returns the fragments that the mirror trial offers today. Until the server has drawn today's line-ups, the first two
// are used.
std::vector<MirrorPrize> getInstanceMirrorShowInfo() {
    std::vector<MirrorPrize> prizes;
    for (const MirrorLineUp& row : mirrorWaves(flagOfEvent(COOL_INSTANCE_4_INDEX, MIRROR_FIRST_ROW),
                                               flagOfEvent(COOL_INSTANCE_4_INDEX, MIRROR_SECOND_ROW))) {
        for (size_t slot = 0; slot < row.chips.size(); ++slot)
            if (row.chips[slot]) prizes.push_back({row.chips[slot], row.match[slot]});
    }
    return prizes;
}

void loadInstanceMgr() {
    instanceMgr::construct();
    instanceMgr::registerNotify("init");
    instanceMgr::registerNotify("FBreadyGo", trialAllowed);
    instanceMgr::registerNotify("FBRefresh", multipleDrawn);
    instanceMgr::registerNotify("GetFB4Index",
                                [](int64_t error, const Value& extra, auto*) { handleGetFB4Index(error, extra); });
    instanceMgr::registerNotify("moreWorldBossRecord", bossPageCame);
    registerReplies<instanceMgr>({{.operation = "WorldBossReadyGo",
                                   .slot = &WorldBossReadyGoCallback,
                                   .after = [] { CheckCardsBeforeFighting(ArmyType_WorldBoss); }},
                                  {"getWorldBossInfo", &GetWorldBossInfoCallback},
                                  {"inspire", &WorldBossInspireCallBack},
                                  {"worldBossReward", &GetWorldBossRewardCallBack},
                                  {"worldBossRewardDir", &GetWorldBossRewardDirectlyCallBack},
                                  {"worldBossSevenDaySign", &HandleWorldBossSevenDaySignCallBack},
                                  {"worldBossDailySign", &HandleWorldBossDailySignCallBack},
                                  resultReply("FBUpload", FBUploadCallback),
                                  resultReply("WorldBossUpload", WorldBossUploadCallback)});
}
