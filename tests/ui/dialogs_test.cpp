// Tests dialogs that many features open: the ways to get a thing, the level-up window, reports to the developers,
// shared pictures and films.
#include "dialogs/feedback.h"
#include "dialogs/get_way.h"
#include "dialogs/level_up.h"
#include "dialogs/share.h"
#include "dialogs/top_bar.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/files.h"
#include "engine/widgets.h"
#include "host/data_folder.h"
#include "host/share.h"
#include "host/upload.h"
#include "modes/campaign/campaign_keys.h"
#include "profile/cooldown.h"
#include "profile/role_level.h"
#include "runtime/game_clock.h"
#include "runtime/texts.h"
#include "runtime/user_default.h"
#include "server/server.h"
#include "tests/game_test.h"
#include "ui/film.h"
#include "ui/scene.h"
#include "ui/window_stack.h"

namespace {

struct Dialogs : GameTest {
    void SetUp() override { enterGame(); }
    void back() {
        isCanUseAndroidRerturnKey = true;
        driver.back();
    }
};

TEST_F(Dialogs, TheGuideListsStagesBeforeShopsAndCountsAnew) {
    ShowGetWay(500003, 3);  // the player can get these goods from two stages, two shops and a trial
    pass(.1);
    EXPECT_TRUE(sees("0/3"));
    auto texts = driver.texts();
    // Some of the main screen's rolling hints name the same places as the window.
    for (auto& rolling : textLines("hints", 2)) std::erase(texts, rolling);
    auto place = [&](const std::string& part) {
        return std::ranges::find_if(texts, [&](auto& text) { return text.find(part) != text.npos; }) - texts.begin();
    };
    EXPECT_LT(place("3-15"), place("初级商店"));
    EXPECT_LT(place("高级商店"), place("试炼台"));
    EXPECT_LT(place("试炼台"), std::ssize(texts));
    give("mPackageMgr", "Count", 2, 500003);
    pass(.1);
    pass(.1);
    EXPECT_TRUE(sees("2/3"));
    back();
}

TEST_F(Dialogs, TheCampaignsProgressIsItsOwn) {
    give("mBasicInfo", "MaxMap", 100300);
    EXPECT_EQ(getDataIDWithKey(normalFrontier()), 100101);
    give("mMapMgr", "honorPve", 2, 1006);
    EXPECT_EQ(getDataIDWithKey(normalFrontier()), 100201);
    EXPECT_EQ(getDataIDWithKey(eliteFrontier() - 1), 200101);
    EXPECT_EQ(getDataIDWithKey(1999), missionsOf(1).back());
}

TEST_F(Dialogs, MusicThatIsSwitchedOnAgainIsTheScenesOwn) {
    g_CurrMusicFileName = "QV_Title1.mp3";
    ShowBugFeedback();
    pass(.2);
    tap("music");
    EXPECT_FALSE(GetIsMusicOn());
    tap("music");
    EXPECT_EQ(currentMusic(), "QV_Title1.mp3");
}

TEST_F(Dialogs, TheTopBarCountsABuffDownBeforeTheDraw) {
    auto bar = director().scene()->add(at(loadLayout("TopBar"), {0, 426}, {0, 0}));
    give("mCooldownMgr", "EndTime", gameTime() + 250, COOL_LUCKY_MISTERY);
    showPVEBasicInfor(*bar, true);
    EXPECT_TRUE(sees("04:"));
    give("mCooldownMgr", "EndTime", gameTime() + 9000, COOL_DUNGEON_CUT_TIME_BUFF);
    give("mCooldownMgr", "Flag1", gameTime() + 3930, COOL_DUNGEON_CUT_TIME_BUFF);
    showPVEBasicInfor(*bar, true);
    EXPECT_TRUE(sees("01:05"));
    EXPECT_FALSE(bar->child("draw")->visible);
}

TEST_F(Dialogs, ALevelUpShowsTheGainOfAllNewLevels) {
    give("mBasicInfo", "RoleLV", 2);
    showPlayerLvUp();
    pass(1);
    EXPECT_FALSE(sees("体力上限")) << "only the town asks for stamina";
    tap("确定");
    give("mBasicInfo", "RoleLV", 5);  // a lesson has raised the role level without showing the window for that
    open("gui01_init");
    give("mBasicInfo", "Stamina", 100);
    give("mBasicInfo", "RoleLV", 7);
    showPlayerLvUp(50400025);
    pass(.2);
    back();
    pass(1);
    EXPECT_TRUE(sees("主公等级"));  // a tap doesn't close the level-up window while it opens
    const int64_t granted = RoleLvUpExpend(6).grant + RoleLvUpExpend(7).grant;
    EXPECT_TRUE(sees(std::to_string(100 - granted)));
    back();
    pass(.5);
    EXPECT_FALSE(sees("主公等级"));
    EXPECT_TRUE(sees("诸葛亮"));
}

TEST_F(Dialogs, AReportThatDoesNotArriveKeepsItsText) {
    UpLoadUrl.clear();
    ShowBugFeedback(true);
    pass(.1);
    tap("提交");
    EXPECT_TRUE(sees("请点击文字区域输入建议"));
    pass(1);
    driver.touch({160, 230});
    driver.type("背包太小");
    tap("提交");
    EXPECT_TRUE(sees("提交失败"));
    EXPECT_TRUE(sees("背包太小"));
    UpLoadUrl = game.server->web.url() + REPORT_PATH;
    pass(1);
    tap("问题反馈");
    tap("提交");
    pass(.2);
    EXPECT_TRUE(sees("提交成功"));
    EXPECT_FALSE(sees("背包太小"));
    const std::string kept = readFile(dataPath("reports/1.txt")).value_or("");
    EXPECT_NE(kept.find("背包太小"), kept.npos);
    EXPECT_TRUE(readFile(dataPath("reports/1.data")));
}

TEST_F(Dialogs, ASharedPictureIsPaidOnceADay) {
    const int64_t before = basic().Gold;
    const size_t sharedBefore = sharedPictures().size();
    for (int i = 0; i < 2; ++i) {
        shareWeiXin({}, 2);
        pass(1.1);
    }
    ASSERT_EQ(sharedPictures().size(), sharedBefore + 2);
    EXPECT_TRUE(std::filesystem::exists(sharedPictures().back().file));
    EXPECT_EQ(basic().Gold, before + 20);
}

TEST_F(Dialogs, AFilmEndsByItselfOrByItsCorner) {
    int ended = 0;
    playeCGAnimationCallback.fill(*director().scene(), [&] { ++ended; });
    playeCGAnimation("animCG1.mp4");
    pass(1);
    driver.touch({100, 100});
    EXPECT_EQ(ended, 0);
    driver.touch({300, 460});
    EXPECT_EQ(ended, 1);
    playeCGAnimation("animCG1.mp4");
    pass(19);
    EXPECT_EQ(ended, 2);
}

}  // namespace
