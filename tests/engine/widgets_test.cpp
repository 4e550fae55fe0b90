// Tests buttons, lists, pages and text fields with simulated touches. No window is needed.
#include <gtest/gtest.h>

#include "engine/director.h"
#include "engine/handlers.h"
#include "engine/tap_filter.h"
#include "engine/widgets.h"

namespace {
class WidgetsTest : public testing::Test {
protected:
    NodePtr scene = make<Node>();
    std::vector<std::string> log;

    WidgetsTest() {
        director().run(scene);
        pass(1);  // so that the tap of the previous test isn't the first half of a double click
    }
    ~WidgetsTest() override { director().run(make<Node>()); }

    std::function<void()> note(const std::string& what) {
        return [=, this] { log.push_back(what); };
    }
    void pass(double seconds) {
        for (; seconds > 1e-9; seconds -= .02) director().frame(.02);
    }
    void tap(Vec2 at) {
        director().touchBegan(0, at);
        director().touchEnded(0, at);
    }
    // Drags a finger. A slow drag ends without speed; with `fling` the content keeps moving.
    void drag(Vec2 from, Vec2 to, bool fling = false, int finger = 0) {
        director().touchBegan(finger, from);
        for (int i = 1; i <= 10; ++i) {
            pass(.02);
            director().touchMoved(finger, from + (to - from) * (i / 10.));
        }
        if (!fling) pass(.2);
        director().touchEnded(finger, to);
    }
    std::vector<std::string> said() { return std::exchange(log, {}); }
    using Lines = std::vector<std::string>;
};

TEST_F(WidgetsTest, AButtonIsPressedOnlyWhereItWasTouched) {
    auto button = scene->add(at(make<Button>("button.red", "确定", Size{60, 24}), {100, 100}));
    button->onTap = note("tap");
    tap({100, 100});
    drag({100, 100}, {200, 100});
    EXPECT_EQ(said(), Lines{"tap"});

    button->onHold = note("hold");
    director().touchBegan(0, {100, 100});
    pass(.6);
    director().touchEnded(0, {100, 100});
    tap({100, 100});
    EXPECT_EQ(said(), (Lines{"hold", "tap"}));

    button->enabled = false;
    tap({100, 100});
    button->press();
    EXPECT_EQ(said(), Lines{});

    // A handler may remove the button that calls it.
    bindHandler("WidgetsTest_01", [this](Node& sender) {
        sender.remove();
        log.push_back(sender.name);
    });
    auto other = scene->add(at(make<Button>("", "", Size{60, 24}), {100, 200}));
    other->name = "close";
    other->handler = "WidgetsTest_01";
    other.reset();
    tap({100, 200});
    EXPECT_EQ(said(), Lines{"close"});
}

TEST_F(WidgetsTest, TheSecondTapOfADoubleClickPressesNothingNewAndPaysNothing) {
    auto button = scene->add(at(make<Button>("button.red", "", Size{80, 36}), {100, 100}));
    const auto tapTwice = [&] {
        pass(1);
        tap({100, 100});
        pass(.16);
        tap({103, 102});
        return said();
    };
    const auto thenSay = [&](const std::string& words) {
        return [&, words] { log.push_back(button->text()), button->setText(words); };
    };
    button->setText("升级 9999");
    button->onTap = thenSay("升级 1.2万");
    EXPECT_EQ(tapTwice(), (Lines{"升级 9999", "升级 1.2万"}));
    button->setText("免费");
    button->onTap = thenSay("288");
    EXPECT_EQ(tapTwice(), Lines{"免费"});
    EXPECT_EQ(tapTwice(), (Lines{"288", "288"}));

    // The first tap on a free button asks the server. The second tap comes before the answer, which shows a price on
    // the button. A third tap right after the answer must not press the button.
    button->setText("免费");
    button->onTap = [&] {
        auto wait = scene->add(make<Node>());
        wait->blockTouches();
        wait->after(.2, [&, wait = wait.get()] { wait->remove(), thenSay("288")(); });
    };
    EXPECT_EQ(tapTwice(), Lines{});
    pass(.2);
    tap({100, 100});
    EXPECT_EQ(said(), Lines{"免费"});

    // A window opens under the finger. The second tap of a double click must not press the window's button there, but a
    // tap at another place must work.
    button->onTap = [&] {
        log.push_back("open");
        scene->add(at(make<Button>("button.red", "购买", Size{80, 36}), {100, 100}))->onTap = note("pay");
        scene->add(at(make<Button>("button.sand", "取消", Size{80, 36}), {180, 100}))->onTap = note("leave");
    };
    EXPECT_EQ(tapTwice(), Lines{"open"});
    tap({150, 100});
    EXPECT_EQ(said(), Lines{"leave"});
    EXPECT_EQ(tapTwice(), (Lines{"pay", "pay"}));

    // After a purchase the next item moves into the same row.
    auto row = scene->add(make<Node>());
    row->size = {300, 46};
    auto name = row->add(at(make<Label>("长戟 X9"), {40, 20}));
    auto buy = row->add(at(make<Button>("button.red", "购买", Size{80, 36}), {250, 20}));
    const auto twiceOnIt = [&] {
        pass(1);
        for (int half = 0; half < 2; ++half) tap({250, 20}), pass(.1);
        return said();
    };
    const auto buyTwice = [&](const std::string& next) {
        buy->onTap = [&, next] { log.push_back(name->text), name->set(next); };
        return twiceOnIt();
    };
    EXPECT_EQ(buyTwice("长戟 X8"), (Lines{"长戟 X9", "长戟 X8"}));
    EXPECT_EQ(buyTwice("战盔"), Lines{"长戟 X8"});

    // A button counts as changed if it offers something else than at the first tap. New buttons beside it, or a number
    // that flies up from it, change nothing. Turning a switch does.
    buy->onTap = [&] {
        log.push_back("raise");
        row->add(at(make<Button>("button.gold", "等级＋10", Size{80, 36}), {120, 20}));
        buy->add(make<Label>("+60"))->fleeting = true;
    };
    EXPECT_EQ(twiceOnIt(), (Lines{"raise", "raise"}));
    buy->onTap = [&] { log.push_back("switch"), buy->selected = !buy->selected; };
    EXPECT_EQ(twiceOnIt(), Lines{"switch"});

    // A line of text that closes with a tap stays for the second tap of a double click, so that the player can read it.
    buy->onTap = [&] {
        auto line = scene->add(make<Node>());
        line->blockTouches();
        line->touch->ended = [&, line = line.get()](const Touch&) { line->remove(), log.push_back("read"); };
    };
    pass(1);
    tap({250, 20}), pass(.1), tap({250, 20});
    EXPECT_EQ(said(), Lines{});
    pass(.3);
    tap({250, 20});
    EXPECT_EQ(said(), Lines{"read"});
}

TEST_F(WidgetsTest, QuickTapsPayDiamondsOnceASecond) {
    int diamonds = 9000;
    dearPurse = [&] { return diamonds; };
    auto button = scene->add(at(make<Button>("button.gold", "刷新", Size{80, 36}), {100, 100}));
    auto other = scene->add(at(make<Button>("button.gold", "招募", Size{80, 36}), {200, 100}));
    const auto pay = [&] { log.push_back("pay"), diamonds -= 100; };
    button->onTap = pay;
    other->onTap = note("other");
    const auto payments = [&](int taps, double gap) {
        for (pass(1); taps > 0; --taps) tap({100, 100}), pass(gap);
        return said().size();
    };
    for (double gap : {.14, .2, .26, .34}) EXPECT_EQ(payments(3, gap), 1u) << gap;
    EXPECT_EQ(payments(15, .2), 3u) << "a player who goes on tapping wants more";
    EXPECT_EQ(payments(3, .5), 3u);

    // While the button ignores taps, it is grey, and other buttons react.
    EXPECT_EQ(payments(2, .1), 1u);
    EXPECT_EQ(pausedButton, button.get());
    tap({200, 100});
    EXPECT_EQ(said(), Lines{"other"});
    pass(.1);
    EXPECT_EQ(pausedButton, nullptr);

    // The server's answer takes half a second. A tap just after it comes too early to be meant for another purchase.
    button->onTap = [&] { scene->after(.5, pay); };
    EXPECT_EQ(payments(2, .6), 1u);

    // Quick taps that close a list of rewards buy nothing from the shop behind it.
    button->onTap = pay;
    button->label()->rich = true;
    button->setText("[pic:SMCommon03_01.png] 100");
    for (double gap : {.2, .4}) {
        auto list = scene->add(make<Node>());
        list->blockTouches();
        list->touch->ended = [list = list.get()](const Touch&) { list->remove(); };
        EXPECT_EQ(payments(gap < .3 ? 3 : 2, gap), 0u) << gap;
        EXPECT_FALSE(list->onScreen());
    }

    // The same holds if the tap hits a reward in the list, and for all buttons with a price, wherever they are. A
    // button that has ignored a tap is grey until it reacts. Buttons without a price react at once.
    auto list = scene->add(make<Node>());
    list->blockTouches();
    list->touch->ended = [](const Touch&) {};
    list->add(at(make<Button>("none", "", Size{50, 50}), {250, 300}))->onTap = [&] { list->remove(); };
    pass(1);
    tap({250, 300});
    const auto tapBoth = [&] {
        for (double x : {100, 200}) tap({x, 100}), pass(.2);
        return said();
    };
    EXPECT_EQ(tapBoth(), Lines{"other"});
    EXPECT_EQ(pausedButton, button.get());
    EXPECT_EQ(tapBoth(), Lines{"other"});
    pass(.1);
    EXPECT_EQ(pausedButton, nullptr);
    EXPECT_EQ(tapBoth(), (Lines{"pay", "other"}));
    dearPurse = [] { return 0; };
}

TEST_F(WidgetsTest, ATapPressesNothingThatHasJustChangedByItself) {
    auto button = scene->add(at(make<Button>("button.red", "购买", Size{80, 36}), {100, 100}));
    auto close = scene->add(at(make<Button>("close", "", Size{30, 30}), {250, 400}));
    button->onTap = note("pay");
    close->onTap = note("close");
    const auto tapAfter = [&](double seconds) {
        pass(seconds);
        tap({100, 100});
        tap({250, 400});
        return said();
    };
    scene->after(.5, [] { director().screenChanged(); });
    EXPECT_EQ(tapAfter(.7), Lines{"close"});
    EXPECT_EQ(tapAfter(.2), (Lines{"pay", "close"}));

    // After a long frame, the player sees the change only when the frame has been drawn.
    scene->after(.5, [] { director().screenChanged(); });
    for (int frames = 0; frames < 2; ++frames) director().frame(.5);
    EXPECT_EQ(tapAfter(0), Lines{"close"});
    pass(1);

    // A change that the player's own tap has caused doesn't delay the next tap, even if the server answers a little
    // later.
    button->onTap = [&] {
        log.push_back("ask");
        scene->after(.1, [] { director().screenChanged(); });
    };
    EXPECT_EQ(tapAfter(0), (Lines{"ask", "close"}));
    EXPECT_EQ(tapAfter(.2), (Lines{"ask", "close"}));
    pass(1);

    // A finger that is already down doesn't press a button that has got another offer meanwhile.
    button->onTap = note("pay");
    for (const char* offer : {"购买", "招募"}) {
        director().touchBegan(0, {100, 100});
        button->setText(offer);
        director().touchEnded(0, {100, 100});
        pass(1);
    }
    EXPECT_EQ(said(), Lines{"pay"});
    EXPECT_FALSE(button->held());

    // A line of text that has just opened by itself doesn't close by a tap, since the player can't have read it.
    auto line = scene->add(make<Node>());
    line->blockTouches();
    line->touch->ended = [&](const Touch&) { log.push_back("read"); };
    scene->after(.5, [] { director().screenChanged(); });
    pass(.6);
    tap({100, 100});
    EXPECT_EQ(said(), Lines{});
    pass(.4);
    tap({100, 100});
    EXPECT_EQ(said(), Lines{"read"});
}

TEST_F(WidgetsTest, AListBuildsVisibleRowsAndScrollsWhenTheirButtonsAreDragged) {
    auto list = scene->add(make<TableView>(Size{300, 100}));
    int rows = 50, made = 0;
    list->count = [&] { return rows; };
    list->rowSize = [](int) { return Size{300, 40}; };
    list->row = [&](int row, NodePtr old) {
        if (!old) ++made;
        auto button = old ? std::static_pointer_cast<Button>(old) : make<Button>("row", "", Size{300, 40});
        button->setText(std::to_string(row));
        button->onTap = note(std::to_string(row));
        return button;
    };
    list->reload();
    tap({100, 99});
    tap({100, 1});
    EXPECT_EQ(said(), (Lines{"1", "3"}));
    drag({100, 90}, {100, 10});  // the list is already at its top and returns there
    pass(1);
    EXPECT_EQ(list->offset(), Vec2{});

    // The list moves a little less than the finger, whose first points only tell a drag from a tap.
    drag({100, 10}, {100, 90});
    EXPECT_NEAR(list->offset().y, 72, 1e-6);
    EXPECT_EQ(list->shown(1), nullptr);
    tap({100, 99});
    EXPECT_EQ(said(), Lines{"2"});
    EXPECT_LE(made, 5);

    drag({100, 10}, {100, 90}, true);
    double left = list->offset().y;
    pass(2);
    EXPECT_GT(list->offset().y, left + 40);

    rows = 4;
    list->reload();
    EXPECT_EQ(list->offset().y, 60);
    rows = 0;
    list->reload();
    EXPECT_TRUE(list->content()->children().empty());
}

TEST_F(WidgetsTest, PagesSnapAndLetTheirListsScroll) {
    auto pages = scene->add(make<PageView>(Size{200, 200}));
    for (int i = 0; i < 3; ++i) pages->addPage(make<ScrollView>(Size{200, 200}));
    auto inner = std::static_pointer_cast<ScrollView>(pages->content()->children()[0]);
    inner->setContentSize({200, 1000});
    std::vector<int> told;
    pages->onPage = [&](int page) { told.push_back(page); };

    drag({100, 50}, {110, 150});
    EXPECT_NEAR(inner->offset().y, 90, 1e-6);
    EXPECT_EQ(pages->page(), 1);
    drag({150, 50}, {110, 50}, true);
    pass(1);
    EXPECT_EQ(pages->page(), 2);
    EXPECT_EQ(told, std::vector{2});
    EXPECT_EQ(pages->offset(), (Vec2{200, 0}));
}

TEST_F(WidgetsTest, TwoFingersZoomAroundTheirMiddle) {
    auto map = scene->add(make<ScrollView>(Size{300, 300}, true, true));
    map->setContentSize({1000, 1000});
    map->pinch = true;
    map->minZoom = .5;
    map->scrollTo({350, 350});
    director().multiTouch = true;
    director().touchBegan(0, {140, 150});
    director().touchBegan(1, {160, 150});
    director().touchMoved(0, {130, 150});
    director().touchMoved(1, {170, 150});
    Vec2 middle = map->offset() + Vec2{150, 150};
    director().touchMoved(0, {140, 150});
    director().touchMoved(1, {160, 150});
    EXPECT_NEAR(map->zoom(), .5, 1e-9);
    EXPECT_NEAR(((map->offset() + Vec2{150, 150}) * 2 - middle).length(), 0, 8);
    director().touchEnded(0, {140, 150});
    Vec2 rested = map->offset();
    director().touchMoved(1, {100, 150});  // a single finger that remains on the map after zooming moves nothing
    EXPECT_EQ(map->offset(), rested);
    director().touchEnded(1, {100, 150});
    director().multiTouch = false;
}

TEST_F(WidgetsTest, ATextFieldAcceptsTextUpToItsLimit) {
    auto field = scene->add(at(make<TextField>(Size{200, 24}, "名字", 3), {160, 200}));
    field->onOpen = note("open");
    field->onClose = note("close");
    field->onChange = [&] { log.push_back(field->text); };
    EXPECT_EQ(field->words(), "名字");
    tap({160, 200});
    ASSERT_EQ(TextField::current(), field.get());
    field->type("赵\n\u200b云ab");
    field->backspace();
    tap({10, 10});
    EXPECT_EQ(TextField::current(), nullptr);
    EXPECT_EQ(said(), (Lines{"open", "赵云a", "赵云", "close"}));
    field->focus();
    field->remove();
    EXPECT_EQ(TextField::current(), nullptr);
}
}  // namespace
