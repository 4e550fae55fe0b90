// The match-3 mode for a beginner: the opening story, the lessons, and the dialogues on the map.
#include "app/tour.h"
#include "engine/director.h"
#include "engine/files.h"
#include "engine/picture_check.h"
#include "items/package_mgr.h"
#include "profile/cooldown.h"
#include "puzzle/map/map_screen.h"
#include "puzzle/progress.h"
#include "puzzle/tutorial/level_lesson.h"
#include "puzzle/tutorial/story.h"
#include "quests/guide/guide_switch.h"
#include "runtime/text.h"
#include "runtime/user_default.h"
#include "tests/puzzle/puzzle_game_test.h"

namespace puzzle {

class PuzzleTutorial : public PuzzleGameTest {
protected:
    explicit PuzzleTutorial(Size pixels = {640, 960}) : PuzzleGameTest(pixels) { newPlayersSkipGuide = false; }

    void closeNameDialog() {
        takeProposedName();
        until("第一回");
    }
    void enterFirstLevel() {
        closeNameDialog();
        tap("跳过");
        ASSERT_TRUE(until([] { return bool(findView<LevelScreen>()); }, 1));
    }
    void standOnMapAt(int64_t wayPoint) {
        enterFirstLevel();
        give("mBasicInfo", "MaxMap", wayPoint);
        give("mBasicInfo", "Money", 0);
        open("gui27Init");
        until("每日签到");
        tap("XCmenuhomepageSelector23_02");
        pass(1);
    }

    void drag(int from, int to) {
        const auto place = [](int key) { return level().toScene().apply(getPointByColRow(getRowCol(key))); };
        driver.drag(place(from), place(to));
    }
    void follow() {
        ASSERT_TRUE(driver.untilGuided(30)) << screen();
        for (const std::string& flaw : pictureFlaws()) ADD_FAILURE() << flaw;
        driver.followGuide();
    }
    // Follows the lesson as long as it covers the screen, and returns how many steps it had.
    int followLesson() {
        int steps = 0;
        for (; checkIsRookieStep() && steps < 20; ++steps) {
            follow();
            until([] { return awaitedGesture() || level().isAtRest(); });
        }
        return steps;
    }
    bool makeAMove() {
        const int before = level().combat.step;
        const Hint hint = FindOne(level().combat).back();
        drag(keyOf(hint.a), keyOf(hint.b));
        return level().combat.step == before + 1;
    }
};

// ---- The opening story of the match-3 mode

TEST_F(PuzzleTutorial, FourScenesLeadIntoTheFirstLevelAndOnlyTheLastWaitsForATap) {
    closeNameDialog();
    std::map<std::string, double> shown;  // the seconds for which each text is on the screen
    for (; !sees("第四回") && shown["跳过"] < 60; pass(.1))
        for (const std::string& text : driver.texts()) shown[text] += .1;
    EXPECT_GT(shown.size(), 10u);
    for (const auto& [text, seconds] : shown)
        EXPECT_GE(seconds, .5 + .15 * double(str2tab(text).size())) << text << " can't be read";
    driver.touch(BOARD_MIDDLE);
    pass(4);
    EXPECT_FALSE(sees("渡过银河"));
    pass(20);
    EXPECT_TRUE(sees("渡过银河"));
    driver.touch(BOARD_MIDDLE);
    until("过关目标", 1);
    EXPECT_EQ(std::tuple(level().level.wayPoint, basic().Stamina), std::tuple(1001, 25));
}

TEST_F(PuzzleTutorial, QuittingDuringTheScenesLeadsToTheMapAndTheyCanBeReplayed) {
    closeNameDialog();
    pass(1);
    game.reopen(60);
    until("开始游戏");
    tap("开始游戏");
    ASSERT_TRUE(until(isMapOpen)) << screen();
    for (int replay = 0; replay < 2; ++replay) {
        open("win25_init");
        tap("剧情回顾");
        for (int picture = 0; picture < 3; ++picture) {  // a tap brings the next picture
            pass(.6);
            driver.touch(BOARD_MIDDLE);
        }
        until("第二回", 1);
        tap("跳过");
        pass(.5);
        EXPECT_TRUE(isMapOpen());
    }
    EXPECT_EQ(basic().Stamina, 30);
}

TEST_F(PuzzleTutorial, AFirstLevelThatCannotBeginLeadsToTheMap) {
    const std::function<void()> troubles[] = {
        [this] { give("mBasicInfo", "MaxMap", 1000); },  // makes the server refuse to begin the first level
        [this] { give("mBasicInfo", "MaxMap", 1001), give("mBasicInfo", "Stamina", 4); },
        [this] { give("mBasicInfo", "Stamina", 30), game.server->stop(); }};
    closeNameDialog();
    for (const auto& trouble : troubles) {
        trouble();
        ResetCGAnimation();
        CGAnimation();
        for (int scene = 0; scene < 4; ++scene) CGAnimation();
        EXPECT_TRUE(until(isMapOpen, 12)) << screen();
    }
}

TEST_F(PuzzleTutorial, TheMapOpensIfTheServerNeverAnswersTheFirstLevel) {
    closeNameDialog();
    for (int scene = 0; scene < 4; ++scene) CGAnimation();
    game.server->stop();
    pass(9);
    EXPECT_FALSE(isMapOpen());
    EXPECT_TRUE(until(isMapOpen, 2)) << screen();
}

TEST_F(PuzzleTutorial, TheSplashWaitsOnSixPagesAndEndsByItself) {
    standOnMapAt(1002);
    int ended = 0;
    playSplashAnimation(*director().scene(), [&] { ++ended; });
    for (const char* words : {"银河深处", "六族萌宠", "每逢月圆", "抓走了", "只有玉兔", "救救大家"}) {
        until("下一页", 12);
        pass(1);
        EXPECT_TRUE(sees(words)) << screen();
        tap("下一页");
    }
    EXPECT_EQ(ended, 0);
    pass(5);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(sees("渡过银河"));
}

TEST_F(PuzzleTutorial, EveryDialogueShowsOneLineATapAndThenCallsBack) {
    standOnMapAt(1002);
    std::set<int64_t> levels;
    for (bool first : {true, false})
        for (const auto& [id, lines] : first ? Dialogue_List1() : Dialogue_List2()) {
            SCOPED_TRACE(id);
            int ended = 0;
            playDialogue(id, first, [&] { ++ended; });
            for (const DialogueLine& line : lines) {
                pass(.4);
                EXPECT_TRUE(sees(line.Dialogue));
                for (const std::string& flaw : pictureFlaws()) ADD_FAILURE() << flaw;
                driver.back();
                driver.touch({160, 420});
            }
            EXPECT_EQ(ended, 0);
            if (id == 1) tap("前往任务");
            else if (MapCondition(id)) levels.insert(id);
            pass(.4);
            EXPECT_EQ(ended, 1);
        }
    EXPECT_GE(levels.size(), 20u);
}

// ---- The lessons of the match-3 levels

TEST_F(PuzzleTutorial, TheFirstLevelTakesOnlyTheSwipesThatAreShown) {
    enterFirstLevel();
    until("我是玉兔");
    driver.touch({160, 460});
    for (const auto& [from, to] : {std::pair{77, 67}, {22, 23}, {64, 63}, {62, 72}}) drag(from, to);
    driver.back();
    EXPECT_FALSE(driver.tap("menuhomepageSelectorGUI17_01") && sees("继续游戏"));
    EXPECT_EQ(level().combat.step, 0);
    drag(62, 63);
    until("上下滑动");
    drag(22, 23);
    drag(77, 67);
    until("完成这些目标");
    EXPECT_EQ(level().combat.step, 2);
    EXPECT_FALSE(makeAMove());  // the lesson's text stays for at least a second, whatever the player taps
    follow();
    EXPECT_TRUE(makeAMove());
}

TEST_F(PuzzleTutorial, AFingerThatWasOnAButtonBeforeTheLessonPressesNothing) {
    enterFirstLevel();
    const int64_t hammer = itemOf(pItemTypeHammer);
    give("mPackageMgr", "Count", 1, hammer);
    for (int64_t wayPoint : {1001, 1012})  // the first lesson begins with a text, the second one with a swipe
        for (const char* name : {"booster3", "booster2", "pause"}) {
            SCOPED_TRACE(std::to_string(wayPoint) + " " + name);
            openLevel(wayPoint, {}, 1);
            pass(.2);
            driver.touch(BOARD_MIDDLE);
            const Vec2 button = level().boosters->child(name)->boundsInScene().centre();
            director().touchBegan(0, button);
            ASSERT_TRUE(until(checkIsRookieStep));
            director().touchEnded(0, button);
            followLesson();
            EXPECT_FALSE(checkIsRookieStep());
            EXPECT_TRUE(makeAMove());
            EXPECT_EQ(GetPackageMgr().getItemCount(hammer), 1);
        }
}

TEST_F(PuzzleTutorial, TheRecordSaysWhetherAPlayerIsABeginner) {
    enterFirstLevel();
    EXPECT_EQ(getCurrStage2(), 1000);
    const std::tuple<int64_t, int64_t, bool> CASES[] = {
        {1001, 1001, false}, {0, 1001, true}, {1100, 1001, true}, {1100, 1009, false}, {1100, 1011, true}};
    for (const auto& [recorded, wayPoint, beginner] : CASES) {
        GetBasicInfo().unit.RookieStep = recorded;
        begin(wayPoint);
        EXPECT_EQ(IsInRookie2(), beginner) << recorded << " in " << wayPoint;
    }
}

TEST_F(PuzzleTutorial, ASkippedLessonLeavesTheLevelFree) {
    enterFirstLevel();
    until("跳过教学");
    tap("跳过教学");
    EXPECT_EQ(level().combat.script, nullptr);
    drag(22, 23);
    EXPECT_EQ(level().combat.step, 1);
}

class PuzzleTutorialOnATallScreen : public PuzzleTutorial {
protected:
    PuzzleTutorialOnATallScreen() : PuzzleTutorial({640, 1136}) {}
};

TEST_F(PuzzleTutorialOnATallScreen, TheTourOfTheStoryReachesItsEnd) {
    Tour tour(game);
    tour.takesPictures = false;
    EXPECT_TRUE(tour.follow(assetPath("../tours/puzzle_story.txt")));
}

TEST_F(PuzzleTutorialOnATallScreen, TheFingerLeadsThroughEveryLesson) {
    // How many steps of each level's lesson wait for the player to act. Lessons that aren't listed have one.
    const std::map<int64_t, int> STEPS{{1001, 4}, {1002, 3}, {1003, 3}, {1004, 3}, {1005, 2}, {1006, 4},
                                       {1009, 2}, {1011, 3}, {1012, 4}, {1014, 3}, {1016, 2}, {1018, 4},
                                       {1022, 3}, {1024, 5}, {1025, 2}, {1027, 2}, {1039, 2}, {1047, 2},
                                       {1057, 3}, {1121, 4}, {1181, 2}, {10002, 3}};
    enterFirstLevel();
    for (const auto& [wayPoint, lesson] : puzzleLessons()) {
        SCOPED_TRACE(wayPoint);
        std::vector<int64_t> tools;
        if (lesson.prop) tools = {propsBefore(*MapCondition(wayPoint))[size_t(lesson.prop - 1)].itemID};
        begin(wayPoint, 1, tools);
        EXPECT_EQ(followLesson(), STEPS.contains(wayPoint) ? STEPS.at(wayPoint) : 1);
        EXPECT_FALSE(checkIsRookieStep());
        EXPECT_TRUE(level().child("player")->visible);
        EXPECT_TRUE(makeAMove());
    }
}

TEST_F(PuzzleTutorial, FourLessonsAreOnlyRemindersOnceTheyWereFollowedToTheirEnd) {
    enterFirstLevel();
    for (int64_t wayPoint : {1025, 1039, 1057, 1121}) {
        SCOPED_TRACE(wayPoint);
        begin(wayPoint);
        follow();
        begin(wayPoint);
        EXPECT_GT(followLesson(), 1);
        begin(wayPoint);
        EXPECT_EQ(followLesson(), 1);
        EXPECT_EQ(std::tuple(level().combat.step, level().combat.script), std::tuple(0, nullptr));
    }
}

TEST_F(PuzzleTutorial, TheClockOfTheFirstTimedLevelWaitsForTheTap) {
    enterFirstLevel();
    begin(1021);
    pass(10);
    follow();
    EXPECT_TRUE(sees("开始!"));
    EXPECT_EQ(level().secondsLeft, level().level.gateTime);
    pass(3);
    EXPECT_LT(level().secondsLeft, level().level.gateTime - 1);
}

TEST_F(PuzzleTutorial, ABoosterLessonLendsTwoAndLeavesTheBagAlone) {
    constexpr int64_t CUBE = 110000011;
    enterFirstLevel();
    const auto belongings = [this] { return std::tuple(GetPackageMgr().getItemCount(CUBE), basic().Gold); };
    const auto before = belongings();
    begin(1011);
    EXPECT_EQ(GetPackageMgr().getTempItemCount(CUBE), 2);
    followLesson();
    EXPECT_EQ(GetPackageMgr().getTempItemCount(CUBE), 1);
    open("gui27Init");
    EXPECT_EQ(belongings(), before);
}

TEST_F(PuzzleTutorial, TheRoadsLessonFollowsItsEventsAndNeverReturnsAfterAResult) {
    enterFirstLevel();
    begin(ROAD_LEVEL);
    EXPECT_TRUE(sees("周末挑战"));
    followLesson();
    for (const char* tip : {"开启金币奖励", "额外的金币"}) {
        while (!checkIsRookieStep() && makeAMove()) until([] { return level().isAtRest(); });
        EXPECT_TRUE(sees(tip)) << screen();
        follow();
    }
    EXPECT_FALSE(findView<LevelLesson>());
    GetCooldownMgr().AddCoolDownInfo(COOL_ROOKIE_WEEKACT, COOLDOWN_DAY, 9);
    begin(ROAD_LEVEL);
    EXPECT_FALSE(findView<LevelLesson>());
    EXPECT_GT(level().combat.SWMonster->blood, 1);
}

TEST_F(PuzzleTutorial, ThePopupOfLevelNineFirstClosesOnlyByItsStartButton) {
    standOnMapAt(1009);
    open("popUpGateWayView", 1009);
    // Tries to close the popup, first before the lesson's finger appears, and again afterwards.
    for (int turn = 0; turn < 2; ++turn) {
        driver.back();
        driver.tap("XCmenuhomepageSelector27_06");
        EXPECT_TRUE(sees("消耗5点能量"));
        pass(2);
    }
    follow();
    until("过关目标", 2);
    EXPECT_TRUE(LuaUserDefault.getBoolForKey("isPropBuy1009"));
    open("gui27Init");
    open("popUpGateWayView", 1009);
    driver.back();
    EXPECT_FALSE(sees("消耗5点能量"));
}

TEST_F(PuzzleTutorial, ThePropsOfLevelsTenAndTwentyAreOfferedUntilTheyWereTaken) {
    standOnMapAt(1020);
    for (const auto& [wayPoint, followUp] : {std::pair{1010, "3步已经加上"}, {1020, "随机放在棋盘上"}}) {
        open("popUpGateWayView", wayPoint);
        until("点击继续");
        driver.touch({160, 60});
        driver.back();
        open("popUpGateWayView", wayPoint);
        follow();
        tap("XCmenuhomepageSelector27_05");
        until(followUp);
        EXPECT_EQ(basic().Money, 0);

        open("gui27Init");
        open("popUpGateWayView", wayPoint);
        EXPECT_FALSE(checkIsRookieStep() || sees("免费")) << screen();
        driver.back();
    }
}

}  // namespace puzzle
