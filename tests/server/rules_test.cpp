// Rules that hold for every player and every operation.
#include <filesystem>

#include "heroes/card_record.h"
#include "home/hangup_record.h"
#include "host/device.h"
#include "items/code_words.h"
#include "items/equipment/equipment_levels.h"
#include "items/equipment/item_group_record.h"
#include "items/equipment/item_record.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "quests/guide/guide_steps.h"
#include "quests/task_ids.h"
#include "quests/task_record.h"
#include "runtime/game_clock.h"
#include "server/answers/mails.h"
#include "server/new_player.h"
#include "server/request.h"
#include "server/timed_events.h"
#include "social/message_record.h"
#include "tests/server/server_test.h"

namespace {
class RulesTest : public ServerTest {
protected:
    // Lets the server answer an unused operation with the function `rules`. Returns which records the answer changes,
    // each as "UNIT OPERATION".
    std::vector<std::string> told(SystemId system, AnswerFunction rules) {
        answer(system, "respPacketId", rules);
        entries = server->answered(*player, {system, cGetMessageCode("respPacketId"), 0});
        answer(system, "respPacketId", nullptr);
        std::vector<std::string> names;
        for (const Value& entry : entries)
            names.push_back(player->unit(integer(entry[0]))->name.object + (" " + messageName(integer(entry[1]))));
        return names;
    }
    Value entries;
};
using Names = std::vector<std::string>;
}  // namespace

TEST_F(RulesTest, ANewPlayerHasHisFirstRecords) {
    const ServerPlayer& fresh = server->create({.account = 2, .player = 20000002, .device = "new"});
    const int64_t now = serverNow(), morning = timeOf({2024, 5, 15, 5}), monday = timeOf({2024, 5, 20, 5});
    const struct {
        const char *unit, *key;
        int64_t id;
        Value value;
    } values[] = {
        {"mPlayerBase", "registTime", 0, now},
        {"mPlayerBase", "playerName", 0, ""},
        {"mBasicInfo", "MaxMap", 0, 100001},
        {"mBasicInfo", "MaxMap2", 0, 1001},
        {"mBasicInfo", "MaxWorkCard", 0, 2},
        {"mBasicInfo", "Money", 0, 0},
        {"mBasicInfo", "Gold", 0, 0},
        {"mCoinInfo", "coin", 0, "10"},
        {"mCardMgr", "DataID", 1001, 50200024},
        {"mCardMgr", "isWork", 1001, 0},
        {"mCardMgr", "DataID", 1002, 55000001},
        {"mArmyMgr", "Card1ID", 1001, 1001},
        {"mArmyMgr", "Card1ID", 1004, 0},
        {"mArmyMgr", "fightStrenth", 9999, fresh.armies.read(1001)->fightStrenth},
        {"mItemGroupMgr", "CardID", 1001, 1001},
        {"mTaskMgr", "Time", 100001, now},
        {"mTaskMgr", "Time", 100019, 0},
        {"mTaskMgr", "Need", 300015, 1},
        {"mDungeonMgr", "DungeonID", 1006, 10006},
        {"mMapMgr", "GetFlag", 2001, "000"},
        {"mCooldownMgr", "EndTime", COOL_ROOKIE_TIME, now + 7200},
        {"mCooldownMgr", "EndTime", COOL_ARENA_COUNT, monday - 1},
        {"mCooldownMgr", "OccurTime", COOL_DAILY_SIGN, morning},
        {"mCooldownMgr", "EndTime", COOL_DAILY_SIGN, morning + PERIOD_SECONDS - 1},
        {"mCooldownMgr", "Flag1", COOL_WELFARE_SELF_TIME, monday},
        {"mCooldownMgr", "Flag1", COOL_EVENT_SHOP_1 + 1, 101001},
        {"mCooldownMgr", "Flag1", COOL_EVENT_SHOP_1 + 2, 108072},
        {"mCooldownMgr", "EndTime", 99999024, -1},
    };
    for (auto& [unit, key, id, value] : values)
        EXPECT_EQ(fresh.unit(unit)->value(key, id), value) << unit << " " << id << " " << key;
    EXPECT_GT(fresh.armies.read(1001)->fightStrenth, 0);

    const size_t trials = Repository.Instance.ids().size();
    const std::map<std::string, size_t> counts{
        {"mCardMgr", 2},    {"mArmyMgr", 10 + trials}, {"mItemGroupMgr", 6},     {"mHangupMgr", 27}, {"mCityMapMgr", 1},
        {"mTaskMgr", 71},   {"mDungeonMgr", 6},        {"mInstanceMgr", trials}, {"mMarchMgr", 15},  {"mMapMgr", 2},
        {"mPackageMgr", 0}, {"mItemMgr", 0},           {"mMailMgr", 0},          {"mSocialMgr", 0},  {"mMessageMgr", 0},
        {"mMissionMgr", 0}, {"mSpecialDataMgr", 0},    {"mSpecialRankMgr", 0},
    };
    for (auto& [unit, count] : counts) EXPECT_EQ(fresh.unit(unit)->init()[5], count) << unit;
}

TEST_F(RulesTest, RecordsThatScreensRelyOnAreRestoredAtTheLogin) {
    player->cards.remove(1002);
    player->cards[1001].isWork = 1;
    player->armies[ArmyType_Normal].CardID = {};
    player->armies.remove(ArmyType_TopStrength);
    player->events.remove(COOL_HUNT_TREASURE);
    completePlayer(*server, *player, serverNow());
    EXPECT_TRUE(player->cards.has(1002));
    EXPECT_EQ(player->armies[ArmyType_Normal].CardID[0], 1001);
    EXPECT_GT(player->armies[ArmyType_TopStrength].fightStrenth, 0);
    EXPECT_EQ(player->events[COOL_HUNT_TREASURE].Flag[HUNT_LEFT], 5);
}

// Each login gives the player what the guide's current step needs. A client could stay at this step and log in often.
TEST_F(RulesTest, ALessonGivesItsWeaponAndStoneOnceHoweverOftenThePlayerLogsIn) {
    constexpr int64_t SECOND_COLUMN = COLUMN_KEY + 2;
    basic().RookieStep = STEP_STRENGTHEN;
    for (int visit = 0; visit < 8; ++visit) {
        server->logInFor(*player);
        const int64_t weapon = player->itemGroups.read(FIRST_SLOT.column)->ItemID[0];
        ASSERT_NE(weapon, 0);
        ask(SYS_ITEMGROUP, "lvUp", FIRST_SLOT.column, 1, Value{{std::to_string(EQUIP_STONE_FIRST), 1}});
        EXPECT_EQ(ask(SYS_ITEMGROUP, "equipe", SECOND_COLUMN, 1, weapon), 0);
    }
    EXPECT_EQ(basic().RookieStep, STEP_NEXT_SLOT);
    EXPECT_EQ(player->items.all().size(), 1u);
    EXPECT_EQ(player->itemGroups.read(FIRST_SLOT.column)->Exp[0], 3 * EquipExpGoodsValue(EQUIP_STONE_FIRST));
}

TEST_F(RulesTest, ChangedRecordsAreSentFirstUnderTheirOwnNames) {
    Names names = told(SYS_HANGUP, [](Request& request) {
        request.player.hangups[100001].level = 1;
        request.player.events[COOL_HUNT_TREASURE].Flag[HUNT_LEFT] = 4;
        request.reward({{HONOR_COIN, 3}, {MONEY, 5}, {520002, 2}, {10012101, 1}, {COIN, 7}});
    });
    std::erase(names, "mTaskMgr update");  // leaves out updates of tasks, which count the player's gains
    EXPECT_EQ(names, (Names{"mBasicInfo addMoney", "mPackageMgr addItem", "mCooldownMgr updateMine", "mItemMgr add",
                            "mCoinInfo update", "mHangupMgr respPacketId"}));
    EXPECT_EQ(entries.back()[3]["rewardTab"]["goods"], Value::array({{520002, 2}}));
    EXPECT_EQ(entries.back()[5], 100001) << "the operation's own entry brings its record";
    EXPECT_EQ(basic().PVPCoin, 3);
    EXPECT_EQ(player->coin->coin, "17");
}

TEST_F(RulesTest, ASilentOperationStillSendsItsChanges) {
    const Names names = told(SYS_HANGUP, [](Request& request) {
        request.player.hangups[100001].worktime = request.now;
        request.silent = true;
    });
    EXPECT_EQ(names, Names{"mHangupMgr update"});
}

TEST_F(RulesTest, TwoFeaturesCannotHaveNotesOfTheSameName) {
    struct OtherNotes {
        int64_t day = 0;
        static void registerKeys(Keys<OtherNotes>& keys) { keys.registerKey("day", &OtherNotes::day); }
    };
    EXPECT_GT(player->notes.read<VisitNotes>().day, 0);
    EXPECT_THROW(player->notes.read<OtherNotes>(), std::logic_error);
}

// A player's notes are named values on the server. All versions of the game store them in one table and under the same
// names.
TEST_F(RulesTest, TheNotesOfAnOlderSaveStillCount) {
    player->base->playerName = "玄德";
    const Value old{{"lastChat", serverNow()},
                    {"lastTalk", nullptr},  // an older version has stored this note without a value, by reading it
                    {"shareDay", player->gameDay()},
                    {"codeWords", {1}},
                    {"tapsReported", {{"1001", 5}}},
                    {"later", Value::array({{{"at", 1}, {"name", "ofAnotherBuild"}, {"about", nullptr}}})},
                    {"ofAnotherBuild", {1, 2}}};
    for (auto& [name, note] : old.items()) player->notes[name] = note;
    player->notes["lastMail"] = 7;
    player->notes["fights"]["tower"] = {{"open", false}, {"answer", {{"floor", 3}}}};

    EXPECT_EQ(ask(SYS_MESSAGESMGR, "sendMsgToWorld", Value{{"msgContent", "你好"}}), CHAT_TOO_SOON);
    EXPECT_EQ(ask(SYS_BASIC, "GetShareReward"), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_BASIC, "VertifyRewardCode", CODE_WORDS[0]), 1006) << "used";
    EXPECT_EQ(ask(SYS_BASIC, "towerUpload", 3, true, 0, 0), 0);
    EXPECT_EQ(extra["floor"], 3) << "the last answer is repeated";
    EXPECT_EQ(sendMail(*player, {}).UID, 8);
    server->keep();
    for (auto& [name, note] : old.items()) EXPECT_EQ(player->notes[name], note) << name;
}

TEST_F(RulesTest, APushNeverBringsOlderValues) {
    told(SYS_HANGUP, [](Request& request) {
        request.player.basic->Money = 1;
        request.player.push(SYS_BASIC, "setRookie");
        request.player.basic->Money = 2;
    });
    EXPECT_EQ(entries[entries.size() - 2].back(), 2);
}

TEST_F(RulesTest, ARefusalChangesNothingAndHasATextWhereTheClientNeedsOne) {
    auto tooDear = [](Request& request) {
        request.reward({520002, 2});
        request.player.notes["half done"] = true;
        request.payDiamonds(1);
    };
    EXPECT_EQ(told(SYS_BASIC, tooDear), Names{"mBasicInfo respPacketId"});
    EXPECT_EQ(entries[0],
              (Value{SYS_BASIC, cGetMessageCode("respPacketId"), ERROR_NOTENOUGH_GOLD, Value::object(), true, 0}));
    EXPECT_EQ(player->goodsCount(520002), 0);
    EXPECT_FALSE(player->notes.contains("half done"));

    EXPECT_NE(ask(SYS_PACKAGE, "buyItemInShop", COOL_EVENT_SHOP_1 + 3), 0);
    EXPECT_TRUE(extra["error"] == "钻石不足" || extra["error"] == "金币不足") << extra;
}

TEST_F(RulesTest, AnOperationHasOnlyOneAnswer) {
    const AnswerFunction first = answerTo(SYS_PACKAGE, cGetMessageCode("change"));
    EXPECT_THROW(answer(SYS_PACKAGE, "change", [](Request&) {}), std::logic_error);
    EXPECT_EQ(answerTo(SYS_PACKAGE, cGetMessageCode("change")), first);
}

TEST_F(RulesTest, AFullBagIsReportedOnceUntilAPlaceIsFree) {
    auto reports = [this](AnswerFunction loot) { return std::ranges::count(told(SYS_TASK, loot), "mItemMgr error"); };
    const auto one = [](Request& request) { request.rewardLoot({{10012101, 1}}); };
    basic().ItemPackageNum = 1;
    player->keep();
    EXPECT_EQ(reports([](Request& request) { request.rewardLoot({{10012101, 2}, {10022101, 1}}); }), 1);
    EXPECT_EQ(entries.back()[3]["rewardTab"]["equip"], Value::array({{10012101, 1}}));
    EXPECT_EQ(reports(one), 0);
    basic().ItemPackageNum = 2;
    player->keep();
    EXPECT_EQ(reports(one), 0) << "the piece has found a place";
    EXPECT_EQ(reports(one), 1);
}

TEST_F(RulesTest, TheGameDayTurnsBeforeARequestEvenIfThatIsRefused) {
    player->today(COOL_BUY_MONEY).value() = 3;
    player->events[COOL_HUNT_TREASURE].Flag[HUNT_LEFT] = 0;
    hostClock.set(double(timeOf({2024, 5, 16, 4, 59, 59})));
    ask(SYS_BASIC, "checkNet");
    EXPECT_TRUE(player->events.has(COOL_BUY_MONEY));
    hostClock.advance(1);
    EXPECT_EQ(ask(SYS_PLAYER, "SetFaceImage", 11), ERROR_INDEX);
    EXPECT_FALSE(player->events.has(COOL_BUY_MONEY));
    EXPECT_EQ(player->events[COOL_HUNT_TREASURE].Flag[HUNT_LEFT], 5);
}

TEST_F(RulesTest, ANameIsCheckedAndBelongsToOnePlayer) {
    player->base->playerName = "";
    ASSERT_TRUE(server->takeName(20000002, "云长"));
    for (const std::string& name : Names{"", "云长", "我是官方人员", std::string(22, 'x'), "a\nb", "a\xff", "\xc0\xaf",
                                         "\xed\xa0\x80", "a\u202e", " 云长", "云长 ", "云\u00ad长", "云长\ufe0f",
                                         "\u3000", "\u2800", "a  b", "a" + std::string(1 << 20, '\x80')})
        EXPECT_EQ(ask(SYS_PLAYER, "SetPlayerName", name), PLAYER_NAME_ERROR) << name.substr(0, 30);
    EXPECT_EQ(ask(SYS_PLAYER, "SetPlayerName", "玄德"), 0);
    basic().Gold = 500;
    EXPECT_EQ(ask(SYS_PLAYER, "SetPlayerName", "翼德"), 0);
    EXPECT_EQ(basic().Gold, 500) << "the first change is free";
    EXPECT_EQ(ask(SYS_PLAYER, "SetPlayerName", "子龙"), 0);
    EXPECT_EQ(basic().Gold, 0);
    EXPECT_NE(ask(SYS_PLAYER, "SetPlayerName", "孟起"), 0);
    basic().RookieStep = 0;
    player->base->playerName = "";
    EXPECT_EQ(ask(SYS_PLAYER, "SetPlayerName", "云长"), 0) << "a new player gets another one";
    EXPECT_EQ(extra["refusedName"], "云长") << "the answer names the refused name";
    EXPECT_NE(player->base->playerName, "云长");
}

TEST_F(RulesTest, ARepeatedAnswerCountsForNoTask) {
    basic().ReviveCount = 1;
    basic().HistoryMaxMap = 100301;
    ASSERT_EQ(ask(SYS_BASIC, "towerReadyGo", 1), 0);
    for (int time = 0; time < 3; ++time) {
        EXPECT_EQ(ask(SYS_BASIC, "joinDailyMapRank"), 0);
        EXPECT_EQ(ask(SYS_BASIC, "setSpeedUp"), 0);
        EXPECT_EQ(ask(SYS_BASIC, "towerUpload", 1, false, 0, 0, 0), 0);
        for (int64_t task : {AchieveID(7), AchieveID(12), TaskID(18)}) EXPECT_EQ(player->tasks[task].Have, 1) << task;
    }
}

TEST_F(RulesTest, SwitchingTheSpeedUpOffAndOnCountsOnlyOnceInItsTime) {
    for (int64_t wait : {0, 1199, 1}) {
        hostClock.set(double(serverNow() + wait));
        EXPECT_EQ(ask(SYS_BASIC, "setSpeedUp"), 0);
        EXPECT_TRUE(player->event(COOL_TWO_SPEEDUP));
        EXPECT_EQ(ask(SYS_BASIC, "delSpeedUp"), 0);
    }
    EXPECT_EQ(player->tasks[AchieveID(12)].Have, 2);
}

TEST_F(RulesTest, AWorldOutlivesItsServerAndTheSeedDecidesItsRandomNumbers) {
    const auto folder = std::filesystem::path(testing::TempDir()) / newUuid();
    std::filesystem::create_directories(folder);
    const ServerConfig config{.world = folder / "world.db"};
    {
        Server first(config);
        EXPECT_THROW(Server second(config), std::runtime_error);
        ServerPlayer& twin = first.create({.account = 1, .player = player->id, .device = "test"});
        twin.base->playerName = player->base->playerName;
        for (size_t i = 0; i < twin.units.size(); ++i)
            if (twin.units[i] != &twin.basic) {
                EXPECT_EQ(twin.units[i]->init(), player->units[i]->init());
            }
        first.give(player->id, "mCardMgr", "Level", 9, 1001);
    }
    EXPECT_EQ(Server(config).value(player->id, "mCardMgr", "Level", 1001), 9);
    std::filesystem::remove_all(folder);
}
