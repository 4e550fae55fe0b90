// Tests the server's rules for heroes: what it costs to raise them, what players get back for them, and who is in a
// line-up.
#include "heroes/card_record.h"
#include "heroes/free_recruits.h"
#include "heroes/rest_rules.h"
#include "home/town/dungeon_record.h"
#include "items/equipment/item_record.h"
#include "items/older/piece_rules.h"
#include "profile/army_record.h"
#include "quests/guide/guide_steps.h"
#include "quests/task_ids.h"
#include "quests/task_record.h"
#include "server/answers.h"
#include "server/answers/guide.h"
#include "server/former_tables.h"
#include "server/line_ups.h"
#include "server/player_profile.h"
#include "server/request.h"
#include "server/strength.h"
#include "server_test.h"

namespace {
constexpr int64_t FIRST = 1001, ENSIGN = 1002;
}

TEST_F(ServerTest, RaisingHeroesCostsWhatTheTablesSay) {
    auto& hero = player->cards[FIRST];
    EXPECT_EQ(ask(SYS_CARD, "upTempLevel", FIRST, 5), 1);
    player->coin->coin = "1b";
    EXPECT_EQ(ask(SYS_CARD, "upTempLevel", FIRST, 5), 0);
    EXPECT_EQ(hero.TempLevel, 5);
    coin left = coin::create("1b");
    left.minuscoin(getTempLevelupCost(2, 0, 5));
    EXPECT_EQ(coin::create(player->coin->coin), left);

    basic().Cup = getLevelupCost(2, 1, 10);
    EXPECT_EQ(ask(SYS_CARD, "upLevel", FIRST, 10), ERROR_KNOWN) << "medals count from the first return to the city";
    basic().ReviveCount = 1;
    EXPECT_EQ(ask(SYS_CARD, "upLevel", 77, 10), 2);
    EXPECT_EQ(ask(SYS_CARD, "upLevel", FIRST, 10), 0);
    EXPECT_EQ(hero.Level, 11);
    EXPECT_EQ(basic().Cup, 0);
    EXPECT_EQ(ask(SYS_CARD, "upLevel", FIRST, 1), 1);

    player->addGoods(SKILL_BOOK, skillBooks(1, 3));
    EXPECT_EQ(ask(SYS_CARD, "skillLevelup", FIRST, 4, 0), 1);
    EXPECT_EQ(ask(SYS_CARD, "skillLevelup", FIRST, 3, 0), 0);
    EXPECT_EQ(hero.SkillLv[0], 4);
    EXPECT_EQ(player->goodsCount(SKILL_BOOK), 0);

    EXPECT_EQ(ask(SYS_CARD, "StarUp", FIRST), ERROR_NOTENOUGH_GOLD);
    EXPECT_EQ(extra["error"], "钻石不足");
    basic().Gold = starUpPrice(hero.DataID, 11);
    EXPECT_EQ(ask(SYS_CARD, "StarUp", FIRST), 0);
    EXPECT_EQ(hero.DataID, 50300024);
    EXPECT_EQ(basic().Gold, 0);
    EXPECT_EQ(ask(SYS_CARD, "StarUp", FIRST), 1) << "the last star";
}

TEST_F(ServerTest, AHeroWhoRestsGivesBackWhatHeCost) {
    basic().Cup = 5000, basic().ReviveCount = 1;
    const int64_t before = basic().Cup;
    ASSERT_EQ(ask(SYS_CARD, "upLevel", FIRST, 10), 0);
    EXPECT_EQ(ask(SYS_CARD, "setisWork", FIRST, 1), ERROR_KNOWN) << "at least one hero must march";
    const int64_t second = player->addCard(50100011).UUID, third = player->addCard(50200020).UUID;
    EXPECT_EQ(player->cards[second].isWork, 0);
    EXPECT_EQ(player->cards[third].isWork, 1) << "both places are taken";
    EXPECT_EQ(ask(SYS_CARD, "setisWork", third, 0), 1);
    EXPECT_EQ(ask(SYS_CARD, "setisWork", FIRST, 1), 0);
    EXPECT_EQ(basic().Cup, before);
    EXPECT_EQ(player->cards[FIRST].Level, 1);
    EXPECT_EQ(ask(SYS_CARD, "setisWork", third, 0), 0);

    const ArmyRecord& army = *player->armies.read(ArmyType_Normal);
    EXPECT_EQ(std::set(army.CardID.begin(), army.CardID.begin() + 3), (std::set<int64_t>{0, second, third}));
    EXPECT_GE(player->armies.read(ArmyType_TopStrength)->fightStrenth, army.fightStrenth);
    EXPECT_GT(player->armies.read(ArmyType_AllCardsStrength)->fightStrenth, army.fightStrenth);
}

TEST_F(ServerTest, LevelsFromPillsAreRefundedAtThePillsWorth) {
    basic().RoleLV = 10, basic().ReviveCount = 1, basic().Cup = 10;
    player->addCard(50100011);
    player->addGoods(500001, 1);
    ASSERT_EQ(ask(SYS_CARD, "updateCardExp", FIRST, Value{{"500001", 1}}), 0);
    ASSERT_EQ(ask(SYS_CARD, "upLevel", FIRST, 1), 0);
    ASSERT_EQ(ask(SYS_CARD, "setisWork", FIRST, 1), 0);
    EXPECT_EQ(basic().Cup, 10 + 6);
    ask(SYS_CARD, "setisWork", FIRST, 0);
    ASSERT_EQ(ask(SYS_CARD, "upLevel", FIRST, 1), 0);
    ask(SYS_CARD, "setisWork", FIRST, 1);
    EXPECT_EQ(basic().Cup, 16);
}

TEST_F(ServerTest, LevelsThatTheTownAddsForFreeAreNotRefunded) {
    constexpr int64_t THREE_STARS = 50300001, HIS_FRAGMENT = 510001, MEDAL = 520003, BOOK = 520002;
    basic().Cup = 5000, basic().Money = 1000000, basic().ReviveCount = 1;
    const int64_t hero = player->addCard(THREE_STARS).UUID;
    player->addGoods(HIS_FRAGMENT, 1000), player->addGoods(MEDAL, 1000);
    ASSERT_EQ(ask(SYS_CARD, "upLevel", hero, 10), 0);
    ASSERT_EQ(ask(SYS_CARD, "updateCardStar", hero), 0);
    ASSERT_EQ(ask(SYS_CARD, "upSkill", hero, 1), 0);
    ASSERT_EQ(ask(SYS_CARD, "setisWork", hero, 1), 0);
    EXPECT_EQ(basic().Cup, 5000) << "with four stars the levels would have cost half as much again";
    EXPECT_EQ(player->goodsCount(BOOK), 0) << "the skill rose for a skill point, not for books";
}

TEST_F(ServerTest, UnpaidLevelsInNotesOfOlderBuildsStillCount) {
    basic().ReviveCount = 1;
    const int64_t hero = player->addCard(50300001).UUID;
    player->cards[hero].Level = 20;
    const int64_t worth = refundOf(player->cards[hero], nullptr).medals;
    player->notes["unpaidMedals"] = {{std::to_string(hero), 10}};
    auto load = [&] {
        for (auto* fit : loadChanges()) fit(*player);
    };
    load(), load();
    ASSERT_EQ(ask(SYS_CARD, "setisWork", hero, 1), 0);
    EXPECT_EQ(basic().Cup, worth - 10);
    load();
    EXPECT_EQ(refundOf({.DataID = 50300001, .Level = 20}, player->specialData.read(unpaidRecord(hero))).medals, worth)
        << "this was settled when the hero rested";
}

TEST_F(ServerTest, SkillsFromCheaperTimesAreRefundedAtTheirOldPrice) {
    basic().ReviveCount = 1;
    const int64_t hero = player->addCard(50300001).UUID;
    player->cards[hero].SkillLv[0] = 95;
    player->notes["formerTables"] = 1;
    leaveFormerTables(*player);
    leaveFormerTables(*player);  // converting the old save a second time must change nothing
    ASSERT_EQ(ask(SYS_CARD, "setisWork", hero, 1), 0);
    EXPECT_EQ(player->goodsCount(520002), 2030);
}

TEST_F(ServerTest, StrengthsFollowEveryHeroAndTheDragonSoul) {
    constexpr int64_t FORGED = 77;
    const int64_t second = player->addCard(50100011).UUID, third = player->addCard(50200020).UUID;
    player->items.add({.UUID = FORGED, .DataID = 10010100, .Level = 1});
    player->cards[third].ItemID[0] = FORGED;
    const std::function<void()> changes[] = {[] {},
                                             [&] { player->cards[third].SkillLv[0] = 9; },
                                             [&] { player->cards[ENSIGN].Level = 90; },
                                             [&] { player->cards.remove(second); },
                                             [&] { player->addCard(50100011); },
                                             [&] { player->items[FORGED].Level = 100; }};
    int64_t before = 0;
    for (auto& change : changes) {
        change();
        renewStrengths(*player);
        int64_t sum = 0;
        for (const CardRecord* hero : heroesOf(*player)) sum += heroStrength(*player, *hero);
        EXPECT_EQ(player->armies[ArmyType_AllCardsStrength].fightStrenth, sum);
        EXPECT_NE(std::exchange(before, sum), sum);
    }

    // Sets a wrong strength of all heroes, as a version with other tables might have stored it.
    player->armies[ArmyType_AllCardsStrength].fightStrenth = 1;
    player->keep();
    player->reckoned = {};
    server->logInFor(*player);
    EXPECT_EQ(player->armies[ArmyType_AllCardsStrength].fightStrenth, before);
}

TEST_F(ServerTest, AdvancementForDiamondsTakesTheLeastRaisedCopies) {
    basic().Gold = 1000;
    auto& hero = player->cards[FIRST];
    hero.DataID = 50300024;
    auto row = Repository.Advanced[1024001];
    player->addGoods(row->GoodsID, row->Number6);
    const int64_t trained = player->addCard(50200024).UUID;
    player->cards[trained].Practicing = 1;
    EXPECT_EQ(ask(SYS_CARD, "Advance", FIRST, 2), 1) << "the only copy is in paid training";
    const int64_t shining = player->addCard(50300024).UUID, advanced = player->addCard(50200024).UUID;
    player->cards[advanced].Advanced = 8;
    const int64_t strong = player->addCard(50200024).UUID, weak = player->addCard(50200024).UUID,
                  climber = player->addCard(50200024).UUID;
    ASSERT_EQ(ask(SYS_ARMY, "setArmyData", ArmyType_Tower, Value::array({climber})), 0);
    EXPECT_EQ(player->cards[weak].isWork, 1) << "two copies of a hero never march together";
    player->cards[strong].Level = 9;
    player->dungeons[1001].CardID = {weak, strong};
    const int64_t idle = player->addCard(50200024).UUID;
    EXPECT_EQ(ask(SYS_CARD, "Advance", FIRST, 2), 0);
    EXPECT_FALSE(player->cards.has(idle)) << "an equal copy who works in a dungeon stays there";
    EXPECT_EQ(player->dungeons[1001].CardID[0], weak);
    basic().Gold = 1000, hero.Advanced = 0;
    EXPECT_EQ(ask(SYS_CARD, "Advance", FIRST, 2), 0);
    EXPECT_EQ(hero.Advanced, 1);
    for (int64_t kept : {trained, shining, advanced, strong, climber}) EXPECT_TRUE(player->cards.has(kept));
    EXPECT_FALSE(player->cards.has(weak));
    EXPECT_EQ(player->dungeons[1001].CardID[0], strong) << "the hero who was given up has left the dungeon";
    EXPECT_EQ(player->goodsCount(row->GoodsID), row->Number6);
    EXPECT_EQ(basic().Gold, 1000 - row->Expend);
}

TEST_F(ServerTest, AdvancementForDiamondsSparesCopiesWhomThePlayerHasRaisedInTheTown) {
    basic().Gold = basic().Money = 100000;
    player->cards[FIRST].DataID = 50300024;
    auto row = Repository.Advanced[1024001];
    player->addGoods(row->GoodsID, row->Number6);
    const int64_t destined = player->addCard(50200024).UUID, armed = player->addCard(50200024).UUID,
                  soulful = player->addCard(50200024).UUID, graded = player->addCard(50200024).UUID,
                  skilled = player->addCard(50200024).UUID, plain = player->addCard(50200024).UUID;
    player->cards[soulful].Soul = 1;
    player->cards[graded].Quality = player->cards[skilled].SkillLv[5] = 2;
    ASSERT_EQ(ask(SYS_CARD, "Refine", destined) + ask(SYS_CARD, "SaveRefineResult", destined), 0);
    for (int64_t hero : {armed, plain}) {
        player->items.add({.UUID = hero, .DataID = firstOlderPiece(1), .Level = 1});
        player->cards[hero].ItemID[0] = hero;
    }
    ASSERT_EQ(ask(SYS_ITEM, "LvUp", armed), 0);
    ASSERT_EQ(ask(SYS_CARD, "Advance", FIRST, 2), 0);
    EXPECT_FALSE(player->cards.has(plain)) << "the advancement uses up one copy";
}

TEST_F(ServerTest, TenFailuresMakeTheDragonSoulsRiseCertain) {
    basic().Money = 100000000;
    player->addGoods(520005, 1000000), player->addGoods(520006, 1000000);
    EXPECT_EQ(ask(SYS_CARD, "flagLevel", ENSIGN), 0);
    EXPECT_EQ(player->cards[ENSIGN].Level, 2);
    EXPECT_EQ(player->goodsCount(520005), 1000000 - 5);
    EXPECT_EQ(basic().Money, 100000000 - 100);
    EXPECT_EQ(ask(SYS_CARD, "flagLevel", FIRST), ERROR_INDEX);
    int tries = 0;
    for (; player->cards[ENSIGN].DataID < 55000005 && tries < 100; ++tries)
        ASSERT_EQ(ask(SYS_CARD, "flagQuality", ENSIGN), 0);
    EXPECT_LE(tries, 44) << "ten failures make the next try certain";
    EXPECT_EQ(ask(SYS_CARD, "flagSkill", ENSIGN, 3), ERROR_INDEX) << "the third skill is passive";
    EXPECT_EQ(ask(SYS_CARD, "flagSkill", ENSIGN, 2), 0);
    EXPECT_EQ(player->cards[ENSIGN].Exp, 2);
}

TEST_F(ServerTest, LineUpsOfModesAreSortedByRow) {
    basic().MaxWorkCard = 6;
    std::map<int64_t, int> row;
    for (int64_t id : {50100011, 50200020, 50300005, 50200013}) {
        const int64_t hero = player->addCard(id).UUID;
        row[hero] = Repository.Card[id]->PosType;
        EXPECT_EQ(ask(SYS_ARMY, "setCard", "add", ArmyType_PVP, hero), ERROR_INDEX)
            << "the main line-up was copied, so the hero is in it already";
    }
    const int64_t dropped = row.begin()->first;
    EXPECT_EQ(ask(SYS_ARMY, "setCard", "delete", ArmyType_PVP, dropped), 0);
    EXPECT_EQ(ask(SYS_ARMY, "setCard", "delete", ArmyType_PVP, dropped), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_ARMY, "setCard", "add", ArmyType_PVP, dropped), 0);
    row[FIRST] = Repository.Card[50200024]->PosType;
    auto slots = player->armies.read(ArmyType_PVP)->CardID;
    for (size_t i = 1; i < 5; ++i) EXPECT_LE(row[slots[i - 1]], row[slots[i]]);
    EXPECT_EQ(slots[5], 0);

    EXPECT_EQ(ask(SYS_ARMY, "setArmyData", ArmyType_Tower, Value{FIRST, 0, FIRST}), ERROR_INDEX);
    EXPECT_EQ(ask(SYS_ARMY, "setArmyData", ArmyType_Tower, Value{0, FIRST}), 0);
    EXPECT_GT(player->armies.read(ArmyType_Tower)->fightStrenth, 0);
    // The main screen's tower leaves gaps. The town's tower, which has the same line-up, closes them.
    ASSERT_EQ(ask(SYS_ARMY, "setArmyData", ArmyType_Tower, Value{0, 0, 0, 0, 0, FIRST}), 0);
    EXPECT_EQ(ask(SYS_ARMY, "setCard", "add", ArmyType_Tower, dropped), 0);
    EXPECT_NE(player->armies.read(ArmyType_Tower)->CardID[1], 0);

    EXPECT_EQ(ask(SYS_ARMY, "setArmyData", ArmyType_Normal, Value{0, 0, 0, 0, 0, 0, FIRST}), ERROR_INDEX)
        << "the main line-up follows from who marches";

    constexpr int64_t OF_A_TRIAL = 100001;
    EXPECT_EQ(ask(SYS_ARMY, "setCard", "delete", OF_A_TRIAL, dropped), 0);
    EXPECT_EQ(ask(SYS_ARMY, "setCard", "delete", ArmyType_TopStrength, dropped), ERROR_INDEX);
}

TEST_F(ServerTest, OpponentsMeetHeroesWhoWereHiddenInOlderBuilds) {
    ServerPlayer& other = server->standIn();
    const int64_t hero = other.armies[ArmyType_Normal].CardID[0];
    other.armies[ArmyType_Normal].CardID = {0, 0, 0, 0, 0, 0, hero};
    for (auto* fit : loadChanges()) fit(other);
    const PlayerProfile met = profileOf(other);
    EXPECT_EQ(met.heroes.size(), 1u);
    EXPECT_GT(met.strength, 0);
}

TEST_F(ServerTest, TheThirdPlaceInTheMarchIsFreeAtAnyTime) {
    basic().MaxWorkCard = 2, basic().Gold = 300;
    for (int64_t left : {300, 0}) {
        EXPECT_EQ(ask(SYS_BASIC, "AddWorkCardCount"), 0);
        EXPECT_EQ(basic().Gold, left);
    }
}

// Players act in a random order during the guide's steps about recruits, and then do what the guide says.
TEST_F(ServerTest, TheGuideLeadsToBothFreeHeroesInWhateverOrderPlayersAct) {
    constexpr int PLAYERS = 40, ACTIONS = 12, PLACES = 8;
    for (int n = 1; n <= PLAYERS; ++n) {
        SCOPED_TRACE(n);
        std::mt19937 chance{unsigned(n)};
        auto roll = [&](int count) { return int(chance() % unsigned(count)); };
        player = &server->create({.account = n + 1, .player = 20000001 + n, .device = "test"});
        if (roll(2)) player->addCard(Repository.Shop[FREE_RECRUIT_ROWS[size_t(roll(2))]]->GoodsID);
        // In an older build, some players have come further without a free hero.
        reachStep(*player, roll(4) ? STEP_RECRUIT : STEP_CLAIM_RECRUIT);
        if (!roll(4)) basic().RookieStep = STEP_RECRUIT_SECOND;
        settleStep(*player);
        ASSERT_EQ(basic().RookieStep, STEP_RECRUIT);
        ASSERT_EQ(player->tasks.read(GuideTaskID(3))->Have, 0);
        std::string actions;
        auto recruit = [&](int place) { return ask(SYS_PACKAGE, "buyItemInShop", COOL_EVENT_SHOP_1 + place); };
        auto deploy = [&](bool rests) {
            std::vector<int64_t> heroes;
            for (const CardRecord* hero : heroesOf(*player)) heroes.push_back(hero->UUID);
            std::ranges::shuffle(heroes, chance);
            return std::ranges::any_of(
                heroes, [&](int64_t hero) { return ask(SYS_CARD, "setisWork", hero, int64_t(rests)) == 0; });
        };
        auto followGuide = [&] {
            const int64_t step = basic().RookieStep;
            if (step <= STEP_RECRUIT_SECOND)
                return recruit(player->event(COOL_EVENT_SHOP_1 + 1)->Flag[OFFER_SOLD] ? 2 : 1) == 0;
            return step == STEP_THIRD_PLACE ? ask(SYS_BASIC, "AddWorkCardCount") == 0 : deploy(false);
        };
        for (int action = 0; action < ACTIONS && basic().RookieStep < STEP_CLAIM_RECRUIT; ++action) {
            basic().Money = basic().Gold = roll(2) * 5000;
            const int chosen = roll(6);
            actions += " " + std::to_string(chosen);
            if (chosen == 0) recruit(1 + roll(PLACES));
            if (chosen == 1) ask(SYS_BASIC, "AddWorkCardCount");
            if (chosen == 2 || chosen == 3) deploy(chosen == 2);
            if (chosen == 4) ask(SYS_PACKAGE, "refreshShopByShopType", 1);
            if (chosen == 5) settleStep(*player);  // a new login
        }
        basic().Money = basic().Gold = 0;
        for (int steps = 0; basic().RookieStep < STEP_CLAIM_RECRUIT; ++steps)
            ASSERT_TRUE(steps < 4 && followGuide()) << "step " << basic().RookieStep << " after" << actions;
        EXPECT_EQ(freeRecruitsTaken(*player), 2) << actions;
        EXPECT_GE(basic().MaxWorkCard, 3) << actions;
        settleStep(*player);
        EXPECT_EQ(basic().RookieStep, STEP_CLAIM_RECRUIT) << actions;
    }
}
