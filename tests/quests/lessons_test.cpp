// Tests the lessons that teach new players the town. Each begins at its stage of the campaign. Also tests the finger
// that points to buttons, the story's dialogues and the stored progress.
#include "battle/rules/world.h"
#include "battle/view/battle_host.h"
#include "engine/director.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/raise_prices.h"
#include "heroes/readiness.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/town.h"
#include "items/equipment/item_mgr.h"
#include "items/goods_record.h"
#include "items/package_mgr.h"
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/map_mgr.h"
#include "modes/campaign/stage_run.h"
#include "profile/army_mgr.h"
#include "profile/cooldown.h"
#include "quests/guide/guide_switch.h"
#include "quests/guide/pointing_finger.h"
#include "quests/older/lesson_marks.h"
#include "quests/older/lesson_scripts.h"
#include "quests/older/local_progress.h"
#include "quests/older/story_bubble.h"
#include "runtime/texts.h"
#include "runtime/user_default.h"
#include "server/server.h"
#include "tests/game_test.h"
#include "ui/confirm.h"

namespace {

struct Lessons : GameTest {
    void beginLessons() {
        enterGame();
        give("mBasicInfo", "RookieStep", 0);
        GetPlayerBase().sendSetPlayerName("学徒", 1);
        pass(.2);
        ASSERT_EQ(basic().RookieStepNew, 9991000);
    }

    // Enters the town with a new player, as `./play --town` does.
    void enterTownAsNewcomer() {
        newPlayersSkipGuide = false;
        startsInTown = true;
        tap("开始游戏");
        until("进入游戏");
        tap("进入游戏");
        ASSERT_TRUE(until(storyIsTold, 60)) << screen();
    }

    void winUpTo(int64_t frontier) {
        for (int64_t key = normalFrontier(); key < frontier; ++key) win(key);
        pass(.2);
    }
    // Wins a stage of the campaign without its fight.
    void win(int64_t key) {
        give("mBasicInfo", "Stamina", 60);
        game.server->actFor(*game.server->player(g_client.GetPlayerId()), SYS_MAP, "readyGo",
                            Value::array({missionOfKey(key)}));
        GetMapMgr().sendServer("upload", Value{{"wayPoint", STAGE_KEY + key}, {"finish", true}});
        pass(.2);
        ASSERT_GT(starsOfStage(GetMapMgr().units, missionOfKey(key)), 0) << key;
    }

    static bool isOpen(const char* window) { return mGuiMgr.CheckGuiExist(window); }
    static int64_t step() { return lessonTable->currRookieStep; }
    static std::string fingered() { return fingeredButton() ? fingeredButton()->name : ""; }
    static const CardRecord& firstHero() { return *GetCardMgr().GetIsCardExist(LESSON_FIRST_HERO); }

    // Taps where the finger's tip is. A tap on the button itself would also work if the finger pointed beside it.
    void tapWhereTheFingerIs() {
        pass(.1);
        if (!fingeredButton()) return;
        const Vec2 tip = findView<PointingFinger>()->child("tip")->toScene().apply({});
        EXPECT_TRUE((Rect{0, 0, Director::DESIGN.w, Director::DESIGN.h}.contains(tip))) << step();
        driver.touch(tip);
    }

    // Closes windows for which the lessons give no help, because the windows themselves say how to close them:
    // announcements, results, rewards, changes of a hero, the dragon soul.
    void dismiss() {
        if (driver.tap("seen") || driver.tap("goOn") || driver.tap("QVMenu0301_01")) return;
        if (sees("点击任意区域关闭") || isOpen("SMGui21") || isOpen("gui30Table.updateLayer") ||
            isOpen("gui50Table.gamelayer"))
            driver.touch({160, 30});
    }

    void follow() {
        if (storyIsTold()) driver.touch({160, 240});
        else if (fingeredButton()) tapWhereTheFingerIs();
        else dismiss(), pass(.2);
    }
    // Follows the lesson until it comes to a step. Returns false if it doesn't.
    bool followTo(int64_t wanted) {
        for (int moves = 0; moves < 400 && step() != wanted; ++moves) follow();
        return step() == wanted;
    }
    // Follows the lesson until a step is over. Returns false if it doesn't get there.
    bool followThrough(int64_t last) {
        if (!followTo(last)) return false;
        for (int moves = 0; moves < 40 && step() == last && lessonIsLeading(); ++moves) follow();
        return step() != last || !lessonIsLeading();
    }

    // Starts the next fight of the campaign, as a player does when no lesson shows the way.
    void goOnUnled() {
        if (storyIsTold() || fingeredButton() || sees("新功能开启")) return;
        for (const char* button : {"QVMenu24_01", "继续挑战", "QVMenu3503_02", "确定", "开始战斗"})
            if (driver.tap(button)) return;
        if (lessonIsLeading() || findView<BattleHost>() || normalFrontier() == 1001) return;
        if (mGuiMgr.windows.back().name == "gui21Table.gamelayer")
            open("gui22Init", missionOfKey(normalFrontier())), tap("挑战");
        else if (!driver.tap("QVMenu01_15")) driver.back();
    }

    // Opens the campaign map and returns the first step of the map's lesson. `open` would wait too long to see that
    // step.
    int64_t firstStepOnTheMap() {
        *lessonTable = {};
        openScreen("gui21Init", {});
        for (int moves = 0; moves < 20 && step() == 0; ++moves) pass(.15), driver.tap("seen");
        return step();
    }
};

TEST_F(Lessons, EachBeginsAtItsStageAndEndsByTapsWhereTheFingerIs) {
    struct Case {
        int lesson;
        int64_t frontier, first, last;
        std::function<bool()> hasTaught;
        std::function<void()> before;
    };
    auto progress = [this](int64_t mark) { return [=, this] { return basic().RookieStepNew == mark; }; };
    auto fightWith = [](size_t heroes) {
        return [=] { return gWorldData && gWorldData->currentCards[CardGroupFriend].size() == heroes; };
    };
    auto opened = [](const char* window) { return [=] { return isOpen(window); }; };
    auto weapon = [] { return *GetItemMgr().getUnit(firstHero().ItemID[0]); };
    // clang-format off
    const Case CASES[] = {
        {1,  1002, 9991000,  9991004,  fightWith(1)},
        {2,  1003, 9991005,  9991010,  [] { return GetCardMgr().GetIsCardExist(50300005); }},
        {3,  1003, 9991011,  9991014,  fightWith(2)},
        {4,  1004, 9991015,  9991025,  [] { return firstHero().Quality == 2; }},
        {5,  1005, 9991027,  9991034,  [] { return GetCardMgr().GetFlag()->Level == 1; }},
        {6,  1006, 9991035,  9991038,  [] { return GetMapMgr().getUnit(1005)->IsGetPve == BOX_CLAIMED; }},
        {7,  1007, 9991039,  9991043,  fightWith(3)},
        {8,  1008, 9991044,  9991049,  progress(9991046)},
        {9,  1011, 9991050,  9991061,  [] { return firstHero().DataID == 50300024; }},
        {10, 1012, 9991062,  9991071,  progress(9991062)},
        {11, 1014, 9991072,  9991081,  [] { return firstHero().SkillLv[0] == 3; }},
        {12, 1015, 9991082,  9991082,  opened("gui21Table.gamelayer")},
        {13, 1017, 9991083,  9991099,  progress(9991094)},
        {14, 1018, 99910991, 99910993, fightWith(3)},
        {15, 1019, 9991100,  9991116,  [this] { return basic().RookieStepNew == 9991111 && GetCooldownMgr().GetCoolDownInfoByID(COOL_DUNGEON_CUT_TIME); }},
        {16, 1021, 9991117,  9991121,  fightWith(3)},
        {16, 1021, 9991122,  9991133,  [=] { return weapon().Quality == 1; }, [this] { win(2001); }},
        {17, 1022, 9991134,  9991141,  [this] { return basic().rank > 0; }},
        {18, 1025, 9991142,  9991144,  progress(9991144)},
        {19, 1028, 99911441, 9991147,  [=] { return isOpen("gui50Table.gamelayer") && UpEnsignSatisfied(); }},
        {20, 1031, 9991148,  9991150,  [this] { return firstStepOnTheMap() == 0; }},
        {21, 1034, 9991151,  9991153,  [] { return GetRookieLocal() == 9991151; }},
    };
    // clang-format on
    beginLessons();
    for (const Case& one : CASES) {
        SCOPED_TRACE("lesson " + std::to_string(one.lesson));
        winUpTo(one.frontier);
        if (one.before) one.before();
        ASSERT_EQ(firstStepOnTheMap(), one.first) << screen();
        ASSERT_TRUE(followThrough(one.last)) << "stands at " << step() << screen();
        ASSERT_TRUE(until(one.hasTaught, 10)) << screen();
        pass(3);
    }
}

// A player who has spent or raised something before the town's lessons teach it.
struct OddPupil {
    const char* name;
    void (*live)(ServerPlayer& player);
};
std::vector<CardRecord*> heroesOfPupil(ServerPlayer& player) {
    std::vector<CardRecord*> heroes;
    for (auto& [uuid, hero] : player.cards.all())
        if (CheckIsCard(hero.DataID)) heroes.push_back(&player.cards[uuid]);
    return heroes;
}
const OddPupil ODD_PUPILS[] = {
    {"HasSpentEverything",
     [](ServerPlayer& player) {
         for (auto what : {&BasicRecord::Money, &BasicRecord::Gold, &BasicRecord::Stamina, &BasicRecord::SkillPoint})
             *player.basic.*what = 0;
         for (auto& [goods, held] : player.goods.all()) player.goods[goods].Count = 0;
     }},
    {"HasCoinsForOneSkillLevel", [](ServerPlayer& player) { player.basic->Money = 20; }},
    {"HasRaisedTheHeroesAlready",
     [](ServerPlayer& player) {
         for (CardRecord* hero : heroesOfPupil(player)) {
             hero->Quality = std::max<int64_t>(hero->Quality, 2);
             hero->SkillLv[0] = hero->Level = std::max<int64_t>(hero->Level, 40);
             if (!isTopStar(hero->DataID)) hero->DataID += 100000;
         }
         player.cards[1002].Level = 5;
     }},
    {"HasSentAllHeroesToTheFirstDungeon",
     [](ServerPlayer& player) {
         player.dungeons[1002].CardID = {};
         for (size_t n = 0; CardRecord * hero : heroesOfPupil(player))
             if (n < 4) player.dungeons[1001].CardID[n++] = hero->UUID;
     }},
    {"HasAnEmptyLineUpAndManyHeroes",
     [](ServerPlayer& player) {
         player.armies[ArmyType_Campaign].CardID = {};
         if (heroesOfPupil(player).size() > 1) return;
         for (int hero = 50300006; hero < 50300020; ++hero)
             if (Repository.Card[hero]) player.addCard(hero);
     }},
};
struct LessonsOfAnOddPupil : Lessons, testing::WithParamInterface<OddPupil> {};

// A lesson ends with its last step and its fight. So every tap at the finger's tip must have worked.
TEST_P(LessonsOfAnOddPupil, LeadOnToEachFight) {
    beginLessons();
    for (int64_t frontier :
         {1002, 1003, 1004, 1005, 1006, 1007, 1008, 1011, 1012, 1014, 1017, 1018, 1019, 1021, 1022, 1025, 1028})
        for (bool again : {false, true}) {
            SCOPED_TRACE(std::to_string(frontier) + (again ? " again" : ""));
            winUpTo(frontier);
            if (frontier == ELITE_OPENS && again) win(2001);
            GetParam().live(*game.server->player(game.server->lastPlayer()));
            game.server->keep();
            driver.hearOfGift();
            pass(.2);
            firstStepOnTheMap();
            EXPECT_FALSE(findView<BattleHost>());
            for (double idle = 0; idle < 9 && !findView<BattleHost>(); idle += .2) {
                if (storyIsTold() || fingeredButton()) idle = 0;
                follow();
            }
            if (findView<BattleHost>() || step() == 0) continue;
            const LessonStep& last = RookieStepNew().at(step());
            EXPECT_FALSE(lessonIsLeading()) << "waits at " << step() << screen();
            EXPECT_TRUE(last.next == 0 && last.finger->control.button != "start") << step() << screen();
        }
}
INSTANTIATE_TEST_SUITE_P(Lives, LessonsOfAnOddPupil, testing::ValuesIn(ODD_PUPILS),
                         [](auto& pupil) { return std::string(pupil.param.name); });

// The player fights real fights, but casts no stunt by hand and raises only what the lessons teach.
TEST_F(Lessons, LeadFromTheOpeningToTheLastFightByThemselves) {
    enterTownAsNewcomer();
    for (int moves = 0; moves < 8000 && step() != 9991153; ++moves) {
        ASSERT_FALSE(sees("战斗失败")) << normalFrontier();
        if (storyIsTold() || fingeredButton()) follow();
        else dismiss(), pass(3), goOnUnled();
    }
    EXPECT_EQ(normalFrontier(), LAST_LESSON_STAGE) << step() << screen();
    EXPECT_EQ(basic().RookieStepNew, MARK_MONTH_CARD_SEEN);
    EXPECT_GT(basic().rank, 0);
    EXPECT_EQ(GetCardMgr().GetAllCardsInfo({}).owned.size(), 4u) << "and none twice";
    EXPECT_LT(GetArmyMgr().getUnit(ArmyType_Campaign)->ChangedFlag, 0) << "the lessons have chosen the heroes";
}

TEST_F(Lessons, APlayerWhoLeavesTheFirstFightIsLedBackToIt) {
    enterTownAsNewcomer();
    for (int moves = 0; moves < 100 && !sees("手动"); ++moves) follow();
    tap("pause");
    tap("退出战斗");
    pass(3);
    EXPECT_FALSE(storyIsTold());
    EXPECT_EQ(fingered(), "fight");
    tapWhereTheFingerIs();  // if the opening film played again, this tap would have no effect
    pass(1);
    EXPECT_TRUE(sees("黄巾遍野") && sees("挑战")) << screen();

    game.reopen(5);
    until("开始游戏");
    tap("开始游戏");
    ASSERT_TRUE(until([] { return fingeredButton() != nullptr; }, 5)) << screen();
    EXPECT_EQ(fingeredButton()->handler, "QVMenu01_15");
    tapWhereTheFingerIs();
    EXPECT_TRUE(until([] { return fingered() == "fight"; }, 5)) << screen();
}

TEST_F(Lessons, GoOnAfterTheGameWasClosed) {
    struct Case {
        int64_t frontier, left;
        std::string way;  // the button to which the finger leads after the login
        int64_t goesOn;
    };
    const std::string toMap = "QVMenu01_15", toDungeons = "building11";
    const Case CASES[] = {
        {1002, 9991004, toMap, 9991000},        {1003, 9991008, "building3", 9991008},
        {1005, 9991029, "building5", 9991029},  {1017, 9991088, toDungeons, 9991085},
        {1017, 9991092, toDungeons, 9991092},   {1017, 9991096, toMap, 9991097},
        {1019, 99911011, toDungeons, 99911011}, {1019, 9991104, toDungeons, 9991102},
        {1022, 9991138, "building6", 9991137},
    };
    beginLessons();
    for (auto [frontier, left, way, goesOn] : CASES) {
        SCOPED_TRACE(std::to_string(frontier) + " left at " + std::to_string(left));
        winUpTo(frontier);
        firstStepOnTheMap();
        ASSERT_TRUE(followTo(left)) << step() << screen();
        game.reopen(5);
        until("开始游戏");
        tap("开始游戏");
        ASSERT_TRUE(until([] { return fingeredButton() != nullptr; })) << screen();
        EXPECT_EQ(way == toMap ? fingeredButton()->handler : fingered(), way);
        EXPECT_EQ(step(), 0);
        tapWhereTheFingerIs();
        EXPECT_TRUE(until([&] { return step() == goesOn; }, 5)) << step() << screen();
    }
}

TEST_F(Lessons, TheOpeningPausesTwiceAndNothingCanBeTouchedMeanwhile) {
    enterTownAsNewcomer();
    auto pausesFor = [this](double seconds) {
        driver.followGuide();
        pass(.1);
        EXPECT_FALSE(driver.tap("QVMenu01_17") || driver.tap("QVMenu01_15"));
        pass(seconds - .6);
        EXPECT_FALSE(lessonIsLeading());
        return until(lessonIsLeading, 1);
    };
    EXPECT_TRUE(pausesFor(4));
    EXPECT_TRUE(pausesFor(6));
    pass(.2);
    EXPECT_EQ(fingered(), "building11");
}

TEST_F(Lessons, APlayerOfTheTownStaysThereUntilTheyChooseTheMainScreen) {
    enterTownAsNewcomer();
    const std::string name = GetPlayerBase().GetPlayerName();
    EXPECT_FALSE(name.empty());
    EXPECT_EQ(basic().RookieStep, 0);
    EXPECT_EQ(basic().RookieStepNew, MARK_NAMED);
    GetPlayerBase().sendSetPlayerName("学徒");
    pass(.2);
    EXPECT_EQ(basic().RookieStep, 0) << "another name isn't another beginning";

    winUpTo(1003);
    game.reopen(5);
    until("开始游戏");
    startsInTown = false;
    tap("开始游戏");
    ASSERT_TRUE(until([] { return bool(gui01_Table->gameLayer); })) << "the player goes on in the town" << screen();
    pass(2);
    tap("行军");
    tap("取消");
    EXPECT_EQ(basic().RookieStep, 0);
    tap("行军");
    tap("确定");
    ASSERT_TRUE(until([] { return SMGui01_Table->gameLayer && SMGui01_Table->gameLayer->onScreen(); }));
    EXPECT_EQ(basic().RookieStep, STEP_FIRST_STUNT);
    EXPECT_EQ(GetCardMgr().GetFlag()->Level, 1) << "only this step wakes the dragon soul";
    EXPECT_TRUE(SMGui01_Table->gameLayer->child("toTown")->visible);
}

TEST_F(Lessons, APlayerFromTheMainScreenIsWelcomedOnceAndKeepsTheGuide) {
    enterGame();
    EXPECT_FALSE(SMGui01_Table->gameLayer->child("toTown")->visible);
    newPlayersSkipGuide = false;
    give("mBasicInfo", "RookieStep", STEP_RECRUIT);
    open("gui01_init");
    EXPECT_TRUE(until(storyIsTold, 2));
    driver.followGuide();
    EXPECT_FALSE(storyIsTold());
    tap("行军");
    ASSERT_TRUE(until([] { return SMGui01_Table->gameLayer && SMGui01_Table->gameLayer->onScreen(); }));
    tap("toTown");
    pass(2);
    EXPECT_TRUE(gui01_Table->gameLayer);
    EXPECT_FALSE(storyIsTold());
    EXPECT_EQ(basic().RookieStep, STEP_RECRUIT);

    open("gui35Init");
    EXPECT_TRUE(sees("行军回城时升级") && !sees("EXP:")) << "experience doesn't raise this player";
}

TEST_F(Lessons, EveryStepLeadsToAStepAndHasItsWords) {
    EXPECT_EQ(RookieStepNew().size(), 165u);
    for (auto& [id, one] : RookieStepNew()) {
        EXPECT_TRUE(!one.next || RookieStepNew().contains(one.next)) << id;
        for (auto& detour : one.detours) EXPECT_TRUE(RookieStepNew().contains(detour.step)) << id;
        EXPECT_TRUE(!one.dialogue || !textLines("story", one.dialogue).empty()) << id;
    }
}

TEST_F(Lessons, APlayerPastTheLiveGuideSeesNoLessonAndKeepsTheFormation) {
    enterGame();
    for (int64_t frontier : {1001, 1002, 1003, 1005, 1008}) {
        winUpTo(frontier);
        EXPECT_EQ(firstStepOnTheMap(), 0) << frontier;
        EXPECT_FALSE(director().scene()->find("feature"));
        EXPECT_FALSE(heroesOfLineUp(ArmyType_Campaign).empty());
    }
    EXPECT_FALSE(RunGuideStep(9991000));
    EXPECT_EQ(basic().RookieStepNew, 0);
    EXPECT_EQ(basic().RoleLV, 1) << "a player without lessons doesn't get their gifts";
}

TEST_F(Lessons, TheFingerBlocksOtherButtonsAndTheReturnKey) {
    beginLessons();
    winUpTo(1002);
    firstStepOnTheMap();
    driver.back();
    EXPECT_TRUE(storyIsTold());
    ASSERT_TRUE(followTo(9991002));
    pass(.5);
    driver.back();
    EXPECT_FALSE(driver.tap("closeMode"));
    RunRookieAtferMn();
    EXPECT_EQ(fingered(), "challenge") << "only the button at which the finger points works";
    EXPECT_EQ(step(), 9991002);
}

// The next button comes up where the last one was, so a double click could press both.
TEST_F(Lessons, ADoubleClickWhereTheFingerIsPressesOneControl) {
    beginLessons();
    winUpTo(1004);
    firstStepOnTheMap();
    ASSERT_TRUE(followTo(9991019));
    pass(.5);
    ASSERT_EQ(fingered(), "strengthen") << screen();
    tapWhereTheFingerIs(), tapWhereTheFingerIs();
    EXPECT_EQ(fingered(), "raise");
    pass(.3);
    tapWhereTheFingerIs();
    EXPECT_NE(fingered(), "raise");
}

TEST_F(Lessons, ARefusedSkillLevelFreesThePlayer) {
    beginLessons();
    winUpTo(1014);
    firstStepOnTheMap();
    ASSERT_TRUE(followTo(9991076));
    give("mBasicInfo", "Money", 0);
    tapWhereTheFingerIs();
    EXPECT_FALSE(lessonIsLeading());
    driver.back(), driver.back();
    EXPECT_FALSE(isOpen("gui30Table.gamelayer"));
}

TEST_F(Lessons, TheDungeonWaitsOnlyWhileItsLessonRuns) {
    beginLessons();
    winUpTo(1017);
    firstStepOnTheMap();
    ASSERT_TRUE(followTo(9991085));
    EXPECT_TRUE(lessonHoldsDungeon(1001));
    open("gui21Init");
    EXPECT_FALSE(lessonHoldsDungeon(1001));

    ASSERT_TRUE(followTo(9991092));
    pass(1);
    for (int taps = 0; taps < 4; ++taps) tapWhereTheFingerIs();
    EXPECT_EQ(GetDungeon().tapsOn(1001).seconds, 20) << "an eighth of 40 seconds each";
    EXPECT_TRUE(until([] { return step() == 9991093; }, 25));
}

TEST_F(Lessons, AFeatureIsAnnouncedAgainOnlyAfterTheProgressIsReset) {
    beginLessons();
    winUpTo(1024);
    auto announced = [this] { return open("gui21Init"), pass(3), driver.tap("seen"); };
    EXPECT_TRUE(announced());
    EXPECT_FALSE(announced());
    SaveRookieLocal(9991148);
    EXPECT_EQ(GetRookieLocal(), 9991148) << "the server's smaller step lowers nothing";

    give("mBasicInfo", "RookieStepNew", 0);
    EXPECT_EQ(GetRookieLocal(), 0);
    EXPECT_TRUE(announced());
    GetRookieLocal();
    EXPECT_FALSE(announced()) << "the progress was reset only once";
}

TEST_F(Lessons, TheMapPreparesABeginnersFightsAndLineUp) {
    beginLessons();
    EXPECT_EQ(firstStepOnTheMap(), 9991001);
    EXPECT_FALSE(LuaUserDefault.getBoolForKey("isAutoCombat", true));
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("speedUp"), 1);
    EXPECT_TRUE(director().scene()->find("feature"));

    winUpTo(1004);
    firstStepOnTheMap();
    EXPECT_TRUE(LuaUserDefault.getBoolForKey("isAutoCombat")) << "the player has learnt about automatic fights";

    winUpTo(1009);
    const auto before = heroesOfLineUp(ArmyType_Campaign);
    firstStepOnTheMap();
    EXPECT_EQ(heroesOfLineUp(ArmyType_Campaign), before) << "the player has never drawn a hero";
    GetPackageMgr().sendLuckyDraw("gold", 1);
    pass(.2);
    firstStepOnTheMap();
    EXPECT_EQ(heroesOfLineUp(ArmyType_Campaign).size(), 3u);
}

TEST_F(Lessons, ATapCompletesALineAndTheNextLeadsOn) {
    beginLessons();
    int ends = 0;
    ShowDialogTips(20004, [&] { ++ends; }, {.lastLine = 2});
    pass(.2);
    EXPECT_FALSE(sees("恐怕吃力"));
    driver.touch({160, 240});
    EXPECT_TRUE(sees("恐怕吃力"));
    driver.touch({160, 240});
    until("城里可还有能战之人？", 2);
    driver.touch({160, 240});
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(storyIsTold());

    ShowDialogTips(29999, [&] { ++ends; });
    EXPECT_EQ(ends, 2) << "one without words is over at once";
    ShowDialogTips(20009, [&] { ends = -1; }, {.seconds = 1});
    closeStoryBubble();
    pass(2);
    EXPECT_EQ(ends, 2) << "the closed bubble's timer has ended, too";
}

}  // namespace
