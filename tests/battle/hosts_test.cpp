// Tests the fights that open a screen of their own, such as those of the tower, from their start to the return to the
// main screen.
#include "../game_test.h"
#include "battle/fight_setups.h"
#include "battle/result_upload.h"
#include "battle/rules/instance_script.h"
#include "battle/sides.h"
#include "battle/stage_run.h"
#include "battle/view/battle_host.h"
#include "battle/view/challenge_host.h"
#include "battle/view/damage_statistics.h"
#include "battle/view/defeat_advice.h"
#include "battle/view/fight_drops.h"
#include "battle/view/fight_result.h"
#include "battle/view/older_host.h"
#include "battle/view/round_label.h"
#include "dialogs/get_way.h"
#include "dialogs/sound_switches.h"
#include "engine/audio.h"
#include "fight.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/older/development.h"
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/map_mgr.h"
#include "modes/challenges/challenge_hub.h"
#include "modes/challenges/instance_mgr.h"
#include "modes/challenges/march_mgr.h"
#include "modes/mode_rewards.h"
#include "profile/army_mgr.h"
#include "profile/cooldown.h"
#include "quests/guide/guide_steps.h"
#include "runtime/user_default.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "ui/display.h"

namespace {

class FightScreens : public GameTest {
protected:
    FightScreens() {
        enterGame();
        give("mBasicInfo", "HistoryMaxMap", 100301);  // the player may now enter the tower
    }

    bool fightRuns() { return findView<BattleHost>() && findView<BattleHost>()->onScreen(); }
    template <class... Values>
    void fight(const std::string& host, const Values&... values) {
        open(host, values...);
        ASSERT_TRUE(until([&] { return fightRuns(); })) << screen();
    }
    void fall(int side) {
        for (Card* card : gWorldData->currentCards[size_t(side)]) card->die();
        pass(0.2);
    }
    // True on the main screen, where the heroes go on fighting from stage to stage.
    bool isHome() {
        return until([] { return SMGui01_Table->gameLayer && SMGui01_Table->gameLayer->onScreen(); }) &&
               gStageRun.lock() && gWorldData->isStageRun() && !gWorldData->isPause;
    }
    void reachCampaignKey(int64_t key) { give("mMapMgr", "honorPve", 0, key); }
};

}  // namespace

TEST_F(FightScreens, AWonTrialPaysAndLeadsBackToTheHub) {
    fight("BattleInfoLayer_init", "trial", 100001);
    EXPECT_TRUE(sees("01:59") || sees("02:00"));
    EXPECT_FALSE(sees("累积伤害"));
    const std::string music = currentMusic();
    fall(CardGroupEnemy);
    until("战斗胜利");
    EXPECT_EQ(currentMusic(), "battle_win.mp3");
    pass(9);
    EXPECT_EQ(currentMusic(), music);  // the music goes on after the fanfare
    EXPECT_EQ(GetInstanceMgr().getUnit(100001)->Level, 1);
    EXPECT_FALSE(findView<FightResult>()->child("rewards")->children().empty());
    tap("确定");
    EXPECT_TRUE(isHome());
    EXPECT_TRUE(sees("试炼次数")) << screen();
}

TEST_F(FightScreens, TheArenaNamesBothPlayersAndTheNewScore) {
    const int64_t score = basic().ArenaScore;
    fight("BattleInfoLayer_init", "arena");
    EXPECT_TRUE(sees(GetPlayerBase().GetPlayerName()));
    EXPECT_TRUE(sees(gWorldData->combatData.EnemyName));
    fall(CardGroupEnemy);
    until("当前积分:" + std::to_string(score + 20) + "(+20)");
}

TEST_F(FightScreens, MusicThatWasSwitchedOffDuringTheFanfareCanBeSwitchedOnAgain) {
    fight("BattleInfoLayer_init", "tower", 1);
    const std::string music = currentMusic();
    fall(CardGroupEnemy);
    until("战斗胜利");
    flipMusic();
    pass(9);
    flipMusic();
    EXPECT_EQ(currentMusic(), music);
}

TEST_F(FightScreens, APauseHoldsTheFightAndGivingUpReportsNothing) {
    fight("BattleInfoLayer_init", "tower", 1);
    EXPECT_TRUE(sees("挑战塔1层"));
    tap("pause");
    const double time = gWorldData->time;
    pass(2);
    EXPECT_EQ(gWorldData->time, time);
    driver.back();
    pass(1);
    EXPECT_GT(gWorldData->time, time);
    tap("pause");
    tap("退出战斗");
    EXPECT_TRUE(isHome());
    EXPECT_EQ(valueOfEvent(COOL_TOWER_BEST), 0);
}

TEST_F(FightScreens, APauseInTheTownTellsWhetherLeavingLosesThePrice) {
    for (auto [kind, isPaid] : {std::pair("replay", false), {"friend", false}, {"campaign", true}, {"tower", true}}) {
        fight("gui03_init", kind);
        tap("QVMenu03_02");
        EXPECT_EQ(sees("入场消耗也不返还"), isPaid) << kind;
        tap("退出战斗");
        pass(2);
    }
}

TEST_F(FightScreens, AGuidedFightCanBeLeftOnlyOnceItIsOver) {
    fight("BattleInfoLayer_init", "tower", 1);
    give("mBasicInfo", "RookieStep", STEP_TOWER_FIGHT);
    tap("pause");
    EXPECT_FALSE(sees("退出战斗"));
    fall(CardGroupFriend);
    tap("pause");
    EXPECT_TRUE(sees("退出战斗"));
    until("战斗失败");
    EXPECT_FALSE(sees("退出战斗"));
}

TEST_F(FightScreens, ARefusedReportShowsItsErrorAndLeadsHome) {
    for (auto host : {BattleInfoLayer_init, gui03_init}) {
        // The server refuses the fight's report, because it did not start this fight.
        host(0, MissionType_Tower, towerCombatData(1), CombatTypeTower);
        ASSERT_TRUE(until([&] { return fightRuns(); }));
        fall(CardGroupEnemy);
        until("错误代码");
        EXPECT_TRUE(isHome());
    }
    EXPECT_EQ(valueOfEvent(COOL_TOWER_BEST), 0);
}

TEST_F(FightScreens, AResultOutlastsALostConnection) {
    fight("BattleInfoLayer_init", "tower", 1);
    game.server->stop();
    fall(CardGroupEnemy);
    pass(6);
    EXPECT_FALSE(sees("战斗胜利"));
    game.server->start();
    until("战斗胜利", 60);
    EXPECT_EQ(valueOfEvent(COOL_TOWER_BEST), 1);
    game.server->dropConnections();
    pass(10);
    tap("确定");
    EXPECT_TRUE(isHome());
}

TEST_F(FightScreens, AResultStillCountsAfterThePlayerHasGoneHome) {
    fight("BattleInfoLayer_init", "tower", 1);
    fall(CardGroupEnemy);
    tap("pause");
    game.server->stop();
    tap("退出战斗");
    ASSERT_TRUE(isHome());
    UploadBattleInfo(*gWorldData, 1, false, 0, 0);  // meanwhile the main screen's fight reports a result
    game.server->start();
    EXPECT_TRUE(until([&] { return valueOfEvent(COOL_TOWER_BEST) == 1; }, 60));
    EXPECT_FALSE(sees("战斗胜利"));
}

TEST_F(FightScreens, ALateAnswerLeavesTheNextFightAlone) {
    fight("BattleInfoLayer_init", "tower", 1);
    fall(CardGroupEnemy);
    game.server->stop();
    fight("gui03_init", "replay");
    tap("pause");
    game.server->start();
    EXPECT_TRUE(until([&] { return valueOfEvent(COOL_TOWER_BEST) == 1; }, 60));
    pass(1);
    EXPECT_FALSE(findView<FightResult>());
}

TEST_F(FightScreens, ACampaignStageIsPaidOnceAndLeavesTheRunWhereItIs) {
    fight("gui03_init", "campaign", 100101);
    const int64_t money = basic().Money, stage = basic().MaxMap;
    EXPECT_EQ(gWorldData->currentCards[CardGroupEnemy].size(), 3);
    EXPECT_FALSE(gWorldData->enmeybaseCamp);
    const Value report = reportOf(*gWorldData, 1001, true, 0)[0];
    fall(CardGroupEnemy);
    until("战斗胜利");
    EXPECT_TRUE(sees("+15"));
    EXPECT_EQ(GetMapMgr().getUnit(1001)->honorPve, 3);
    GetMapMgr().UploadPVE(report);
    pass(1);
    EXPECT_EQ(basic().Money, money + 15);
    EXPECT_EQ(basic().MaxMap, stage);
    EXPECT_FALSE(sees("错误代码"));
}

TEST_F(FightScreens, APauseCostsNoStars) {
    fight("gui03_init", "campaign", 100101);
    tap("pause");
    pass(100);
    driver.back();
    fall(CardGroupEnemy);
    until("战斗胜利");
    EXPECT_EQ(GetMapMgr().getUnit(1001)->honorPve, 3);
}

TEST_F(FightScreens, ABossStagesResultSaysWhenSweepingOpens) {
    give("mBasicInfo", "RoleEXP", 5000);  // no new role level covers the result
    for (auto [frontier, words] : {std::pair{1004, "通关征战3-8后开启扫荡"}, {1024, "已开启扫荡"}}) {
        reachCampaignKey(frontier);
        open("pveCheckView", 1, 100103);
        EXPECT_TRUE(sees(words)) << screen();
    }
}

TEST_F(FightScreens, ATrialWonWithoutARewardSaysWhy) {
    constexpr int64_t BY_DAMAGE = 100021, MIRROR = 100031;
    for (auto [trial, rewards, why, told] : {std::tuple{BY_DAMAGE, "[]", "首领受伤太轻", true},
                                             {MIRROR, "[]", "没有推荐武将上阵", true},
                                             {MIRROR, "[[3, 510001, 1]]", "没有推荐武将上阵", false}}) {
        pveCheckView(true, MissionType_Instance,
                     {.rewards = Value::parse(rewards), .extData = {{"instanceID", trial}}});
        EXPECT_EQ(sees(why), told) << screen();
    }
}

TEST_F(FightScreens, OnlyTheFirstVictoryOverAChapterLeadsToTheNextOne) {
    constexpr int64_t LAST_NORMAL = 100209, LAST_ELITE = 200102;
    give("mBasicInfo", "RoleEXP", 5000);  // no new role level covers the result
    struct Case {
        int64_t stage, reached;
        int loser;
        const char* chapter;
    };
    for (auto [stage, reached, loser, chapter] : {Case{LAST_NORMAL, 1015, CardGroupFriend, "第二章"},
                                                  {LAST_NORMAL, 1015, CardGroupEnemy, "第三章"},
                                                  {LAST_NORMAL, 1015, CardGroupEnemy, "第二章"},
                                                  {LAST_ELITE, 1036, CardGroupEnemy, "第二章"},
                                                  {LAST_ELITE, 1036, CardGroupEnemy, "第一章"}}) {
        if (!GetMapMgr().getUnit(reached)) reachCampaignKey(reached);
        if (stage == LAST_ELITE && !GetMapMgr().getUnit(2002)) reachCampaignKey(2002);
        fight("gui03_init", "campaign", stage);
        fall(loser);
        until("继续");
        pass(4);
        tap("继续");
        pass(2);
        if (sees("章节通关")) tap("next"), pass(1);
        EXPECT_TRUE(sees(chapter)) << stage << screen();
    }
}

TEST_F(FightScreens, AResultPromisesRoleExperienceOnlyToPlayersWhoRiseByIt) {
    give("mBasicInfo", "RoleEXP", 5000);  // no new role level covers the result
    for (const bool rises : {false, true}) {
        give("mBasicInfo", "RookieStepNew", rises ? 9991200 : 0);
        open("pveCheckView", 1, 100103);
        EXPECT_EQ(sees("主公经验"), rises) << screen();
        EXPECT_TRUE(sees("金币"));
        open("gui22_01Init");
        EXPECT_EQ(sees("经验＋"), rises) << screen();
        EXPECT_TRUE(sees("金币＋"));
    }
}

TEST_F(FightScreens, AResultShowsExperienceOnlyForHeroesWhoHaveGainedIt) {
    for (const char* gain : {"Exp+60", "经验已满"}) {  // the first victory fills the bar of the highest level
        fight("gui03_init", "campaign", 100101);
        fall(CardGroupEnemy);
        until("战斗胜利");
        EXPECT_TRUE(sees(gain)) << screen();
    }
}

TEST_F(FightScreens, ASweepNamesTheItemThatLedThePlayerToTheStage) {
    *getWayWish = {520001, 5};
    for (const bool fromMap : {false, true}) {
        if (fromMap) open("gui22Init", 100101);
        open("gui22_01Init");
        EXPECT_EQ(sees("获得" + lookOf(520001)->name), !fromMap) << screen();
        pass(3);
    }
}

TEST_F(FightScreens, TheFirstStageIsFoughtWithoutItsPopup) {
    fight("gotofirstfight");
    EXPECT_EQ(gWorldData->combatData.MissionID, 100101);
}

TEST_F(FightScreens, TheAutoAndSpeedSwitchesOpenWithTheCampaign) {
    reachCampaignKey(1002);
    fight("gui03_init", "campaign", 100101);
    tap("auto");
    EXPECT_TRUE(sees("通关征战1-2后开启自动战斗"));
    EXPECT_FALSE(gWorldData->isAutoCombat);
    reachCampaignKey(1003);
    tap("auto");
    tap("speed");
    const double time = gWorldData->time;
    pass(1);
    EXPECT_NEAR(gWorldData->time - time, 2, 0.1);

    fight("gui03_init", "campaign", 100101);
    EXPECT_FALSE(gWorldData->isAutoCombat);
    EXPECT_EQ(gWorldData->rate, 1);
    reachCampaignKey(1004);
    fight("gui03_init", "campaign", 100101);
    EXPECT_TRUE(gWorldData->isAutoCombat);
    EXPECT_EQ(gWorldData->rate, 2);
}

TEST_F(FightScreens, AReplaysResultIsShownFromThePlayersSide) {
    fight("gui03_init", "replay");
    gWorldData->combatData.extData_["flag"] = 2;  // another player has attacked this player
    gWorldData->combatData.extData_["rankChange"] = 5;
    fall(CardGroupFriend);
    until("战斗胜利");
    EXPECT_TRUE(sees("150"));
    driver.back();
    EXPECT_TRUE(isHome());
}

TEST_F(FightScreens, ADefeatOffersAdviceAndOnlyItsButtonLeadsOn) {
    reachCampaignKey(1005);
    fight("gui03_init", "tower", 1);
    fall(CardGroupFriend);
    until("战斗失败");
    pass(1);
    driver.back();
    tap("strengthen");
    EXPECT_TRUE(sees("最强玩家"));
    tap("装备强化");
    EXPECT_TRUE(sees("通关征战精英关1-1开启")) << "in the place of its advice";
    tap("龙魂强化");
    EXPECT_TRUE(isHome());
}

TEST_F(FightScreens, ADefeatLeadsToScreensThatAreOpenAlready) {
    give("mBasicInfo", "RoleLV", 5);
    reachCampaignKey(1035);
    give("mMapMgr", "honorPve", 3, 2001);
    for (auto [way, screen] : {std::pair("武将升级", "gui30Table.gamelayer"), {"装备强化", "gui09Table.gamelayer"}}) {
        fight("gui03_init", "campaign", 100405);
        fall(CardGroupFriend);
        until("战斗失败");
        pass(1);
        tap("strengthen");
        tap(way);
        EXPECT_TRUE(until([=] { return mGuiMgr.CheckGuiExist(screen); })) << way;
    }
}

TEST_F(FightScreens, TheAdviceLeadsToAHeroWhoseSkillsCanRise) {
    give("mBasicInfo", "RoleLV", 5);
    reachCampaignKey(1035);
    give("mCardMgr", "DataID", 50300005, 1003);
    GetArmyMgr().sendSetArmyRequest("add", ArmyType_Campaign, 1003);
    for (int64_t behind : {1001, 1003}) {
        for (int64_t hero : {1001, 1003}) {
            give("mCardMgr", "Level", 5, hero);
            for (int slot = 1; slot <= 6; ++slot)
                give("mCardMgr", "Skill" + std::to_string(slot) + "Lv", hero == behind ? 1 : 5, hero);
        }
        pass(.5);
        showStrengthPrompt(100405, [] {});
        tap("武将技能");
        EXPECT_EQ(gui30Data->cardUUID, behind);
    }
    for (int slot = 1; slot <= 6; ++slot) give("mCardMgr", "Skill" + std::to_string(slot) + "Lv", 5, 1003);
    showStrengthPrompt(100405, [] {});
    EXPECT_TRUE(sees("已达主公等级")) << screen();
    // Medals raise a hero above the player's level.
    give("mCardMgr", "Level", 6, 1003);
    for (int slot = 1; slot <= 6; ++slot) give("mCardMgr", "Skill" + std::to_string(slot) + "Lv", 6, 1003);
    pass(.5);
    showStrengthPrompt(100405, [] {});
    tap("武将升级");
    EXPECT_EQ(gui30Data->cardUUID, 1003);
}

TEST_F(FightScreens, TheMarchIsAdvisedToTakeOnlyHeroesWhoCanJoinIt) {
    give("mCardMgr", "DataID", 50400025, 1003);
    for (int64_t marching : {1001, 1003}) give("mCardMgr", "TempLevel", CardMaxTempLevel, marching);
    for (auto [resting, advised] :
         {std::pair(50400025, false), {50500025, true}, {50200013, false}, {50300004, true}}) {
        give("mCardMgr", "DataID", resting, 1004);
        give("mCardMgr", "isWork", 1, 1004);
        pass(.1);
        EXPECT_EQ(adviceForStage().words == std::string("换上高星武将"), advised) << resting;
    }
}

TEST_F(FightScreens, ALostArenaFightShowsPointsByTheVipLevel) {
    for (auto [recharged, points] : {std::pair<int64_t, const char*>{0, "+1"}, {VipLevelCostData[7], "+2"}}) {
        give("mBasicInfo", "Recharge", recharged);
        fight("gui03_init", "friend");
        pveCheckView(false, MissionType_PVP);
        pass(.2);
        EXPECT_TRUE(sees(points)) << recharged << screen();
    }
}

TEST_F(FightScreens, EveryFourthDefeatBringsTheAdvice) {
    // Each letter is a result: A a defeat in the arena, 1 and 2 defeats on two stages, W a victory on the first stage.
    auto after = [](std::string_view results) {
        std::string shown;
        for (char result : results)
            shown +=
                ".F!"[int(checkShowStrengthenRookie(result == 'W', result == 'A' ? MissionType_PVP : MissionType_Normal,
                                                    result == 'A'   ? 0
                                                    : result == '2' ? 100102
                                                                    : 100101))];
        return shown;
    };
    reachCampaignKey(1009);
    EXPECT_EQ(after("AAAAA"), ".....");
    reachCampaignKey(1010);
    EXPECT_EQ(after("AAAAAAAAA"), "F...!...!");
    EXPECT_EQ(after("111211W1111"), "..........!");
}

TEST_F(FightScreens, TapsOnTheFieldBreakAShield) {
    CombatData data = trialCombatData(100011);
    BattleInfoLayer_init(0, MissionType_Instance, data, CombatTypeInstance);
    ASSERT_TRUE(until([&] { return fightRuns(); }));
    pass(3);
    Card& boss = *gWorldData->boss;
    boss.changeHP(-10);
    EXPECT_EQ(boss.getHP(), boss.getMaxHP());
    auto field = std::static_pointer_cast<BattleView>(findView<BattleHost>()->child("battle")->children().at(0));
    for (int taps = 1; taps <= 15; ++taps) {
        EXPECT_TRUE(gWorldData->script->shield()->isInSheild);
        driver.touch(field->scenePlace(boss) + Vec2{-24, 24});
    }
    EXPECT_TRUE(sees("护盾击破"));
    boss.changeHP(-10);
    EXPECT_LT(boss.getHP(), boss.getMaxHP());
}

TEST_F(FightScreens, TheShieldTrialIsWonWithTapsAndNotWithout) {
    constexpr int TRIAL = 100011;
    ProfilePtr player;  // a player far above the recommended strength
    for (int place = 0; place < SIMULATED_PLAYERS; ++place)
        if ((player = game.server->population.simulated(place))->strength >= 1.5 * Repository.Instance[TRIAL]->Fighting)
            break;
    SideEntries own;
    for (const CardRecord& hero : player->heroes) own.cards.push_back(entryOf(hero));

    for (bool taps : {true, false}) {
        GameScene world(CombatTypeInstance);
        world.random.SRANDOM(1);
        world.setSides(own, {.cards = trialCombatData(TRIAL).enemies});
        world.boss = world.currentCards[CardGroupEnemy].at(0);
        world.script = instanceScript(world, TRIAL);
        world.fixPosId();
        world.startRound();
        for (double nextTap = 4; !world.isOver; world.step())  // the player taps three times a second
            if (taps && world.time >= nextTap) world.touchWorld(world.boss->position()), nextTap += 1. / 3;
        EXPECT_EQ(world.losingSide, taps ? CardGroupEnemy : CardGroupFriend);
    }
}

TEST_F(FightScreens, DropsFlyToTheCounterBeforeTheResultIsAskedFor) {
    CombatData data = towerCombatData(1);
    data.dropTable = {1, 2, 3, 4, 5};
    gui03_init(0, MissionType_Tower, data, CombatTypeTower);
    ASSERT_TRUE(until([&] { return fightRuns(); }));
    fall(CardGroupEnemy);
    until("错误代码");
    EXPECT_EQ(findView<BattleHost>()->child<Label>("collected")->text, "5");
    EXPECT_EQ(std::ranges::count(planDrops(3, 5), 1), 3);
}

TEST_F(FightScreens, StatisticsAddUpFiguresOfAKind) {
    fight("gui03_init", "tower", 1);  // a boss and two enemies of one kind
    auto& enemies = gWorldData->currentCards[CardGroupEnemy];
    for (auto [n, damage] : {std::pair(0u, 30.9), {1u, 10.5}, {2u, 20.5}}) enemies[n]->statistics.damage = {damage};
    const DamageColumn column = damageColumn(*gWorldData, CardGroupEnemy);
    EXPECT_EQ(column.rows, (std::vector<DamageColumn::Row>{{55100201, 30}, {55200601, 30}}));
    EXPECT_EQ(column.TotalDemage, 60);
}

TEST(FightRewards, RewardsOfTheSameKindAreAddedUp) {
    EXPECT_EQ(mergedRewards({{3, 520001, 5}, {4, 0, 100}, {3, 520001, 2}}),
              (std::vector<FightReward>{{3, 520001, 7}, {4, 0, 100}}));
}

// Each fight is won after 12.5 s. Its first enemy has taken 100 damage, and the player has twice called the dragon
// soul, which helps the heroes.
TEST_F(FightScreens, EachModeReportsItsOwnValues) {
    const int64_t hero = GetAllCardsInAllMission().at(0);
    const int country = Repository.Card[GetCardMgr().getUnit(hero)->DataID]->Country;
    auto floorOf = [](int asked) {
        return CombatData{.towerID = row(Repository.Tower, "Country=" + std::to_string(asked))};
    };
    GetMarch().addUnit({.ID = 1001, .EnemyId = {55100101}});
    fightCheck = {0, "checked"};
    const std::vector<CardEntry> one{{.UUID = 101, .DataID = 55100101}};
    const Value whole{{"HP", 100}, {"Anger", 0}};

    struct Case {
        int type;
        CombatData data;
        std::string place;  // the part of the fight's report that the test compares
        Value expected;
    };
    auto stage = [](int type, Value more) {
        more.update({{"finish", true}, {"combatType", type}, {"releaseEnsignCount", 2}});
        return more;
    };
    auto trial = [](double score, double left) {
        return Value{
            {"finish", true}, {"score", score}, {"bossHPPct", left}, {"releaseEnsignCount", 2}, {"dropCardChips", {}}};
    };
    const Case cases[] = {
        {CombatTypeMap, {}, "/0", stage(1, {{"wayPoint", 7}})},
        {CombatTypeMap, campaignCombatData(100101, {}), "/0",
         stage(1, {{"wayPoint", 7}, {"MissionID", 100101}, {"seconds", 0}})},
        {CombatTypeDekaron, {}, "/0", stage(11, {{"wayPoint", 7}, {"score", 1000}})},
        {CombatTypeCountryWar, {}, "/0", stage(10, {{"cityId", 7}})},
        {CombatTypeArena, {.seqData = 44}, "/0/data", 44},
        {CombatTypeArena, {}, "/0/check/time", 12.5},
        {CombatTypeArena, {}, "/0/groupFriend/0/UUID", hero},
        {CombatTypeArena, {.EnemyID = 9}, "/0/recordInfo/challenged/id", 9},
        {CombatTypeTower, towerCombatData(1), "", {1, true, 2, 0, "checked"}},
        {CombatTypeTower, floorOf(country), "/1", true},
        {CombatTypeTower, floorOf(country % 4 + 1), "/1", false},
        {CombatTypeInstance, trialCombatData(100001), "", {100001, trial(12.5, -1), 0, "checked"}},
        {CombatTypeInstance, trialCombatData(100021), "/1", trial(100, 1)},
        {CombatTypeWorldBoss, worldBossCombatData(0), "", {{{"finish", 2}, {"damage", 307}}, 0, "checked"}},
        {CombatTypeMarch,
         {.enemies = one, .marchID = 1001},
         "",
         {1001, true, {{"self", {whole}}, {"enemy", {whole}}}, 2, 0, 0, "checked"}},
        {CombatTypeMirror, {.enemies = one, .dungeonIndex = 1003}, "", {1003, true, 2, 0, "checked"}},
        {CombatTypeView, {}, "", nullptr},
        {CombatTypeFriend, {}, "", nullptr},
    };
    for (const Case& mode : cases) {
        auto world = singleFight(mode.type, mode.data);
        world->createCombatCards(true);
        world->time = 12.5;
        if (auto& enemies = world->currentCards[CardGroupEnemy]; !enemies.empty())
            enemies[0]->statistics.damaged = {100};
        EXPECT_EQ(reportOf(*world, 7, true, 2).at(Value::json_pointer(mode.place)), mode.expected) << mode.type;
    }
}

TEST_F(FightScreens, AHeroWhoStandsIsNotReportedAsFallen) {
    auto world = singleFight(CombatTypeMarch, {.enemies = {{.UUID = 101, .DataID = 55100101}}, .marchID = 1001});
    world->createCombatCards(true);
    world->currentCards[CardGroupFriend].at(0)->setHP(1);
    EXPECT_EQ(reportOf(*world, 7, true, 0).at("/2/self/0/HP"_json_pointer), 1);
}
