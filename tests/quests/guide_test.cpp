// Tests the main screen's guide for new players: their whole way through it, and what its finger, its banner and its
// popup do if a player doesn't follow.
#include "battle/rules/world.h"
#include "battle/sides.h"
#include "battle/stage_run.h"
#include "battle/view/round_label.h"
#include "engine/director.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/free_recruits.h"
#include "heroes/hero_layer.h"
#include "heroes/hero_shop.h"
#include "heroes/raise_prices.h"
#include "home/coin_record.h"
#include "home/hangup_mgr.h"
#include "host/clock.h"
#include "items/goods_record.h"
#include "items/package_mgr.h"
#include "login/reconnect.h"
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/stage_run.h"
#include "profile/army_record.h"
#include "profile/cooldown.h"
#include "quests/guide/guide_banner.h"
#include "quests/guide/guide_layers.h"
#include "quests/guide/guide_popup.h"
#include "quests/guide/guide_run.h"
#include "quests/guide/guide_scripts.h"
#include "quests/guide/guide_state.h"
#include "quests/guide/guide_switch.h"
#include "quests/guide/guide_tasks.h"
#include "quests/task_ids.h"
#include "runtime/game_clock.h"
#include "server/line_ups.h"
#include "server/server.h"
#include "tests/game_test.h"
#include "ui/display.h"
#include "ui/two_button_tip.h"
#include "ui/view.h"

namespace {

using GuideIsOver = GameTest;

struct Guide : GameTest {
    explicit Guide(Size pixels = {640, 960}) : GameTest(pixels) { newPlayersSkipGuide = false; }

    void logInAgain(double later = 5) {
        game.reopen(later);
        until("开始游戏");
        tap("开始游戏");
        EXPECT_TRUE(until([] { return SMGui01_Table->gameLayer && SMGui01_Table->gameLayer->onScreen(); })) << screen();
        pass(.2);
    }

    // Puts the player at a step of the guide. `task` is the number of the step's task, from 0.
    void standAt(int64_t step, int task, int stage) {
        enterGame();
        for (int done = 0; done < task; ++done)
            for (const char* key : {"Have", "Count"}) give("mTaskMgr", key, 1, GuideTaskID(done));
        give("mCooldownMgr", "Flag1", task, COOL_ROOKIE_REWARD);
        give("mBasicInfo", "HistoryMaxMap", 100000 + stage);
        give("mBasicInfo", "RookieStep", step);
        logInAgain();
    }

    void follow() {
        ASSERT_TRUE(driver.untilGuided(10)) << screen();
        driver.followGuide();
    }
    std::string fingered() const { return fingeredButton() ? fingeredButton()->handler : ""; }

    // ---- The whole way

    // Taps where the finger's tip is. The guide's own tap would also work if the finger pointed at nothing, so the
    // button must be there and visible.
    void tapWhereTheFingerIs() {
        pass(1.1);
        auto button = fingeredButton();
        if (!button) return;
        const Vec2 tip = director().scene()->child("tip")->toScene().apply({});
        const Rect whole{0, 0, Director::DESIGN.w, Director::DESIGN.h};
        EXPECT_TRUE(whole.contains(tip) && button->boundsInScene().contains(tip)) << button->handler;
        for (const Node* node = button.get(); node; node = node->parent())
            EXPECT_TRUE(node->visible && node->opacity > .5) << button->handler;
        driver.touch(tip);
    }

    // Closes a window for which the guide gives no help, because the window itself says how to close it: a fight's
    // result, the arena's help, the dragon soul's arrival or a new rank. Returns false if none is open.
    bool dismiss() {
        for (const char* button : {"SMGui15_01", "nextHelp", "SMGui07_02", "SMGui0108_01"})
            if (driver.tap(button)) return true;
        auto dragon = [](auto& self, const Node& node) -> bool {
            auto* layout = dynamic_cast<const Layout*>(&node);
            return (layout && layout->file == "SMGui16.09") ||
                   std::ranges::any_of(node.children(), [&](auto& child) { return self(self, *child); });
        };
        return dragon(dragon, *director().scene()) && (driver.touch({160, 240}), true);
    }

    // Marks a stage as won, which spares the test hours of fighting. The main screen's fight itself is needed only for
    // the guard boss and the return to the city.
    void passStage(int stage) {
        give("mBasicInfo", "HistoryMaxMap", 100001 + stage);
        if (stage <= 50) give("mBasicInfo", "MaxMap", 100010 + stage);
    }

    // Buys the heroes' levels that the first guard boss takes, with a night's idle gold.
    void growStronger() {
        logInAgain(6 * 3600);
        pass(1);
        tap("收下");
        for (const HeroEntry& hero : heroesOf(HEROES_MARCHING)) {
            GetCardMgr().handleupTempLevel(hero.uuid, 28 - hero.unit()->TempLevel);
            pass(.5);
            EXPECT_EQ(hero.unit()->TempLevel, 28);
        }
    }

    // The buttons that a curious player taps in place of following the guide: a tab of the main screen, and one of its
    // pages.
    std::vector<std::string> looksAt;
    void lookAround() {
        for (const std::string& tab : looksAt) driver.tap(tab);
    }

    void playStep(int64_t step, bool afterLogin) {
        const GuideTask task = getCurrentGuideTaskTable().value();
        lookAround();
        if (!stageIsCleared(task)) {
            if (!afterLogin) {
                pass(12);  // waits until the last reward has been shown
                EXPECT_EQ(fingered(), "SMHelp03_01");
                driver.followGuide();
                while (driver.tap("close")) pass(4);  // waits while the new strength is shown
                tap("SMGui0107_01");                  // leaves the screen of the gold mine
            }
            if (step == STEP_GUARD_BOSS) growStronger();
            passStage(task.taskData->LastID);
            // After a night, a wait or the window with the income may cover the guide's banner. Closing the window
            // leads on, too.
            for (int tries = 0; !driver.tap("SMGui01_07") && !driver.tap("SMGui0108_01"); ++tries) {
                ASSERT_LT(tries, 100) << screen();
                pass(.1);
            }
        } else if (afterLogin && guideTable->currStep != step) {
            while (dismiss()) pass(.5);
            if (guideTable->currStep != step) tap("SMGui01_07");
        }
        bool lost = false;  // true after a tap on the guide's banner, which leads the player back from another screen
        for (double waited = 0; basic().RookieStep == step && waited < 300; waited += .5) {
            if (guideSpeaks()) driver.followGuide();
            else if (fingeredButton()) tapWhereTheFingerIs();
            else if (!dismiss() && !looksAt.empty() && std::fmod(waited, 10) == 9.5) lost = driver.tap("SMGui01_07");
            if (!lost) lookAround();
            if (basic().RookieStep == step) pass(.5);
        }
        pass(.2);
    }

    struct Steps {
        int64_t first = 0, last = 0;
    };
    // Plays through the whole guide. The player logs in again at each step of `logins`. `before` is called before every
    // step, and may change the player.
    void goThrough(Steps logins, const std::function<void(int64_t step)>& before = {}) {
        enterGame();
        for (int64_t step; (step = basic().RookieStep) < STEP_GUIDE_OVER;) {
            SCOPED_TRACE("step " + std::to_string(step));
            if (before) before(step);
            const bool logsIn = step >= logins.first && step <= logins.last;
            if (logsIn) logInAgain();
            playStep(step, logsIn);
            ASSERT_GT(basic().RookieStep, step) << screen();
            if (before) continue;
            ASSERT_EQ(basic().RookieStep, step + 1) << screen();
            if (step == STEP_CLAIM_STAR_UP) expectFiveTasksDone();
            // The return to the city closes the first idle task. The player must have it again, or a night would bring
            // nothing.
            if (step == STEP_CLAIM_CITY_RETURN) EXPECT_EQ(GetHangupdMgr().level(100001), 1);
        }
        pass(12);
        EXPECT_EQ(basic().RookieStep, STEP_GUIDE_OVER);
        EXPECT_EQ(guideProgress().tasks, 16);
        EXPECT_FALSE(guideIsLeading());
        EXPECT_TRUE(sees("完成全部任务，点击领取奖励"));
    }

    // Plays the town's lessons up to a stage by sending requests only, and then goes to the main screen.
    void takeTownsLessons(int64_t lastStage) {
        ServerPlayer& pupil = *game.server->player(game.server->lastPlayer());
        auto ask = [&](SystemId system, const char* operation, const auto&... arguments) {
            const auto answer = game.server->actFor(pupil, system, operation, Value::array({Value(arguments)...}));
            EXPECT_EQ(answer.code, 0) << operation;
        };
        pupil.basic->RookieStep = 0;
        game.server->keep();
        ask(SYS_PLAYER, "SetPlayerName", "学徒", 1);
        for (int64_t stage = 1001; stage <= lastStage; ++stage) {
            pupil.basic->Stamina = 60;
            ask(SYS_MAP, "readyGo", missionOfKey(stage));
            ask(SYS_MAP, "upload", Value{{"wayPoint", STAGE_KEY + stage}, {"finish", true}});
            const int64_t hero = heroesOf(pupil).front()->UUID;
            if (stage == 1002) ask(SYS_PACKAGE, "lucky", "gold", 1);
            if (stage == 1003) ask(SYS_CARD, "updateCardQuality", hero);
            if (stage == 1004) ask(SYS_CARD, "flagLevel", 1002);
            if (stage == 1010) ask(SYS_CARD, "updateCardStar", hero);
            if (stage == 1013) ask(SYS_CARD, "upSkill", hero, 1), ask(SYS_CARD, "upSkill", hero, 1);
        }
        ask(SYS_BASIC, "Rookie", int64_t(STEP_FIRST_STUNT));
        logInAgain();
    }

    void expectFiveTasksDone() {
        const auto march = heroesOf(HEROES_MARCHING);
        ASSERT_EQ(march.size(), 3u);
        EXPECT_EQ(march.front().data()->Star, 3);
        EXPECT_TRUE(GetHangupdMgr().getUnit(100001)->autoHangup);
    }
};

struct GuideOnATallDevice : Guide {
    GuideOnATallDevice() : Guide({640, 1136}) {}
};

TEST_F(Guide, LeadsFromTheNameToItsEndOnItsOwnRewards) { goThrough({}); }
TEST_F(GuideOnATallDevice, GoesOnAfterANewLoginAtEveryStep) { goThrough({STEP_FIRST_STUNT, STEP_GUIDE_OVER}); }

// The guide with a player who opens another tab before each step to which the guide's finger points.
struct GuideOfACuriousPlayer : Guide, testing::WithParamInterface<std::vector<std::string>> {};

TEST_P(GuideOfACuriousPlayer, LeadsBackFromOtherTabs) {
    looksAt = GetParam();
    goThrough({});
}
INSTANTIATE_TEST_SUITE_P(Tabs, GuideOfACuriousPlayer,
                         testing::Values(std::vector<std::string>{"SMGui0107_01"},
                                         std::vector<std::string>{"SMGui0107_02", "SMGui03_02"},
                                         std::vector<std::string>{"SMGui0107_04", "SMGui08_02"},
                                         std::vector<std::string>{"SMGui0107_05", "SMGui05_02"}));

// A player who has bought, raised or learnt something before the guide teaches it.
struct OddLife {
    const char* name;
    void (*live)(ServerPlayer& player, int64_t step);
    Guide::Steps logins = {};  // the guide's steps before which the player logs in again
};
const OddLife ODD_LIVES[] = {
    {"SpendsEverything",
     [](ServerPlayer& player, int64_t) {
         player.basic->Money = player.basic->Gold = player.basic->Cup = 0;
         player.coin->coin = "0";
         for (auto& [goods, held] : player.goods.all()) player.goods[goods].Count = 0;
     },
     {STEP_STRENGTHEN, STEP_NEXT_SLOT}},
    {"HasRaisedAllHeroesToTheTop",
     [](ServerPlayer& player, int64_t step) {
         if (step < STEP_RECRUIT) return;
         for (auto& [uuid, hero] : player.cards.all()) {
             if (isEnsign(hero.DataID)) continue;
             CardRecord& raised = player.cards[uuid];
             while (!isTopStar(raised.DataID)) raised.DataID += 100000;
             raised.SkillLv[0] = std::max<int64_t>(raised.SkillLv[0], 40);
             raised.Level = std::max<int64_t>(raised.Level, 60);
         }
     }},
    {"HasTheRecruitsTwice",
     [](ServerPlayer& player, int64_t step) {
         if (step != STEP_CLAIM_IDLE) return;
         for (int hero : {50200020, 50100011, 50200024, 50400025}) player.addCard(hero);
     }},
    {"HasBoughtTheRecruitsInTown",
     [](ServerPlayer& player, int64_t step) {
         if (step > STEP_RECRUIT) return;
         for (int64_t recruit : FREE_RECRUITS) player.event(recruit)->Flag[FREE_RECRUIT_TAKEN] = 1;
         for (int64_t place : {1, 2}) player.event(COOL_EVENT_SHOP_1 + place)->Flag[OFFER_SOLD] = 1;
     },
     {STEP_RECRUIT, STEP_RECRUIT_SECOND}},
    {"HasAllPlacesAndAGreatDragon",
     [](ServerPlayer& player, int64_t) {
         player.basic->MaxWorkCard = 6;
         player.cards[1002].DataID = 55000000 + EnsignMaxGrade;
         player.cards[1002].Level = EnsignMaxLevel;
     }},
    {"SleepsEachNight",
     [](ServerPlayer&, int64_t) {
         constexpr int64_t NIGHT = 8 * 3600;
         hostClock.advance(NIGHT);
         deviceHasSlept(NIGHT);
     }},
    {"HasLinedUpForTheTower",
     [](ServerPlayer& player, int64_t step) {
         if (step == STEP_CLAIM_STRENGTHEN)
             player.armies[ArmyType_Tower].CardID = player.armies.read(ArmyType_Normal)->CardID;
     }},
};
struct GuideAfterAnOddLife : Guide, testing::WithParamInterface<OddLife> {};

TEST_P(GuideAfterAnOddLife, LeadsToItsEnd) {
    goThrough(GetParam().logins, [this](int64_t step) {
        GetParam().live(*game.server->player(game.server->lastPlayer()), step);
        game.server->keep();
        pass(.2);
    });
}
INSTANTIATE_TEST_SUITE_P(Lives, GuideAfterAnOddLife, testing::ValuesIn(ODD_LIVES),
                         [](auto& life) { return std::string(life.param.name); });

TEST_F(Guide, LeadsAPlayerFromTheTownToItsEnd) {
    goThrough({}, [this](int64_t step) {
        if (step == STEP_FIRST_STUNT) takeTownsLessons(1030);
    });
}

TEST_F(Guide, TheFirstFightWaitsForTheStunt) {
    enterGame();
    until("欢迎主公");
    EXPECT_TRUE(gWorldData->isPause);
    follow();
    EXPECT_FALSE(driver.tap("SMGui01_07")) << "no other button works before the stunt";
    ASSERT_TRUE(driver.untilGuided(10));
    const Card& hero = *gWorldData->skillCards[CardGroupFriend].front();
    EXPECT_TRUE(gWorldData->isPause && hero.isSkillCDTimeUp());
    follow();
    EXPECT_LT(hero.CDTime, 1) << "the stunt was cast";
    EXPECT_FALSE(gWorldData->isPause || gWorldData->isAutoCombat);

    tap("SMGui01_07");
    ASSERT_TRUE(driver.untilGuided(60));
    EXPECT_EQ(fingered(), "SMGui01_07") << "a popup that was opened too early doesn't hide the next step";
}

TEST_F(Guide, AStepThatEndsWithoutAConnectionIsNotLost) {
    tap("开始游戏");
    until("进入游戏");
    game.server->stop();
    tap("进入游戏");
    until("欢迎主公");
    for (int taps = 0; taps < 2; ++taps) follow();
    EXPECT_EQ(basic().RookieStep, STEP_FIRST_TASK);
    EXPECT_EQ(GetPlayerBase().GetPlayerName(), "") << "the guide begins with the name, which is also lost";
    game.server->start();
    EXPECT_TRUE(until([] { return !GetPlayerBase().GetPlayerName().empty(); }));
    ASSERT_TRUE(driver.untilGuided(60)) << "the guide goes on";
    logInAgain();
    EXPECT_EQ(basic().RookieStep, STEP_FIRST_TASK);
}

TEST_F(Guide, ATapOnTheBannerWorksWhileTheFingerAppears) {
    enterGame();
    for (int taps = 0; taps < 2; ++taps) follow();
    const Vec2 banner = getRookieGuideMenuPoint()->boundsInScene().centre();
    director().touchBegan(0, banner);
    EXPECT_TRUE(until([] { return gWorldData->isPause; }, 60));
    pass(.5);
    director().touchEnded(0, banner);
    pass(.5);
    EXPECT_EQ(fingered(), "SMGui01_07") << "or the fight would stand still for ever";
    follow(), follow();
    EXPECT_FALSE(gWorldData->isPause);
}

TEST_F(Guide, TheFingerBlocksOtherButtonsButNoQuestion) {
    standAt(STEP_HERO_LEVEL, 1, 6);
    ASSERT_EQ(fingered(), "SMHelp03_02");
    EXPECT_FALSE(driver.tap("SMHelp03_01"));

    bool answered = false;
    showTip02("点击确定重连吧！", [&] { answered = true; });
    pass(.5);
    EXPECT_EQ(fingered(), "");
    tap("确定");
    EXPECT_TRUE(answered);
    EXPECT_EQ(fingered(), "SMHelp03_02");
}

TEST_F(Guide, AfterARefusalTheBannerLeadsOn) {
    standAt(STEP_MEDAL_LEVEL, 8, 51);
    for (int attempt = 1; attempt <= 2; ++attempt) {
        tap("SMGui01_07");
        for (int taps = 0; taps < 4; ++taps) follow();
        ASSERT_TRUE(driver.untilGuided(10));
        EXPECT_EQ(fingered(), "SMGui0303_07");
        follow(), follow();
        pass(3);
        EXPECT_EQ(basic().RookieStep, STEP_MEDAL_LEVEL)
            << "the server refuses medals before the first return to the city";
        EXPECT_EQ(fingered(), "") << "there is no reward to claim yet";
    }
}

TEST_F(GuideIsOver, OneTapClosesTheAnnouncementOfANewFeatureAndDoesNothingElse) {
    enterGame();
    int ended = 0;
    showNewFuncOpen({{"武将升星", "hero"}}, [&] { ++ended; });
    const Vec2 heroes = getDownMenuPoint(TAB_HEROES)->boundsInScene().centre();
    driver.touch(heroes);
    EXPECT_EQ(ended, 0) << "this tap was still meant for the tab";
    pass(1);
    driver.touch(heroes);
    EXPECT_EQ(ended, 1);
    pass(1);
    EXPECT_FALSE(sees("上阵(")) << screen();
    driver.touch(heroes);
    EXPECT_TRUE(until([this] { return sees("上阵("); }));
}

TEST_F(Guide, TheFreeStarGoesToAHeroWhoCanTakeIt) {
    standAt(STEP_STAR_UP, 4, 6);
    ServerPlayer& player = *game.server->player(game.server->lastPlayer());
    player.basic->MaxWorkCard = 3;
    for (int best : {50600005, 50600012}) player.addCard(best);
    game.server->keep();
    pass(.2);
    tap("SMGui01_07");
    playStep(STEP_STAR_UP, false);
    EXPECT_EQ(GetCardMgr().getUnit(1001)->DataID, 50300024);
}

TEST_F(Guide, TheListOfHeroesStaysWhereThePlayerTaps) {
    standAt(STEP_GUARD_BOSS, 5, 20);
    ServerPlayer& player = *game.server->player(game.server->lastPlayer());
    player.addCard(50600005).TempLevel = 10;  // this new hero stands first in the list of heroes
    game.server->keep();
    give("mCoinInfo", "coin", "5a,000");
    leadToLevels();
    follow();
    EXPECT_TRUE(until([] { return fingeredButton() && fingeredButton()->name == "levelUp"; })) << screen();
    EXPECT_EQ(std::static_pointer_cast<TableView>(director().scene()->find("heroes"))->offset().y, 0);
}

TEST_F(Guide, LeadsToHeroLevelsBeforeAFightThatWouldBeLost) {
    standAt(STEP_GUARD_BOSS, 5, 31);
    tap("SMGui01_07");
    until("先提升武将等级");
}

// The buttons for hero levels and for heroes on sale stand at the same place, on different tabs.
TEST_F(Guide, TheFingerForHeroLevelsNeverPointsAtAHeroOnSale) {
    standAt(STEP_GUARD_BOSS, 5, 31);
    give("mCoinInfo", "coin", "5a,000");
    tap("SMGui01_07");
    for (int taps = 0; taps < 9 && fingered() != "SMGui0301_01"; ++taps) follow(), pass(1);
    ASSERT_EQ(fingered(), "SMGui0301_01");
    tap("SMGui03_03");
    pass(1.5);
    EXPECT_EQ(fingered(), "") << screen();
    tap("SMGui03_01");
    pass(1.5);
    EXPECT_EQ(fingered(), "SMGui0301_01");
}

TEST_F(Guide, StillLeadsToHeroLevelsWhenTheMainScreenOpensAgain) {
    standAt(STEP_GUARD_BOSS, 5, 31);
    give("mCoinInfo", "coin", "5a,000");
    tap("SMGui01_07");
    until("先提升武将等级");
    gotoMainScene();  // as after a visit to the war or the town
    EXPECT_TRUE(until([this] { return fingered() == "SMGui0107_02"; }, 5)) << screen();
}

// These heroes win one fight of three.
TEST_F(Guide, LeadsToHeroLevelsAsLongAsTheGuardBossMostlyWins) {
    standAt(STEP_GUARD_BOSS, 5, 49);
    give("mCardMgr", "DataID", 50300024, 1001);
    give("mCardMgr", "TempLevel", 18, 1001);
    ServerPlayer& player = *game.server->player(game.server->lastPlayer());
    for (int64_t id : {50200020, 50100011}) {
        CardRecord& hero = player.addCard(id);
        hero.isWork = 0;
        hero.TempLevel = 13;
    }
    game.server->keep();
    logInAgain();
    EXPECT_FALSE(wouldBeatGuardBoss(1));

    give("mCoinInfo", "coin", "0");
    tap("SMGui01_07");
    follow(), follow();
    pass(1);
    EXPECT_EQ(fingered(), "") << "there is no idle gold for levels";
    give("mCoinInfo", "coin", "5a,000");
    checkTeamStrength();
    pass(1);
    EXPECT_EQ(fingered(), "SMGui0107_02");
}

// In older builds, players could come this far without the two free heroes.
TEST_F(Guide, AHaltedArmyIsAdvisedToTakeTheFreeHeroesWhoAreStillOnSale) {
    standAt(STEP_RECRUIT, 3, 7);
    give("mBasicInfo", "RookieStep", STEP_GUARD_BOSS);
    const Advice advice = adviceForStage();
    EXPECT_STREQ(advice.words, "招募免费武将");
    // New offers are due. They arrive as soon as the shop opens.
    give("mCooldownMgr", "OccurTime", gameTime() - 86400, COOL_EVENT_SHOP_1);
    advice.follow();
    EXPECT_TRUE(until([this] { return GetCooldownMgr().getUnit(COOL_EVENT_SHOP_1)->OccurTime > gameTime() - 60; }));
    EXPECT_TRUE(isFreeRecruit(heroesOnSale().front().dataId) && sees("免费")) << screen();

    // The advice changes as soon as the player has followed it, not only at the next stage.
    auto run = gStageRun.lock();
    for (int defeat = 0; defeat < 2; ++defeat) {
        run->world->checkNextRound(CardGroupFriend);
        ASSERT_TRUE(until([&] { return !run->isInRoundAnima; }, 3));
    }
    gWorldData->isPause = true;
    until("招募免费武将");
    stopGuide();
    leadToLevels();
    pass(1.1);
    EXPECT_EQ(fingeredButton(), getAdvicePoint()) << "the finger must not lead away from the free heroes";
    for (int64_t recruit : FREE_RECRUITS) give("mCooldownMgr", "Flag2", 1, recruit);
    pass(1.1);
    EXPECT_TRUE(sees("提升武将等级") && !sees("招募免费武将")) << screen();
}

TEST_F(Guide, AfterTheFirstReturnTheBannerLeadsToTheIdleTaskBeforeTheReward) {
    standAt(STEP_CLAIM_CITY_RETURN, 7, 51);
    stopGuide();
    pointToBanner();  // as when the army wins a stage behind the window with the income
    follow();
    until("先开启第一项");
    EXPECT_EQ(fingered(), "SMGui0107_03");
    give("mCoinInfo", "coin", "5b,000");  // with so much idle gold, the list opens further down
    follow();
    EXPECT_TRUE(until([this] { return fingered() == "SMGui0106_02"; })) << screen();
}

TEST_F(Guide, StagesWonWhileAwayCountOnceTheirRewardsAreSeen) {
    standAt(STEP_FIRST_STAGES, 0, 4);
    logInAgain(8 * 3600);
    pass(30);  // the army fights on behind the window
    ASSERT_TRUE(sees("离线收益")) << screen();
    EXPECT_FALSE(sees("能走得更远")) << "the heroes are still locked";
    EXPECT_FALSE(guideTipIsOpen() || fingeredButton()) << screen();
    tap("收下");
    EXPECT_TRUE(driver.untilGuided(3)) << screen();
    EXPECT_EQ(fingered(), "SMHelp03_02");
}

// The device sleeps while a new hero is presented. The hero's page opens after that, and must not cover the rewards.
TEST_F(Guide, TheRewardsOfASleepWaitUntilANewHeroIsPresented) {
    standAt(STEP_RECRUIT, 3, 6);
    tap("SMGui01_07");
    while (basic().RookieStep == STEP_RECRUIT) follow(), pass(.1);
    hostClock.advance(8 * 3600);
    deviceHasSlept(8 * 3600);
    EXPECT_TRUE(until([this] { return fingered() == "SMGui0303_06"; }, 10)) << screen();
    EXPECT_FALSE(sees("离线收益")) << screen();
}

TEST_F(Guide, ABoughtThirdPlaceIsNotAskedForAgain) {
    standAt(STEP_CLAIM_IDLE, 2, 6);
    give("mBasicInfo", "MaxWorkCard", 3);
    give("mTaskMgr", "Have", 1, GuideTaskID(2));
    for (int64_t step : {STEP_CLAIM_IDLE, STEP_RECRUIT, STEP_RECRUIT_SECOND}) playStep(step, false);
    ASSERT_EQ(basic().RookieStep, STEP_CLAIM_RECRUIT) << "both recruits march already";
    pass(5);
    tap("SMGui0303_06");
    playStep(STEP_CLAIM_RECRUIT, false);
    EXPECT_EQ(basic().RookieStep, STEP_STAR_UP) << screen();
}

TEST_F(Guide, AGuardBossWhoIsBeatenAlreadyOnlyHasToBeClaimed) {
    standAt(STEP_CLAIM_STAR_UP, 4, 31);
    give("mBasicInfo", "MaxMap2", 1002);
    give("mTaskMgr", "Have", 1, GuideTaskID(4));
    playStep(STEP_CLAIM_STAR_UP, false);
    pass(8);
    tap("领取");
    pass(1);
    EXPECT_EQ(basic().RookieStep, STEP_SKILL_LEVEL) << screen();
}

TEST_F(Guide, ASweepOfTheFirstGuardBossCompletesItsTask) {
    standAt(STEP_GUARD_BOSS, 5, 51);
    for (const char* key : {"Money", "Gold"}) give("mBasicInfo", key, 1000);
    give("mBasicInfo", "MaxMap", 100051);
    open("showGoFightLayer");
    until("守将技能");
    for (const char* button : {"扫荡", "开始扫荡", "立即完成"}) pass(1), tap(button);
    until("领取");
    for (int64_t step : {STEP_CLAIM_GUARD_BOSS, STEP_SKILL_LEVEL}) playStep(step, false);
    EXPECT_EQ(basic().RookieStep, STEP_CLAIM_SKILL_LEVEL) << screen();
}

TEST_F(Guide, ADeclinedReturnIsOfferedAgain) {
    standAt(STEP_CITY_RETURN, 7, 51);
    give("mBasicInfo", "MaxMap", 100055);
    tap("SMGui01_07");
    follow(), follow();
    pass(.5);
    EXPECT_EQ(fingered(), "SMGui0109_02");
    tap("暂不回城");
    pass(.5);
    EXPECT_EQ(fingered(), "SMGui30_01");
    tap("SMGui0107_02");
    pass(.5);
    EXPECT_EQ(fingered(), "SMGui0107_01");
}

TEST_F(Guide, APlayerBelowTheReturnStageIsLedToHeroLevels) {
    standAt(STEP_CITY_RETURN, 7, 95);
    give("mBasicInfo", "MaxMap", 100050);
    tap("SMGui01_07");
    until("大军退到了第50关之前");
    follow(), pass(1);
    EXPECT_EQ(fingered(), "SMGui0107_02");
    give("mBasicInfo", "MaxMap", 100051);
    checkTeamStrength();
    pass(1);
    EXPECT_EQ(fingered(), "SMGui01_07");
}

TEST_F(Guide, ThePopupShowsTheTappedTaskAndWaitsForTheStage) {
    standAt(STEP_GUARD_BOSS, 5, 30);
    tap("SMGui01_07");
    pass(.5);
    EXPECT_EQ(guideTable->currStep, 0);
    EXPECT_FALSE(director().scene()->child<Button>("go")->enabled);
    tap("招贤纳士");
    pass(.5);
    EXPECT_TRUE(sees("免费招募两位武将") && sees("已领取")) << screen();

    tap("首战守将");
    give("mBasicInfo", "HistoryMaxMap", 100031);
    tap("前往");
    EXPECT_TRUE(GuideTipTable->hasReceived && !guideTipIsOpen());
}

TEST_F(Guide, ASaveBehindTheGuideHasOnlyTheBoxesLeft) {
    standAt(STEP_GUIDE_OVER, 0, 1);
    EXPECT_TRUE(getCurrentGuideTaskTable()->isGet);
    tap("SMGui01_07");
    pass(.5);
    tap("SMHelp03_03");
    pass(.5);
    for (int box = 1; box <= 4; ++box) {
        EXPECT_TRUE(sees("完成全部任务"));
        tap("SMHelp09_01", 5 - box);  // the last button also claims the next reward box
        if (box == 4) until("获得新武将"), pass(2), driver.back();
        pass(8);
        if (box == 1) {
            EXPECT_EQ(basic().Gold, 50);
            EXPECT_GE(heldCount(520002), 5);  // won stages drop some of these goods, too
        }
    }
    EXPECT_EQ(basic().Gold, 650);
    EXPECT_FALSE(sees("完成全部任务"));
}

}  // namespace
