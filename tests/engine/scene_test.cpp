// Tests the scene graph without a window: timers, removal of nodes in callbacks, and touches.
#include <gtest/gtest.h>

#include "engine/action.h"
#include "engine/director.h"
#include "engine/fault.h"

namespace {
class SceneTest : public testing::Test {
protected:
    NodePtr scene = make<Node>();
    std::vector<std::string> log;

    SceneTest() {
        takeFaults();  // drops the faults of earlier tests
        scene->size = Director::DESIGN;
        director().run(scene);
    }
    ~SceneTest() override { director().run(make<Node>()); }

    std::function<void()> note(const std::string& what) {
        return [=, this] { log.push_back(what); };
    }
    // A square node that claims touches and logs what happens to them.
    NodePtr square(const std::string& name, Vec2 place, int priority = 0, bool swallow = true) {
        auto node = at(make<Node>(), place);
        node->size = {100, 100};
        auto write = [=, this](const std::string& what) {
            return [=, this](const Touch&) { log.push_back(name + " " + what); };
        };
        node->priority = priority;
        node->onTouch({.began = [=, this](const Touch&) { return log.push_back(name), true; },
                       .moved = write("moved"),
                       .ended = write("ended"),
                       .cancelled = write("cancelled"),
                       .swallow = swallow});
        return node;
    }
    std::vector<std::string> said() { return std::exchange(log, {}); }
    using Lines = std::vector<std::string>;
};

TEST_F(SceneTest, TimersFireOnceAFrameAndStartInTheNextOne) {
    scene->after(0, [this] {
        log.push_back("first");
        scene->after(0, note("second"));
        scene->add(make<Node>())->after(0, note("child"));
    });
    director().frame(.1);
    EXPECT_EQ(said(), Lines{"first"});
    director().frame(.1);
    EXPECT_EQ(said(), (Lines{"second", "child"}));

    scene->every(.25, note("tick"));
    director().frame(10);
    EXPECT_EQ(said(), Lines{"tick"});
    for (int i = 0; i < 30; ++i) director().frame(.1);
    EXPECT_EQ(said().size(), 12);  // a timer drops the calls that it missed during a long frame, and keeps its rhythm
}

TEST_F(SceneTest, CallbacksMayRemoveNodesAndTimers) {
    auto first = scene->add(make<Node>()), second = scene->add(make<Node>());
    Ref<Node> gone = first;
    TimerId later = 0;
    first->after(0, [&] {
        first->cancel(later);
        second->remove();
        first->remove();
        first.reset();
        log.push_back("removed");
    });
    later = first->after(0, note("cancelled timer"));
    second->after(0, note("removed node"));
    first->onExit.push_back([&] { log.push_back(gone->onScreen() ? "still there" : "left"); });
    director().frame(.1);
    EXPECT_EQ(said(), (Lines{"left", "removed"}));
    EXPECT_FALSE(gone);

    // A removed node can be added again. It keeps its handlers, but not its timers.
    second->onEnter.push_back(note("entered"));
    scene->add(second);
    director().frame(.1);
    EXPECT_EQ(said(), Lines{"entered"});

    scene->after(0, [] { throw std::runtime_error("broken rule"); });
    scene->after(0, note("goes on"));
    director().frame(.1);
    EXPECT_EQ(said(), Lines{"goes on"});
    EXPECT_EQ(takeFaults(), Lines{"error: broken rule"});
}

TEST_F(SceneTest, ActionsKeepTheirTimesOverUnevenFrames) {
    auto node = scene->add(make<Node>());
    node->run(sequence(
        {moveBy(.3, {30, 0}), call(note("there")), repeat(moveBy(.2, {0, 10}), 3), call(note("up")), removeSelf()}));
    node->run(forever(sequence({rotateBy(.5, 180), rotateBy(.5, -180)})), 7);
    director().frame(.4);
    EXPECT_EQ(said(), Lines{"there"});
    EXPECT_NEAR(node->position.x, 30, 1e-9);
    EXPECT_NEAR(node->position.y, 5, 1e-9);
    EXPECT_NEAR(node->rotation, 144, 1e-9);
    EXPECT_TRUE(node->running(7));
    node->stopActions(7);
    EXPECT_FALSE(node->running(7));
    director().frame(.6);
    EXPECT_EQ(said(), Lines{"up"});
    EXPECT_EQ(node->parent(), nullptr);

    scene->run(sequence({call([this] { scene->stopActions(); }), call(note("after the stop"))}));
    director().frame(1);
    EXPECT_EQ(said(), Lines{});
}

TEST_F(SceneTest, TimeMayPassFasterOrSlowerForSomeNodes) {
    auto seconds = [](const NodePtr& node) {
        auto sum = std::make_shared<double>(0);
        node->onFrame = [=](double passed) { *sum += passed; };
        return sum;
    };
    auto fast = scene->add(make<Node>()), still = scene->add(make<Node>()), own = scene->add(make<Node>());
    fast->pace = 2;
    still->pace = 0;
    own->ownClock = true;
    auto inFast = seconds(fast->add(make<Node>())), inStill = seconds(still->add(make<Node>())),
         inOwn = seconds(own->add(make<Node>()));
    fast->after(0, [&] { own->advance(.25); });
    director().frame(1);
    EXPECT_EQ(*inFast, 2);
    EXPECT_EQ(*inStill, 0);
    EXPECT_EQ(*inOwn, .25);
}

TEST_F(SceneTest, TouchesGoByPriorityAndThenToTheNodeInFront) {
    auto behind = scene->add(square("behind", {100, 100}));
    auto front = scene->add(square("front", {120, 100}), 1);
    auto glass = scene->add(square("glass", {100, 100}, 0, false), 2);
    director().touchBegan(0, {110, 100});
    director().touchBegan(1, {110, 100});  // the scene ignores a second finger, because `multiTouch` is off
    director().touchMoved(0, {400, 100});
    director().touchEnded(0, {400, 100});
    EXPECT_EQ(said(), (Lines{"glass", "front", "glass moved", "front moved", "glass ended", "front ended"}));

    glass->visible = false;
    behind->priority = MENU_PRIORITY;
    director().touchBegan(0, {110, 100});
    behind->remove();
    director().touchMoved(0, {110, 100});
    EXPECT_EQ(said(), (Lines{"behind", "behind cancelled"}));
    director().touchEnded(0, {110, 100});

    // A window blocks touches for the nodes behind it, but not for its own.
    auto window = scene->add(make<Node>());
    window->blockTouches(MENU_PRIORITY - 1);
    window->add(square("inside", {50, 50}));
    director().touchBegan(0, {110, 100});
    director().touchCancelled(0);
    director().touchBegan(0, {50, 50});
    director().touchCancelled(0);
    EXPECT_EQ(said(), (Lines{"inside", "inside cancelled"}));

    // The window closes while a finger holds a button in it. Then the touch is cancelled.
    director().touchBegan(0, {50, 50});
    window->remove();
    window.reset();
    director().touchCancelled(0);
    EXPECT_EQ(said(), Lines{"inside"});
}

TEST_F(SceneTest, AParentMayTakeATouchFromItsChild) {
    auto list = scene->add(square("list", {100, 100}));
    list->touch->steals = [](const Touch& touch) { return (touch.at - touch.from).length() > 5; };
    list->add(square("button", {50, 50}));
    director().touchBegan(0, {100, 100});
    director().touchMoved(0, {103, 100});
    director().touchMoved(0, {110, 100});
    director().touchEnded(0, {110, 100});
    EXPECT_EQ(said(), (Lines{"button", "button moved", "button cancelled", "list", "list moved", "list ended"}));
}

TEST_F(SceneTest, ScenesChangeOnlyBetweenCallbacks) {
    auto next = make<Node>();
    scene->onExit.push_back(note("old leaves"));
    next->onEnter.push_back(note("new enters"));
    scene->onTouch({.began = [&](const Touch&) {
        director().run(next);
        log.push_back(scene->onScreen() ? "old still runs" : "too early");
        return true;
    }});
    director().touchBegan(0, {1, 1});
    EXPECT_EQ(said(), (Lines{"old still runs", "old leaves", "new enters"}));
    EXPECT_EQ(director().scene(), next);
    director().touchEnded(0, {1, 1});
}

TEST_F(SceneTest, AMissingMemberIsReportedAndGivesAStandIn) {
    scene->name = "shop";
    scene->child("refresh")->visible = false;
    EXPECT_EQ(takeFaults(), Lines{"shop: there is no \"refresh\""});
}
}  // namespace
