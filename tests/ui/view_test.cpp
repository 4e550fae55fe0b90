// Tests views, which are screens and windows, and slots, through which they get the server's answers: which view gets a
// tap or an answer, and what remains when a view leaves and comes back.
#include "ui/view.h"

#include "engine/director.h"
#include "engine/fault.h"
#include "tests/game_test.h"

namespace {

Slot<int64_t, Value> probeSlot;

// A window with a cancel and a confirm button.
struct ProbeView : View {
    explicit ProbeView(bool bindsAll = true) : View("QVTips04", "probe") {
        on("QVTips0401", &View::close);
        if (bindsAll) on("QVTips0402", [this](Button& sender) { tapped = sender.text(); });
        fill(probeSlot, &ProbeView::answered);
        watch(GetBasicInfo());
        repeatEvery(1, [this] { ++ticks; });
    }
    void refresh() override { ++refreshes; }
    void answered(int64_t code) { codes.push_back(code); }

    std::string tapped;
    std::vector<int64_t> codes;
    int refreshes = 0, ticks = 0;
};

struct Views : GameTest {
    Views() { enterGame(); }
};

TEST_F(Views, OnlyTheLastViewOfAClassIsOpenAndGetsTaps) {
    auto first = openView<ProbeView>(), second = openView<ProbeView>();
    EXPECT_EQ(findView<ProbeView>(), second);
    pass(.5);
    tap("确定");
    EXPECT_EQ(first->tapped, "");
    EXPECT_EQ(second->tapped, "确定");
    ClickReturnBtn();
    EXPECT_FALSE(findView<ProbeView>());
    EXPECT_FALSE(mGuiMgr.CheckGuiExist("probe"));
}

TEST_F(Views, AButtonWithoutAHandlerIsAFaultOnOpening) {
    takeFaults();
    openView<ProbeView>(false);
    EXPECT_EQ(takeFaults(), std::vector<std::string>{"QVTips04.xml: nobody handles \"QVTips0402\""});
}

TEST_F(Views, TheLastViewThatFillsASlotGetsTheAnswers) {
    auto lower = make<ProbeView>(), upper = make<ProbeView>();
    probeSlot(1, {});  // neither view is on the screen yet, so neither gets this answer
    showView(lower), showView(upper);
    probeSlot(2, {});
    int64_t once = 0;
    probeSlot.fillOnce([&](int64_t code) { once = code; });
    probeSlot(3, {}), probeSlot(4, {});
    upper->close();
    probeSlot(5, {});
    showView(upper), lower->close(), showView(lower);
    probeSlot(6, {});
    Init_G_NeedInitTable();
    probeSlot(7, {});
    EXPECT_EQ(once, 3);
    EXPECT_EQ(upper->codes, (std::vector<int64_t>{2, 4}));
    EXPECT_EQ(lower->codes, (std::vector<int64_t>{5, 6}));
}

TEST_F(Views, TimersAndWatchesComeBackWithTheView) {
    auto view = openView<ProbeView>();
    int late = 0;
    std::function<void()> handedOut = view->whileOpen([&] { ++late; });
    view->close();
    handedOut();
    pass(3);
    EXPECT_EQ(view->ticks, 1);

    showView(view);
    handedOut();
    EXPECT_EQ(view->refreshes, 2);
    GetBasicInfo().UpdateToFile(), GetBasicInfo().UpdateToFile();
    director().frame(1);
    EXPECT_EQ(view->refreshes, 3);
    EXPECT_EQ(view->ticks, 3);

    view->close();
    view.reset();
    handedOut();
    EXPECT_EQ(late, 1);
}

TEST(StandIns, LastUntilTheFrameEnds) {
    Ref<Layout> gone, other;
    std::weak_ptr<Node> standIn = gone->weak_from_this();
    other->remove();
    EXPECT_FALSE(standIn.expired());
    director().frame(0);
    EXPECT_TRUE(standIn.expired());
}

}  // namespace
