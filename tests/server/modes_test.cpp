// Tests the server's answers for the modes that open from the main screen: return to the city, guard bosses, arena,
// tower, gold mine, treasure hunt and gifts.
#include "heroes/card_record.h"
#include "home/hangup_record.h"
#include "items/code_words.h"
#include "items/equipment/item_record.h"
#include "modes/campaign/city_map_record.h"
#include "modes/mode_rewards.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "quests/task_ids.h"
#include "quests/task_record.h"
#include "server/answers/mails.h"
#include "server/request.h"
#include "server_test.h"
#include "social/friend_record.h"
#include "social/mail_record.h"
#include "social/special_mail.h"

namespace {
// Returns the values about a line-up's heroes that a client sends with a fight, so that the server can check them.
Value checkOf(const ServerPlayer& player, int64_t army) {
    const ArmyRecord& line = *player.armies.read(army);
    Value heroes = Value::array();
    for (int64_t hero : line.CardID)
        if (hero) heroes.push_back(hero);
    return {line.fightStrenth * 3 + 7, heroes};
}
std::string lastReward(const ServerPlayer& player) {
    std::string title;
    for (auto& [uid, mail] : player.mails.all())
        if (mail.title == "special") title = readSpecialMail(mail.content).title;
    return title;
}
}  // namespace

TEST_F(ServerTest, AReturnToTheCityPaysMedalsAndRestartsTheStageRun) {
    EXPECT_EQ(ask(SYS_BASIC, "revive", 2), ERROR_KNOWN);
    basic().MaxMap = basic().HistoryMaxMap = 100523, basic().MaxMap2 = 1004, basic().Gold = 500;
    player->cityMaps.add({1002}), player->cityMaps.add({1003});
    player->cards[1001].TempLevel = 9, player->hangups[100001].level = 5, player->coin->coin = "1c";
    const int64_t medals = Repository.Medal[100520]->Number, stamina = basic().Stamina;
    EXPECT_EQ(ask(SYS_BASIC, "revive", 2), 0);
    EXPECT_EQ(basic().Cup, medals + medals / 10);
    EXPECT_EQ(basic().RoleLV, 5);
    EXPECT_GT(basic().Stamina, stamina);
    EXPECT_EQ(basic().MaxMap, 100001);
    EXPECT_EQ(basic().HistoryMaxMap, 100523);
    EXPECT_EQ(player->cityMaps.all().size(), 1u);
    EXPECT_EQ(player->cards[1001].TempLevel + player->hangups[100001].level, 0);
    EXPECT_EQ(player->coin->coin, "10");

    EXPECT_EQ(ask(SYS_BASIC, "joinDailyMapRank"), 0);
    EXPECT_EQ(ask(SYS_BASIC, "getDailyMapRank"), 0);
    EXPECT_EQ(extra.size(), 50u);
    EXPECT_GE(extra[0][1], extra[1][1]);
    hostClock.advance(86400);
    ask(SYS_BASIC, "checkNet");
    EXPECT_EQ(lastReward(*player), "每日排名赛奖励");
    EXPECT_EQ(ask(SYS_BASIC, "getDailyMapRank"), ERROR_KNOWN);
}

TEST_F(ServerTest, ARivalWhoHasBegunTheNextDayKeepsTheirRankInTheDailyRace) {
    ServerPlayer& other = server->standIn();
    // Both players win more stages in the daily race than all others.
    for (auto [one, stage] : {std::pair(player, 100900), {&other, 100990}}) {
        one->basic->ReviveCount = 1, one->basic->HistoryMaxMap = 100500, one->basic->DailyMaxMap = stage;
        ASSERT_EQ(askAs(*one, SYS_BASIC, "joinDailyMapRank"), 0);
    }
    hostClock.advance(86400);
    ASSERT_EQ(askAs(other, SYS_BASIC, "joinDailyMapRank"), 0);
    other.basic->HistoryMaxMap = 104000;  // the other player has now won more stages than all rivals in the race before
    hostClock.advance(86400);
    askAs(other, SYS_BASIC, "checkNet");
    ask(SYS_BASIC, "checkNet");
    EXPECT_TRUE(std::ranges::any_of(player->mails.all(), [](auto& mail) {
        return mail.second.content.find("每日排名赛中名列第2，") != std::string::npos;
    }));
}

TEST_F(ServerTest, TheEndOfASweepThatIsOverCostsNothing) {
    basic().MaxMap = 100101, basic().Money = basic().Gold = 100;
    ASSERT_EQ(ask(SYS_CITYMAP, "clean", 1, 1), 0);
    hostClock.advance(300);
    EXPECT_EQ(ask(SYS_CITYMAP, "clean", 3), 0);
    EXPECT_EQ(basic().Gold, 100);
}

TEST_F(ServerTest, GuardBossesFallOnceAndAreSwept) {
    ASSERT_EQ(ask(SYS_PLAYER, "SetPlayerName", "信陵君"), 0);
    auto upload = [&](int64_t key, bool won) {
        return Value{{"wayPoint", key}, {"finish", won}, {"combatType", 11}, {"score", 1000}};
    };
    EXPECT_EQ(ask(SYS_CITYMAP, "readyGo", 1001), ERROR_KNOWN) << "the run hasn't come so far";
    basic().MaxMap = 100300;
    EXPECT_EQ(ask(SYS_CITYMAP, "upload", upload(1001, true)), ERROR_KNOWN) << "no fight is open";
    ASSERT_EQ(ask(SYS_CITYMAP, "readyGo", 1001), 0);
    EXPECT_EQ(ask(SYS_CITYMAP, "upload", upload(1001, true)), 0);
    EXPECT_EQ(extra["finished"], false) << "one weak hero can't win in no time";
    EXPECT_EQ(extra["rewardTab"], Value::array({2, 1})) << "heroes and the dragon soul are the ways to grow stronger";
    player->cards[1001].TempLevel = 100;
    ASSERT_EQ(ask(SYS_CITYMAP, "readyGo", 1001), 0);
    hostClock.advance(30);
    EXPECT_EQ(ask(SYS_CITYMAP, "upload", upload(1001, true)), 0);
    EXPECT_EQ(basic().MaxMap2, 1002);
    const Value answer = extra;
    EXPECT_FALSE(answer["rewardTab"].empty());
    EXPECT_EQ(ask(SYS_CITYMAP, "upload", upload(1001, true)), 0) << "the result is sent again after a lost connection";
    EXPECT_EQ(extra, answer);
    EXPECT_EQ(basic().MaxMap2, 1002);
    player->base->playerName = "百里奚";
    EXPECT_EQ(ask(SYS_CITYMAP, "record", 1), 0);
    EXPECT_EQ(extra["result"].back()["playerName"], "百里奚") << "the player's present name";
    const Value killers = extra["result"];
    EXPECT_EQ(askAs(server->standIn(), SYS_CITYMAP, "record", 1), 0);
    EXPECT_EQ(extra["result"], killers) << "another player reads the same list";

    basic().Money = 100, basic().Gold = 100;
    EXPECT_EQ(ask(SYS_CITYMAP, "clean", 1, 3), ERROR_INDEX) << "boss 4 stands at stage 300, which isn't passed";
    basic().MaxMap = 100301;
    EXPECT_EQ(ask(SYS_CITYMAP, "clean", 1, 2), 0);
    EXPECT_EQ(ask(SYS_CITYMAP, "clean", 2), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_CITYMAP, "clean", 3), 0);
    EXPECT_EQ(
        std::ranges::count(extra["rewardTab"]["goods"], 520002, [](const Value& entry) { return integer(entry[0]); }),
        1)
        << "both bosses drop skill books, which are listed once";
    EXPECT_EQ(basic().MaxMap2, 1004);
    EXPECT_EQ(basic().Gold, 60);
    EXPECT_TRUE(player->cityMaps.has(1004));

    hostClock.advance(86400);
    ASSERT_EQ(ask(SYS_CITYMAP, "record", 2), 0);
    EXPECT_GT(extra["result"].size(), 1) << "others have come this far in a day";
    for (const Value& kill : extra["result"]) {
        EXPECT_GT(kill["time"], server->population.began());
        EXPECT_LE(kill["time"], serverNow());
    }
}

// Each guard boss after the first one drops a piece of equipment.
TEST_F(ServerTest, ASweepsEquipmentWaitsForRoomInTheBag) {
    for (const bool returns : {false, true}) {
        basic().MaxMap = STAGE_KEY + 301, basic().MaxMap2 = BOSS_KEY + 1, basic().Money = 150;
        fillBag();
        player->items.remove(player->items.all().begin()->first);
        ASSERT_EQ(ask(SYS_CITYMAP, "clean", 1, 3), 0);
        hostClock.advance(900);
        auto collect = [&] { return returns ? ask(SYS_BASIC, "revive", 2) : ask(SYS_CITYMAP, "clean", 2); };
        EXPECT_EQ(collect(), ERROR_KNOWN);
        EXPECT_EQ(extra["error"], "装备库需要2个空位");
        player->items.remove(player->items.all().begin()->first);
        EXPECT_EQ(collect(), 0);
        EXPECT_EQ(extra["rewardTab"]["equip"].size(), 2);
    }
}

TEST_F(ServerTest, PromisedEquipmentAlsoComesIntoAFullBag) {
    constexpr int64_t BOSS = BOSS_KEY + 2, MINE_TASK = 12;
    fillBag();
    const int64_t held = std::ssize(player->items.all());
    basic().MaxMap = STAGE_KEY + 101, basic().MaxMap2 = BOSS, player->cards[1001].TempLevel = 1000;
    ASSERT_EQ(ask(SYS_CITYMAP, "readyGo", BOSS), 0);
    hostClock.advance(60);
    ASSERT_EQ(ask(SYS_CITYMAP, "upload", Value{{"wayPoint", BOSS}, {"finish", true}}), 0);
    EXPECT_EQ(std::ssize(player->items.all()), held + 1);
    player->tasks[GuideTaskID(MINE_TASK - 1)].Count = 1;
    player->tasks[GuideTaskID(MINE_TASK)].Have = 1, player->tasks[GuideTaskID(MINE_TASK)].Count = 0;
    ASSERT_EQ(ask(SYS_TASK, "getGuideTaskReward", GuideTaskID(MINE_TASK)), 0);
    EXPECT_EQ(std::ssize(player->items.all()), held + 4);
    MailRecord mail{.itemId = 10014102, .item_count = 1};
    mail.type = MAIL_TYPE_SYS;
    ASSERT_EQ(ask(SYS_MAIL, "getOneMail", sendMail(*player, mail).UID, true), 0);
    EXPECT_EQ(std::ssize(player->items.all()), held + 5);
}

TEST_F(ServerTest, TheArenaScoresEachFightOnce) {
    ASSERT_EQ(ask(SYS_BASIC, "getArenaOpponent", false), 0);
    const Value opponent = extra;
    EXPECT_EQ(ask(SYS_BASIC, "getArenaOpponent", false), 0);
    EXPECT_EQ(extra, opponent) << "the opponent stays the same";
    EXPECT_EQ(ask(SYS_BASIC, "arenaReadyGo", integer(opponent["1"]) + 1), ERROR_INDEX)
        << "this opponent isn't on offer";
    for (int fight = 1; fight <= 5; ++fight) {
        ask(SYS_BASIC, "getArenaOpponent", false);
        const Value next = extra;
        ASSERT_EQ(ask(SYS_BASIC, "arenaReadyGo", next["1"]), 0);
        ASSERT_EQ(ask(SYS_BASIC, "arenaUpload", Value{{"finish", true}, {"rankInfo", next}}), 0);
        EXPECT_EQ(basic().ArenaScore, 20 * fight);
        EXPECT_EQ(ask(SYS_BASIC, "arenaReadyGo", next["1"]), ERROR_INDEX) << "each opponent can be fought once";
    }
    ask(SYS_BASIC, "getArenaOpponent", false);
    EXPECT_EQ(ask(SYS_BASIC, "arenaReadyGo", extra["1"]), ERROR_KNOWN);
    EXPECT_EQ(extra["error"], "挑战次数不足");
    EXPECT_EQ(basic().PVPCoin, 50);
    EXPECT_EQ(ask(SYS_BASIC, "getSelfArenaRank"), 0);
    const int64_t before = integer(extra["rank"]) - 1;
    ASSERT_EQ(ask(SYS_BASIC, "getArenaWorldRank"), 0);
    EXPECT_EQ(std::ranges::count_if(extra, [](const Value& row) { return row["6"] > 100; }),
              std::min<int64_t>(before, 50));
    EXPECT_EQ(ask(SYS_BASIC, "pvpRecord"), 0);
    EXPECT_EQ(extra.size(), 5u);
    EXPECT_EQ(extra.back()["challenge"]["score"], 100) << "the score after the fight, as the arena shows it";

    hostClock.advance(5 * 86400);  // the clock goes on past Monday morning, when a new arena season begins
    ask(SYS_BASIC, "checkNet");
    EXPECT_EQ(basic().ArenaScore, 50);
    EXPECT_EQ(ask(SYS_BASIC, "pvpRecord"), 0);
    EXPECT_EQ(extra.back()["challenged"]["score"], 50) << "the latest attacker met the player in the new season";
    EXPECT_EQ(lastReward(*player), "竞技场赛季奖励");
    EXPECT_EQ(player->events[COOL_ARENA_COUNT].Flag[TRIES_LEFT], 5);
}

TEST_F(ServerTest, ASeasonPaysTheRankOfItsLastDayHoweverLateThePlayerComes) {
    hostClock.advance(4 * 86400);  // the clock goes on to Sunday, when players have their highest arena scores
    basic().ArenaWins = 118, basic().ArenaStage = 1;
    ASSERT_EQ(ask(SYS_BASIC, "getArenaWorldRank"), 0);
    basic().ArenaScore = integer(extra[0]["6"]) - 1;
    ASSERT_EQ(ask(SYS_BASIC, "getSelfArenaRank"), 0);
    EXPECT_EQ(extra["rank"], 2);
    hostClock.advance(20 * 86400);
    ask(SYS_BASIC, "checkNet");
    EXPECT_EQ(
        std::ranges::count_if(player->mails.all(),
                              [](auto& mail) { return mail.second.content.find("名列第2，") != std::string::npos; }),
        1);
}

TEST_F(ServerTest, FriendsArePaidForSundaysRanksWhoeverReturnsFirst) {
    ASSERT_EQ(ask(SYS_PLAYER, "SetPlayerName", "信陵君"), 0);
    ServerPlayer& other = server->standIn();
    auto leaveOnSunday = [&](int64_t score, int64_t others) {
        for (auto [one, points] : {std::pair(player, score), {&other, others}})
            one->basic->ArenaWins = 5, one->basic->ArenaStage = 1, one->basic->ArenaScore = points;
        server->keep();
    };
    auto comeBack = [&](ServerPlayer& one) { ASSERT_EQ(askAs(one, SYS_BASIC, "getArenaWorldRank"), 0); };
    auto paidRank = [](const ServerPlayer& one) {
        const std::string words = "赛季中，主公名列第";
        int64_t rank = 0;  // the rank that the last mail about the arena's season names
        for (auto& [uid, mail] : one.mails.all())
            if (const size_t found = mail.content.find(words); found != std::string::npos)
                rank = std::atoll(mail.content.c_str() + found + words.size());
        return rank;
    };
    hostClock.advance(4 * 86400);
    for (auto [score, others] : {std::pair(9000, 8000), {8000, 9000}, {9000, 9000}}) {
        SCOPED_TRACE(score - others);
        leaveOnSunday(score, others);
        hostClock.advance(86400);
        comeBack(*player);
        EXPECT_EQ(extra[0]["6"], 4500) << "the season is over for the absent one, too";
        EXPECT_EQ(extra[0]["2"], (score < others ? other : *player).base.read().playerName);
        basic().ArenaScore = 9999;  // the player scores in the new arena season
        hostClock.advance(2 * 86400);
        comeBack(other);
        EXPECT_EQ(paidRank(*player), score < others ? 2 : 1);
        EXPECT_EQ(paidRank(other), score < others ? 1 : 2);
        hostClock.advance(4 * 86400);
    }

    leaveOnSunday(8200, 8000);
    for (int64_t score : {8000 / 2 - 1, 8000 / 4 + 1}) {
        hostClock.advance(7 * 86400);
        comeBack(*player);
        basic().ArenaStage = 1, basic().ArenaScore = score;
    }
    EXPECT_EQ(paidRank(*player), 2) << "in the second week the other player still had half of their points";
    hostClock.advance(86400);
    comeBack(other);
    EXPECT_EQ(paidRank(other), 2) << "the rank of the week in which the player last fought";
    EXPECT_EQ(other.basic.read().ArenaScore, 8000 / 8);
}

TEST_F(ServerTest, TheBestTenthOfAGradeRises) {
    hostClock.advance(4 * 86400);  // the clock goes on to Sunday, the last day of the arena's season
    for (auto [before, score, grade, words] : {std::tuple(4, 200, 4, "，仍在丁级，"),
                                               {4, 900, 3, "，升入丙级，"},
                                               {1, 9000, 1, "，仍在甲级，"},
                                               {1, 0, 2, "，降入乙级，"}}) {
        basic().ArenaStage = before, basic().ArenaScore = score, basic().ArenaWins = 20;
        hostClock.advance(7 * 86400);
        ask(SYS_BASIC, "checkNet");
        EXPECT_EQ(basic().ArenaStage, grade) << score;
        EXPECT_TRUE(std::ranges::any_of(player->mails.all(), [&](auto& mail) {
            return mail.second.content.find(words) != std::string::npos;
        })) << words;
    }
}

TEST_F(ServerTest, ATowerSeasonSkipsAThirdOfTheBestFloor) {
    player->event(COOL_TOWER_BEST)->value() = 10;
    basic().HistoryMaxMap = 100301;
    hostClock.advance(5 * 86400);
    EXPECT_EQ(ask(SYS_BASIC, "towerReadyGo", 1), ERROR_INDEX);
    EXPECT_EQ(lastReward(*player), "挑战塔新赛季") << "the three skipped floors are paid";
    EXPECT_EQ(ask(SYS_BASIC, "towerReward", 3), -2);
    EXPECT_EQ(ask(SYS_BASIC, "towerData", 4), 0);
}

TEST_F(ServerTest, AnOlderSavesFloorsBelongToTheTowerThatWonThem) {
    for (auto [wonInEndless, endless] : {std::pair(0, 0), {1, 21}}) {
        player->events.remove(COOL_TOWER_BEST);
        basic().TowerHistory = 21, basic().HistoryTime = wonInEndless;
        for (int load = 0; load < 2; ++load)
            for (auto* fit : loadChanges()) fit(*player);
        EXPECT_EQ(player->event(COOL_TOWER_BEST)->value(), 21);
        EXPECT_EQ(basic().TowerHistory, endless);
    }
}

TEST_F(ServerTest, TowerFloorsNeedAnHonestLineUp) {
    ASSERT_EQ(ask(SYS_ARMY, "setArmyData", ArmyType_Tower, Value{1001}), 0);
    EXPECT_EQ(ask(SYS_BASIC, "towerReadyGo", 1), ERROR_KNOWN) << "before stage 300";
    basic().HistoryMaxMap = 100301;
    EXPECT_EQ(ask(SYS_BASIC, "towerData", 1), 0);
    EXPECT_FALSE(extra["data"]["enemyCard"].empty());
    EXPECT_EQ(ask(SYS_BASIC, "towerReadyGo", 2), ERROR_INDEX);
    for (bool honest : {false, true}) {
        ASSERT_EQ(ask(SYS_BASIC, "towerReadyGo", 1), 0);
        Value check = checkOf(*player, ArmyType_Tower);
        if (!honest) check[0] = 99999;
        ASSERT_EQ(ask(SYS_BASIC, "towerUpload", 1, true, 0, 0, check), 0);
        EXPECT_EQ(extra["finished"], honest);
    }
    EXPECT_EQ(player->event(COOL_TOWER_BEST)->value(), 1);
    EXPECT_EQ(basic().TowerHistory, 0) << "this value belongs to the town's tower";
    EXPECT_EQ(ask(SYS_BASIC, "towerReward", 2), -2);
    EXPECT_EQ(ask(SYS_BASIC, "towerReward", 1), 0);
    EXPECT_FALSE(extra["rewardTab"].empty());

    hostClock.set(1716152400 - 30);  // the clock stands just before the new week, which begins on Monday at 05:00
    ASSERT_EQ(ask(SYS_BASIC, "towerReadyGo", 2), 0);
    hostClock.advance(60);
    ASSERT_EQ(ask(SYS_BASIC, "towerUpload", 2, true, 0, 0, checkOf(*player, ArmyType_Tower)), 0);
    EXPECT_EQ(ask(SYS_BASIC, "towerReward", 1), -2) << "the new season begins at the first floor";
}

TEST_F(ServerTest, TheHighestVipLevelDoublesWhatTheTowerPays) {
    basic().HistoryMaxMap = 100301;
    player->event(COOL_ENDLESSTOWER_FLOOR)->Flag[TOWER_CLEARED] = 2;
    const int64_t coins = basic().Money;
    EXPECT_EQ(ask(SYS_BASIC, "towerReward", 1), 0);
    EXPECT_EQ(basic().Money, coins + 100);
    basic().Recharge = 20000;
    EXPECT_EQ(ask(SYS_BASIC, "towerReward", 2), 0);
    EXPECT_EQ(basic().Money, coins + 100 + 2 * 108);
}

TEST_F(ServerTest, TheMineFillsItsStoreAndTheHuntEnds) {
    EXPECT_EQ(ask(SYS_BASIC, "autoGetMine"), ERROR_KNOWN) << "the mine is closed";
    for (int64_t id : {COOL_MINE_GET, COOL_MINE_WORKER, COOL_MINE_STORAGE})
        player->event(id, COOLDOWN_INFI).value() = 1;
    hostClock.advance(900);
    EXPECT_EQ(ask(SYS_BASIC, "autoGetMine"), 0);
    EXPECT_EQ(player->events[COOL_MINE_STORAGE].Flag[MINE_HELD], Repository.Mine[1001]->Value);
    hostClock.advance(864000);
    player->addGoods(520009, 1);
    EXPECT_EQ(ask(SYS_BASIC, "getMoneyFromMine"), 0);
    EXPECT_EQ(basic().Money, 500);
    EXPECT_EQ(player->events[COOL_MINE_STORAGE].Flag[MINE_HELD], Repository.Mine[3001]->Value - 500);
    basic().Money = Repository.Mine[1001]->Gold;
    EXPECT_EQ(ask(SYS_BASIC, "levelUpMineGet", 1), 0);
    EXPECT_EQ(ask(SYS_BASIC, "levelUpMineGet", 1), ERROR_NOTENOUGH_MONEY);

    EXPECT_EQ(ask(SYS_BASIC, "getHuntTreasure"), -1);
    ASSERT_EQ(ask(SYS_BASIC, "startHuntTreasure"), 0);
    const int64_t end = player->events[COOL_HUNT_TREASURE].Flag[HUNT_END];
    player->addGoods(520007, 9);
    EXPECT_EQ(ask(SYS_BASIC, "useFriendAssistCard"), 0);
    EXPECT_EQ(player->events[COOL_HUNT_TREASURE].Flag[HUNT_END], end - 1800);
    FriendRecord helper;
    helper.FriendId = 80000005;
    player->friends.add(helper);
    const int64_t places = Repository.Treasurehunt[1001]->AssistNumber;
    if (places > 1) {
        EXPECT_EQ(ask(SYS_BASIC, "requestHelpHuntTreasure", 80000005), 0);
        EXPECT_EQ(ask(SYS_BASIC, "requestHelpHuntTreasure", 80000005), -2);
    }
    EXPECT_EQ(ask(SYS_BASIC, "getHuntTreasure"), -2);
    hostClock.advance(86400);
    EXPECT_EQ(ask(SYS_BASIC, "getHuntTreasure"), 0);
    EXPECT_FALSE(extra["rewardTab"].empty());
}

TEST_F(ServerTest, GiftsAreTakenOnce) {
    EXPECT_EQ(ask(SYS_BASIC, "Sign"), 0);
    EXPECT_EQ(extra["rewardTab"]["money"], Value::array({{0, 100}}));
    EXPECT_EQ(ask(SYS_BASIC, "Sign"), ERROR_NOTENOUGH_GOLD) << "making up for a missed day costs diamonds";
    basic().Gold = 30;
    EXPECT_EQ(ask(SYS_BASIC, "Sign"), 0);
    EXPECT_EQ(ask(SYS_BASIC, "Sign"), 0);
    EXPECT_EQ(basic().SignMask1, 7);
    EXPECT_EQ(basic().SignMask2, 6);
    EXPECT_EQ(ask(SYS_BASIC, "SevenSign"), 0);
    EXPECT_EQ(ask(SYS_BASIC, "SevenSign"), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_BASIC, "GetFirstRechargeReward"), ERROR_KNOWN);
    basic().Recharge = 60, basic().Gold = 60;
    EXPECT_EQ(ask(SYS_BASIC, "GetFirstRechargeReward"), 0);
    EXPECT_EQ(ask(SYS_BASIC, "GetFirstRechargeReward"), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_BASIC, "GetVipGiftReward", 3), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_BASIC, "GetVipGiftReward", 2), 0);
    EXPECT_EQ(ask(SYS_BASIC, "GetVipGiftReward", 2), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_BASIC, "getGuideRewardBox"), ERROR_KNOWN);
    player->events[COOL_ROOKIE_REWARD].Flag[GUIDE_TASKS_DONE] = 4;
    EXPECT_EQ(ask(SYS_BASIC, "getGuideRewardBox"), 0);
}

TEST_F(ServerTest, GiftCodesNeedTheirGoodsAndTheirCondition) {
    EXPECT_EQ(ask(SYS_BASIC, "VertifyRewardCode", CODE_WORDS[0]), 1001);
    player->addGoods(530101, 1), player->addGoods(530108, 1);
    EXPECT_EQ(ask(SYS_BASIC, "VertifyRewardCode", CODE_WORDS[0]), 0);
    EXPECT_EQ(ask(SYS_BASIC, "VertifyRewardCode", CODE_WORDS[0]), 1006);
    EXPECT_EQ(ask(SYS_BASIC, "VertifyRewardCode", CODE_WORDS[7]), -5);
    EXPECT_EQ(extra["limitInfo"], "回城2次以上");
    basic().ReviveCount = 2;
    EXPECT_EQ(ask(SYS_BASIC, "VertifyRewardCode", CODE_WORDS[7]), 0);
    for (const char* word : CODE_WORDS) EXPECT_TRUE(std::strlen(word) >= 15 && std::strlen(word) <= 24) << word;
}
