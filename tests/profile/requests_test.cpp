// Tests the operations of the player's basic record: the client knows each, the server answers each, and the answers
// reach their slots.
#include "guild/union/union_list.h"
#include "guild/union/union_requests.h"
#include "host/log.h"
#include "modes/arena/arena_requests.h"
#include "modes/arena/older/ladder_rules.h"
#include "modes/challenges/challenge_hub.h"
#include "modes/challenges/tower_requests.h"
#include "quests/guide/guide_state.h"
#include "runtime/chance.h"
#include "runtime/game_clock.h"
#include "runtime/result_codes.h"
#include "runtime/user_default.h"
#include "server/server.h"
#include "tests/game_test.h"

namespace {
// clang-format off
constexpr const char* OPERATIONS[] = {
    "buyMoney", "Rookie", "VertifyRewardCode", "GetVersionReward", "StaminaInfiniteBuy", "PaySM", "PaySMWeek", "PayCountRecord",
    "UUIDChanges", "FirstCharge", "BuyStamina", "PurchaseRecord", "buyStamina", "useStaminaBottle", "buySkillPoint", "Sign",
    "SevenSign", "DailySign", "GetFirstRechargeReward", "GetVipGiftReward", "BuyFund", "GetFundSelfReward", "GetFundFreeReward",
    "Buy", "GetMonthCardReward", "pvpInfo", "PVPReadyGo", "PVPUpload", "resetPVPTime", "pvpRecommend", "buyPVP", "pvpRank",
    "pvpRecord", "pvpReward", "pvpScore", "createUnion", "unionInfo", "moreUnionInfo", "joinUnion", "unionName", "unionLogo",
    "unionReviewed", "deleteUnionMember", "deleteUnion", "unionLimitType", "deleteUnionReqs", "changePost", "rankInfo", "notice",
    "unionLucky", "towerReadyGo", "towerUpload", "resetTower", "towerClean", "towerReward", "unionExp", "inspire", "leaderReward",
    "wheelOfFortune", "getDailyStamina", "getChargeReward", "getChargeInfo", "setRookie", "superActivityReward",
    "festSuperActivityReward", "GetEvaluateReward", "GetShareReward", "checkNet", "fest", "GetActivityData", "GetCostActivityReward",
    "GetDailyRechargeReward", "GetDailyCostReward", "GetTodayRevenue", "getUnionGold", "offerUnionRed", "getUnionRed", "setAutoMode",
    "revive", "AddWorkCardCount", "AddWorkTreasureCount", "setWorkTreasure", "LevelupWorkTreasure", "AdvanceWorkTreasure",
    "AddMaxBagCount", "arenaUpload", "getSelfArenaRank", "getArenaWorldRank", "getArenaOpponent", "arenaReadyGo", "joinDailyMapRank",
    "getDailyMapRank", "joinCountryWar", "getAllCityInfo", "countryWarReadyGo", "countryWarMove", "countryWarDig",
    "buyCountryWarAttackCount", "buyCountryWarDefenceCount", "getCountryWarDailySalary", "countryWarUpload", "markCity",
    "prepareToAttack", "leavePrepareScene", "towerData", "levelUpMineGet", "levelUpMineWorker", "levelUpMineStorage",
    "getMoneyFromMine", "autoGetMine", "refreshHuntTreasure", "startHuntTreasure", "useFriendAssistCard", "getHuntTreasure",
    "requestHelpHuntTreasure", "getGuideRewardBox", "setSpeedUp", "delSpeedUp", "StoreBuy", "DailyWork",
    "StarsReward", "MapUnlock", "JumpMap", "BuyJumpNum", "BuyJumpTime", "DailyWorkFix", "GetVIP0Reward", "GetVIP1Reward", "BuyVIP2",
    "BuyVIP2UseGold", "GetVIP2Reward", "PlayTimes", "DailyMission", "TodayReward", "GetachieveAward", "WeXinAward", "Daily",
    "DailyFix", "AppStoreVertify", "buyReliveTimes"};
// clang-format on
}  // namespace

TEST_F(GameTest, EveryOperationOfTheBasicRecordIsAnswered) {
    enterGame();
    std::vector<std::string> unknown;
    logDebug = true;
    logSink = [&](const std::string& line) {
        if (line.find("is nil") != line.npos || line.find("unkown code") != line.npos) unknown.push_back(line);
    };
    ServerPlayer& player = *game.server->player(g_client.GetPlayerId());
    for (const char* operation : OPERATIONS) {
        const int code = cGetMessageCode(operation);
        const Value entries = game.server->answered(player, {SYS_BASIC, code, 0});
        EXPECT_TRUE(std::ranges::any_of(entries, [&](const Value& entry) { return entry[1] == code; })) << operation;
        game.server->tell(player.id, entries);  // sends the client the records that the operation has made
        GetBasicInfo().sendServer(operation);
        pass(0.05);
    }
    logSink = nullptr;
    logDebug = false;
    EXPECT_EQ(unknown, std::vector<std::string>{});
}

namespace {
// Gives the client a server's answer to an operation of the basic record.
void answerWith(const char* operation, int64_t error, const Value& extra = Value::object()) {
    Packet entry;
    entry.write(cGetMessageCode(operation), error, extra, true, 0);
    Packet read(entry.list());
    GetBasicInfo().readStream(read);
}
}  // namespace

TEST_F(GameTest, ARefusalIsShownAndTheSlotWaitsForTheNextTry) {
    enterGame();
    pass(2);  // waits until no other message arrives
    int calls = 0;
    GetSelfArenaRankCallback.fillOnce([&](const Value&) { ++calls; });
    GetPVPRankListCallBack.fill(*SMGui01_Table->gameLayer, [&](const Value&) { ++calls; });
    TowerReadyGoCallBack.fillOnce([&](const Value&) { ++calls; });
    answerWith("pvpRank", 17);
    pass(0.1);
    EXPECT_TRUE(sees("错误代码:17"));
    pass(1.1);
    answerWith("towerReadyGo", -2);
    pass(0.1);
    EXPECT_TRUE(sees("挑战次数不足"));
    EXPECT_EQ(calls, 0);
    answerWith("pvpRank", 0), answerWith("pvpRank", 0);
    EXPECT_EQ(calls, 2) << "a screen's function stays";
    answerWith("getSelfArenaRank", 0), answerWith("getSelfArenaRank", 0);
    EXPECT_EQ(calls, 3) << "one without a screen serves once";
}

TEST_F(GameTest, TheGuideGoesOnFromTheStepThatTheServerHolds) {
    enterGame();
    give("mBasicInfo", "HistoryMaxMap", 100301);  // all stages that the guide's tasks ask for are won
    give("mBasicInfo", "RookieStep", 1025);
    GetBasicInfo().setRookie(1030);
    pass(0.2);
    EXPECT_EQ(basic().RookieStep, 1025) << "no step is skipped";
    EXPECT_EQ(guideTable->currStep, 0) << "and this one waits for its task";
    give("mBasicInfo", "RookieStep", 1029);
    GetBasicInfo().setRookie(1030);
    pass(0.2);
    EXPECT_EQ(guideTable->currStep, 1030);

    give("mBasicInfo", "RookieStep", 0);
    GetBasicInfo().unit.RookieStepNew = 9991105;
    answerWith("setRookie", 0);
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("localRookie_new"), 9991105);
}

TEST_F(GameTest, CurrenciesNeverFallBelowZero) {
    enterGame();
    give("mBasicInfo", "Gold", 10);
    EXPECT_FALSE(GetBasicInfo().addGold(-11));
    EXPECT_EQ(basic().Gold, 10);
    EXPECT_TRUE(GetBasicInfo().addGold(-10));
    EXPECT_EQ(basic().Gold, 0);
}

TEST_F(GameTest, ANewPlayerStandsBeforeTheFirstStageAndGuard) {
    enterGame();
    EXPECT_EQ(basic().HistoryMaxMap, 100001);
    EXPECT_EQ(basic().MaxMap, 100001);
    EXPECT_EQ(basic().MaxMap2, 1001);
}

TEST_F(GameTest, UnionRequestsAreRememberedForADay) {
    enterGame();
    answerWith("joinUnion", 0, {1230, 1});
    answerWith("joinUnion", 0, {10000012, 2});
    const int64_t first = lastUnionRequest(1230);
    EXPECT_GT(first, 1700000000);
    EXPECT_EQ(lastUnionRequest(123), 0);
    pass(5);
    answerWith("joinUnion", 0, {1230, 1});
    EXPECT_EQ(lastUnionRequest(1230), first + 5);
    EXPECT_EQ(lastUnionRequest(10000012), first);
}

TEST_F(GameTest, AWrongDateInThePastBlocksNothingLater) {
    enterGame();
    const UnionSummary open{.id = 1230, .capacity = 22};
    const auto today = [] { return gameDayOf(gameTime()); };
    for (int64_t back : {int64_t(0), 300 * ONE_DAY_SEC}) {
        setServerTime(gameTime() - back);
        EXPECT_EQ(joinObstacle(open), "");
        EXPECT_TRUE(hubTabHasPoint(HUB_TRIALS));
        EXPECT_TRUE(LuaUserDefault.isFirstOnDay("greeted", today()));
        answerWith("joinUnion", 0, {open.id, 1});
        markHubTabVisited(HUB_TRIALS);
        EXPECT_NE(joinObstacle(open), "");
        EXPECT_FALSE(hubTabHasPoint(HUB_TRIALS));
        EXPECT_FALSE(LuaUserDefault.isFirstOnDay("greeted", today()));
    }
}

TEST(ArenaOpponents, HaveRanksNearThePlayers) {
    auto lowest = [](int64_t from, int64_t) { return from; };
    auto highest = [](int64_t, int64_t to) { return to; };
    int64_t turn = 0;
    auto rising = [&turn](int64_t from, int64_t to) { return std::min(from + turn++, to); };
    EXPECT_EQ(chooseOpponents(5, 100, rising), (ArenaRanks{6, 7, 8, 9}));
    EXPECT_EQ(chooseOpponents(15, 1000, highest), (ArenaRanks{11, 12, 13, 14}));
    EXPECT_EQ(chooseOpponents(15, 1000, lowest), (ArenaRanks{11, 12, 13, 16}));
    EXPECT_EQ(chooseOpponents(150, 1000, highest), (ArenaRanks{70, 90, 110, 130}));
    EXPECT_EQ(chooseOpponents(150, 1000, lowest), (ArenaRanks{80, 100, 120, 155}));
    EXPECT_LT(chooseOpponents(1000, 1000, lowest)[3], 1000) << "whoever is last has only better opponents";
    EXPECT_EQ(chooseOpponents(3, 0, lowest), (ArenaRanks{1001, 1002, 1003, 1004}));
    for (int64_t rank : {1, 2, 3}) EXPECT_GT(chooseOpponents(rank, 3, anyOf)[0], 0) << "ends though there are too few";

    constexpr int64_t PLAYERS = 10001;
    for (int64_t own = 1; own <= PLAYERS; ++own)
        for (int64_t rank : chooseOpponents(own, PLAYERS, anyOf)) ASSERT_TRUE(canChallenge(own, rank)) << own << rank;
}

// The player has fallen to rank 170 since the opponents were chosen. Servers of older versions refuse with another
// code.
TEST_F(GameTest, OpponentsWhoAreOutOfReachByNowAreReplaced) {
    enterGame();
    give("mBasicInfo", "Gold", 100);
    for (int64_t code : {int64_t(RIVAL_CHANGED), int64_t(ERROR_INDEX)}) {
        give("mBasicInfo", "rank", 120);
        ResetPVPRecommend();
        pass(.2);
        give("mBasicInfo", "rank", 170);
        EXPECT_FALSE(canChallenge(170, GetLocalRecommendRank()[0]));
        answerWith("PVPReadyGo", code);
        pass(.2);
        EXPECT_TRUE(sees("名次已变动，请重新选择对手")) << code;
        for (int64_t rank : GetLocalRecommendRank()) EXPECT_TRUE(canChallenge(170, rank)) << rank;
        pass(2);
    }
}
