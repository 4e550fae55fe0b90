#include "profile/basic_info.h"

#include "engine/pictures.h"
#include "guild/union/union_requests.h"
#include "guild/war/country_war_requests.h"
#include "home/mine/mine_requests.h"
#include "modes/arena/arena_requests.h"
#include "modes/challenges/tower_requests.h"
#include "net/packet_cache.h"
#include "net/player.h"
#include "net/unanswered.h"
#include "profile/player_base.h"
#include "puzzle/puzzle_requests.h"
#include "quests/guide/guide_state.h"
#include "quests/guide/guide_steps.h"
#include "quests/older/local_progress.h"
#include "runtime/declared.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "runtime/result_codes.h"
#include "shop/activities/activity_requests.h"
#include "shop/activities/activity_rewards.h"
#include "shop/mall.h"
#include "shop/prices.h"

void basicInfo::SendUUIDChanges(const std::string& before, const std::string& now) const {
    dlog("basicInfo SendUUIDChanges old:%s new:%s", before.c_str(), now.c_str());
}

void basicInfo::InitRookie() const { SetRookieStep(unit.RookieStep > 0 ? unit.RookieStep : unit.RookieStepNew); }

void basicInfo::initData() {
    if (!g_client.IsInGame()) InitRookie();
    UpdateToFile();
    packetCacheMgr::current().ResetPacketCache(unit.PacketId);
}

// Handles the server's answer to a new step of the guide. The record contains the true step, even after a refusal.
void basicInfo::SetRookieCallBack() {
    if (unit.RookieStep <= 0) SetRookieStep(unit.RookieStepNew);
    else rookieStepReached(unit.RookieStep);
}

std::optional<basicInfo::MallOffer> basicInfo::seachID(int64_t item) {
    auto row = std::ranges::find(MallConfig, item, &MallRow::ItemId);
    if (row == MallConfig.end()) return {};
    return MallOffer{row->ID, row->EndTime};
}

StrengthLevel getLevelAndCurrCPWithCP(int64_t strength) {
    int64_t level = 1;
    while (Repository.Exp[level + 1] && Repository.Exp[level + 1]->FightupExp <= strength) ++level;
    const int64_t from = Repository.Exp[level]->FightupExp;
    const int64_t next = Repository.Exp[level + 1] ? Repository.Exp[level + 1]->FightupExp : from;
    return {level, strength - from, next, next - from};
}

std::string getCPLevelSpriteFrameWithLevel(int64_t level) {
    const std::string badge = "XZ" + std::to_string(level) + ".png";
    return pictureExists(badge) ? badge : "XZ1.png";
}

bool basicInfo::add(int64_t BasicRecord::*currency, int64_t amount, const char* name) {
    if (unit.*currency + amount < 0) {
        logwarn("not enough %s ...", name);
        return false;
    }
    unit.*currency += amount;
    UpdateToFile();
    return true;
}

int64_t basicInfo::next(int64_t BasicRecord::*counter) {
    UpdateToFile();
    return ++(unit.*counter);
}

void basicInfo::ResetOnePacketID() {
    --unit.PacketId;
    UpdateToFile();
}

bool basicInfo::CheckCodeVersion() const { return isVersionGiftDue(unit); }

void basicInfo::JustCheckNet() const { request("checkNet"); }

static Declared<std::set<int64_t>> endedSteps;  // the steps of the guide that have ended on the client

void basicInfo::setRookie(int64_t step) const {
    endedSteps->insert(step);
    request("setRookie", step);
}

// Repeats what a new player did while the connection was broken. The name comes first, because the guide begins with
// it. The steps follow in their order, because the server accepts only the next one.
static void repeatFirstSteps() {
    GetPlayerBase().repeatFirstName();
    for (int64_t step : *endedSteps)
        if (step > GetBasicInfo().unit.RookieStep) GetBasicInfo().request("setRookie", step);
}

void basicInfo::BuyMoneyWithGold(Value purchases) const { request("buyMoney", purchases); }
void basicInfo::BuyStaminaWithGold(int64_t stamina, int64_t cost) const { request("buyStamina", stamina, cost); }
void basicInfo::UseStaminaBottle(int kind) const { request("useStaminaBottle", kind); }
void basicInfo::GetShareReward() const { request("GetShareReward"); }
void basicInfo::BuySkillPointWithGold(int64_t points, int64_t cost) const { request("buySkillPoint", points, cost); }
void basicInfo::AddWorkCardCount() const { request("AddWorkCardCount"); }

void basicInfo::AddMaxBagCount() const { request("AddMaxBagCount"); }
void basicInfo::getGuideRewardBox() const { request("getGuideRewardBox"); }
void basicInfo::VertifyRewardCode(const std::string& code) const { request("VertifyRewardCode", code); }
void basicInfo::GetCodeVersionReward() const {
    if (CheckCodeVersion()) request("GetVersionReward");
}

void registerAnswers(std::initializer_list<std::pair<const char*, Slot<int64_t, Value>*>> answers) {
    for (auto [operation, slot] : answers)
        basicInfo::registerNotify(operation,
                                  [slot](int64_t error, const Value& extra, auto*) { (*slot)(error, extra); });
}

static void handleRespPacket(int64_t error, const Value& extra, const BasicRecord*) {
    logwarn("packetId error %lld: %lld", (long long)integer(at(extra, 1)), (long long)error);
}

// Sets the game's time right if the device's clock was changed after the login. A difference of a few seconds only
// shows how long the answer took.
static void followServerTime(const Value& extra) {
    constexpr int64_t LONGEST_WAY = 10;
    const int64_t time = integer(field(extra, "time"));
    if (time && std::abs(time - gameTime()) > LONGEST_WAY) setServerTime(time);
}

void loadBasicInfo() {
    basicInfo::construct();
    basicInfo::registerNotify("checkNet", [](int64_t error, const Value& extra, auto*) {
        // The callback runs before the game's time is corrected, because it may compare that time with the server's.
        answerReply({"checkNet", &CheckNetCallback}, error, extra);
        followServerTime(extra);
    });
    basicInfo::registerNotify("sendEnterForegroundTime",
                              [](int64_t, const Value& extra, auto*) { followServerTime(extra); });
    basicInfo::registerNotify("init", &basicInfo::initData);
    basicInfo::registerNotify("respPacketId", handleRespPacket);
    basicInfo::registerNotify("setRookie", &basicInfo::SetRookieCallBack);
    repeatedRequests.push_back(repeatFirstSteps);
    for (const char* currency : {"addMoney", "addGold", "addCup"}) basicInfo::registerNotify(currency);
    registerAnswers({
        {"buyMoney", &handleBuyMoneyCallBack},
        {"buyStamina", &handleBuyStaminaCallBack},
        {"useStaminaBottle", &handleUseStaminaBottleCallBack},
        {"buySkillPoint", &handleBuySkillPointCallBack},
        {"VertifyRewardCode", &vertifyRewardCodeCallback},
        {"GetVersionReward", &versionRewardCallback},
    });
    // clang-format off
    registerReplies<basicInfo>({
        {"AddWorkCardCount", &AddWorkCardCountCallback, {{ERROR_NOTENOUGH_GOLD, "钻石不足"}, {NO_MORE_PLACES, "上阵位置已达最大值"}}, "错误代码："},
        {"AddMaxBagCount", &AddMaxBagCountCallback, {{ERROR_NOTENOUGH_GOLD, "钻石不足"}}, "错误代码："},
        {"getGuideRewardBox", &getGuideRewardBoxCallback},
    });
    // clang-format on
    // The answers to these operations only update the player's record. No screen waits for them.
    for (const char* told : {"Rookie", "sendEnterBackgroundTime", "UUIDChanges", "BuyStamina", "StaminaInfiniteBuy",
                             "PaySM", "PaySMWeek", "PayCountRecord"})
        basicInfo::registerNotify(told);

    loadArenaRequests();
    loadUnionRequests();
    loadTowerRequests();
    loadMineRequests();
    loadCountryWarRequests();
    loadActivityRequests();
    puzzle::loadPuzzleRequests();
}
