// Tests the window stack and the shared dialogs, messages and overlays.
#include "ui/window_stack.h"

#include "dialogs/strength_change.h"
#include "dialogs/tooltip.h"
#include "dialogs/waiting.h"
#include "engine/director.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "engine/markup.h"
#include "host/clock.h"
#include "runtime/game_clock.h"
#include "tests/game_test.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"

namespace {

// A stack of windows named a, b, c … from the bottom. A window that closes leaves the stack, and its name is added to
// `closed`.
struct WindowStack : testing::Test {
    GuiMgr stack;
    std::string closed;
    std::vector<NodePtr> nodes;

    void push(const std::string& name, bool closable = true, bool canClose = true, bool visible = true) {
        nodes.push_back(make<Node>());
        nodes.back()->visible = visible;
        auto close = [=, this] {
            closed += name;
            stack.pop(name);
        };
        stack.push(name, nodes.back(), closable ? std::function<void()>(close) : nullptr, canClose);
    }
};

TEST_F(WindowStack, TheReturnKeyClosesTheFirstVisibleWindowThatMayClose) {
    push("a");
    push("b");
    push("c", true, true, false);
    stack.popTopGui();
    EXPECT_EQ(closed, "b");  // the return key closes window b, because window c is hidden
    push("d", true, false);
    stack.popTopGui();
    EXPECT_EQ(closed, "b");  // the return key closes nothing, because window d may not close yet
    stack.setIsCanClose("d");
    stack.popTopGui();
    EXPECT_EQ(closed, "bd");
    push("e", false);
    stack.popTopGui();
    EXPECT_EQ(closed, "bd");  // the return key doesn't close window e, which only its owner closes
}

TEST_F(WindowStack, ReturnsToAWindowAndCallsBackIfAllAboveItCouldClose) {
    int calls = 0;
    auto count = [&] { ++calls; };
    push("a");
    stack.popToGui("a", count);
    EXPECT_EQ(calls, 1);  // window a is already at the top, so the callback runs at once
    push("b");
    push("c");
    push("d");
    stack.popToGui("b", count);
    EXPECT_EQ(closed, "dc");
    EXPECT_EQ(calls, 2);
    push("e", true, false);
    push("f");
    stack.popToGui("a", count);
    EXPECT_EQ(closed, "dcf");  // window e may not close, so the stack doesn't return to window a
    EXPECT_EQ(calls, 2);
    stack.popToGui("gone", count);
    EXPECT_EQ(calls, 2);
}

TEST_F(WindowStack, ActsOnTheUpperOfTwoWindowsWithOneName) {
    push("a");
    push("x");
    push("b");
    push("x");
    stack.pop("x");
    ASSERT_EQ(stack.size(), 3);
    EXPECT_EQ(stack.windows[1].name, "x");
    stack.pop("none");
    EXPECT_EQ(stack.size(), 3);
}

struct Windows : GameTest {
    std::string answers;
    std::function<void()> note(const std::string& answer) {
        return [=, this] { answers += answer; };
    }
    void back() {
        isCanUseAndroidRerturnKey = true;
        driver.back();
    }
};

TEST(Paper, ItsPavilionStandsAboveTheTextAndIsHiddenWithoutRoom) {
    auto layout = make<Layout>();
    layout->read(Markup("case", R"(<layer><window name="body" title="排行" at="160,240" size="300x400">
        <table at="150,200" size="280x300"/> <label at="150,25" text="尚未上榜"/></window></layer>)"),
                 "");
    Node& body = *layout->child("body");
    const Node& paper = *body.children().front();
    const Node& pavilion = *paper.children().back();
    EXPECT_DOUBLE_EQ(paper.position.y + pavilion.position.y, 50);
    stretchWindow(body, 200, -150);
    EXPECT_FALSE(pavilion.visible);
    stretchWindow(body, 200, 150);
    EXPECT_TRUE(pavilion.visible);
}

TEST_F(Windows, AQuestionIsAnsweredOnceAndByTheReturnKeyWithNo) {
    showEnterTip("甲?", note("no"), note("first"));
    showEnterTip("乙?", note("no"), note("yes"));  // replaces the first question, which gets no answer
    pass(.3);
    EXPECT_FALSE(sees("甲?"));
    tap("确定");
    EXPECT_EQ(answers, "yes");
    showEnterTip("丙?", note("no"), note("yes"));
    pass(.3);
    back();
    EXPECT_EQ(answers, "yesno");
    ShowJustTip("丁", note("ok"));
    pass(.3);
    back();
    EXPECT_EQ(answers, "yesnook");
    EXPECT_FALSE(EnterTip);
}

TEST_F(Windows, TheAnswerOfATwoButtonTipMayAskAgain) {
    showTip02("第一问", [&] { showTip02("第二问", note("done")); });
    pass(.3);
    tap("确定");
    pass(.3);
    EXPECT_TRUE(sees("第二问"));
    tap("确定");
    EXPECT_EQ(answers, "done");
}

TEST_F(Windows, EachMessageStandsUntilItHasBeenRead) {
    const std::string reason = "暂时无法加入该军团，您的申请已存在或该军团已经解散", gain = "获得钻石50个";
    showTip("购买成功");
    showCommonRewardTips({}, 2, 50);
    for (int taps = 0; taps < 3; ++taps) showTip(reason);
    pass(1);
    EXPECT_TRUE(sees("购买成功"));
    EXPECT_EQ(std::ranges::count(driver.texts(), reason), 1);
    pass(.4);
    EXPECT_TRUE(sees(gain) && !sees("购买成功")) << screen();
    pass(2.6);  // 25 characters, some seven a second
    EXPECT_TRUE(sees(reason) && !sees(gain)) << screen();
    pass(1);
    EXPECT_FALSE(sees(reason));

    // Hasty taps on many locked things show the last three reasons.
    for (int tap = 1; tap <= 4; ++tap) showTip("通关第" + std::to_string(tap) + "关后开启"), pass(.2);
    EXPECT_TRUE(!sees("第1关") && sees("第2关") && sees("第3关") && sees("第4关")) << screen();
    pass(2);

    for (int i = 0; i < 3; ++i) showTips2("x" + std::to_string(i));
    pass(.3);
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(sees("x" + std::to_string(i)));
    pass(1);
    EXPECT_FALSE(sees("x2"));
}

TEST_F(Windows, MessagesOfAllKindsMakeRoomForEachOther) {
    std::vector<std::shared_ptr<Layout>> messages{showCommonRewardTips({}, 2, 50), showCommonRewardTips({}, 1, 7),
                                                  showTips("甲\n乙"), showTips2("x1"), showTips2("x2", 2)};
    messages[1]->position = {160, 320};
    pass(.4);
    auto plate = [&](size_t i) { return messages[i]->child("plate")->boundsInScene(); };
    for (size_t i = 0; i < messages.size(); ++i) {
        EXPECT_LT(plate(i).y + plate(i).h, Director::DESIGN.h) << i;
        for (size_t k = 0; k < i; ++k) EXPECT_FALSE(plate(i).overlaps(plate(k))) << i << " covers " << k;
    }
}

TEST_F(Windows, AMessageMovesAwayFromButtonsAndTexts) {
    enterGame();
    const auto words = director().scene()->add(at(make<Label>("军情"), {160, 292}));
    const auto news = showTips("获得新装备");
    pass(.1);
    EXPECT_FALSE(news->child("plate")->boundsInScene().overlaps(words->boundsInScene()));
    news->remove();
    const std::string reason = "需通关第90关后方可进入，主公加油！";
    auto covered = [&](const std::shared_ptr<Layout>& message) {
        std::string names;
        for (const char* name : {"mail", "friends", "codes", "settings"})
            if (message->child("plate")->boundsInScene().overlaps(director().scene()->child(name)->boundsInScene()))
                names += name;
        return names;
    };
    const auto early = showTips(reason);
    tap("菜单");
    pass(.5);
    EXPECT_EQ(covered(early), "");

    // The guide's finger keeps touches from all other buttons. The button that it points at still counts.
    director().scene()->add(make<Node>(), WINDOWS + 1)->blockTouches();
    const auto late = showTips(reason);
    pass(.2);
    EXPECT_EQ(covered(late), "");
}

TEST_F(Windows, ALongQuestionMakesItsWindowHigherInsteadOfShrinking) {
    std::string text;
    for (int i = 0; i < 15; ++i) text += "主公请三思而后行，";
    ShowGoldCostTip(text, 5, {}, note("yes"));
    pass(.3);
    const Rect words = EnterTip->child("question")->boundsInScene(), price = EnterTip->child("cost")->boundsInScene();
    EXPECT_GT(words.h, 7 * 11);
    EXPECT_FALSE(words.overlaps(price) || words.overlaps(EnterTip->child("title")->boundsInScene()));
    tap("确定");
    EXPECT_EQ(answers, "yes");
}

TEST_F(Windows, AnUrgentNoticeStandsOverTheWaitingOverlay) {
    ShowJustTip("请重新登录", note("ok"), -130);
    ShowNetWorking();
    pass(1);
    EXPECT_EQ(director().scene()->children().back(), EnterTip.lock());
    tap("确定");
    EXPECT_EQ(answers, "ok");
}

struct WideWindow : GameTest {
    WideWindow() : GameTest({1920, 1080}) {}
};

// In a wide window, tips and payments stand over the game, not over the landscape beside it.
TEST_F(WideWindow, ShowsWhatStandsAboveTheGameInItsColumn) {
    enterGame();
    const Rect column = director().scene()->boundsInScene();
    auto expectInside = [&](const Node& node) {
        const Rect box = node.boundsInScene();
        EXPECT_TRUE(box.x >= column.x && box.x + box.w <= column.x + column.w) << box.x << " " << box.w;
    };
    auto button = director().scene()->add(at(make<Button>("button.red", "按住", Size{60, 24}), {280, 240}), WINDOWS);
    checkMenuItemSelectedTableAddMenuItem(button, {"Goods", 540005});
    director().touchBegan(0, button->boundsInScene().centre());
    pass(.5);
    EXPECT_TRUE(sees("拥有0"));
    expectInside(**std::ranges::find(director().scene()->children(), Z_TOOLTIP, &Node::z));
    director().touchEnded(0, {});

    open("RechargeOrBuyMontyCard");
    expectInside(*director().overlay()->child("sheet"));
}

TEST_F(Windows, AHeldButtonShowsItsTipOrRepeats) {
    enterGame();
    give("mPackageMgr", "Count", 7, 540005);
    auto button = director().scene()->add(at(make<Button>("button.red", "按住", Size{60, 24}), {160, 440}), WINDOWS);
    auto press = [&](double seconds) {
        director().touchBegan(0, button->position);
        pass(seconds);
    };
    auto release = [&] {
        director().touchEnded(0, button->position);
        pass(.1);
    };
    checkMenuItemSelectedTableAddMenuItem(button, {"Goods", 540005});
    press(.3);
    EXPECT_FALSE(sees("拥有7"));
    pass(.15);
    EXPECT_TRUE(sees("拥有7"));
    EXPECT_FALSE(director().scene()->children().back()->boundsInScene().contains(button->position));
    release();
    EXPECT_FALSE(sees("拥有7"));

    checkMenuItemSelectedTableAddMenuItem(button, {"special", 0, note(".")});
    press(1.4);
    release();
    EXPECT_NEAR(double(answers.size()), 30, 2);
}

TEST_F(Windows, GainsFlyOneAfterTheOther) {
    // One of these three ids belongs to no item.
    ShowGetTip({160, 240}, 500, 0, {10024102, 1, 10044102}, note("landed"));
    pass(1.75);
    EXPECT_EQ(answers, "");
    pass(.25);
    EXPECT_EQ(answers, "landed");
}

TEST_F(Windows, TheStrengthRollsToItsNewValue) {
    ShowFightChangeTip(95, 95);
    EXPECT_FALSE(mGuiMgr.CheckGuiExist("SMGui09"));
    ShowFightChangeTip(120, 95);
    pass(1);
    EXPECT_FALSE(sees("-25"));
    pass(.5);
    EXPECT_TRUE(sees("95") && sees("-25"));
    pass(1);
    EXPECT_FALSE(mGuiMgr.CheckGuiExist("SMGui09"));
}

TEST_F(Windows, WaitingShowsOnlyWhenAnAnswerTakesTime) {
    ShowNetWorking();
    EXPECT_TRUE(StopShowCloseTip());
    pass(.5);
    EXPECT_FALSE(sees("正在与服务器通信"));
    pass(.5);
    EXPECT_TRUE(sees("正在与服务器通信"));
    ShowReloginTip();
    CloseNetWorking();
    EXPECT_TRUE(StopShowCloseTip());  // the overlay that waits for the new login is still there
    CloseReloginTip();
    EXPECT_FALSE(StopShowCloseTip());
}

TEST_F(Windows, AfterTwentySecondsThePlayerCanLeaveTheWait) {
    ShowNetWorking();
    pass(19.5);
    EXPECT_FALSE(sees("我们与服务器失去联系啦"));
    pass(1);
    EXPECT_TRUE(sees("我们与服务器失去联系啦"));
    tap("取消");
    pass(20);
    EXPECT_TRUE(sees("我们与服务器失去联系啦"));  // the message about the lost connection comes back
    CloseNetWorking();
    pass(.1);
    EXPECT_FALSE(sees("我们与服务器失去联系啦"));
}

TEST_F(Windows, ALostConnectionEndsWithAMessageAboutTheNetwork) {
    ShowReloginTip();
    pass(5.5);
    EXPECT_TRUE(sees("当前网络不稳定"));
    pass(2.5);
    EXPECT_FALSE(StopShowCloseTip());
}

TEST_F(Windows, AWrongClockIsCheckedAgainUntilItIsRight) {
    enterGame();
    CheckCurrentTimeAndServerTime(gameTime() - 8000);
    pass(.1);
    EXPECT_TRUE(sees("时间异常"));
    tap("重新检测");
    pass(.5);
    EXPECT_FALSE(sees("时间异常"));
}

}  // namespace
