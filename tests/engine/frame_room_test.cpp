// Tests how layouts use the height of tall devices: nodes with `grow` get it, and the others stay near the edges.
#include "engine/frame_room.h"

#include <gtest/gtest.h>

#include "engine/director.h"
#include "engine/layout.h"
#include "engine/markup.h"
#include "engine/widgets.h"

// The tall device has 260 points more than the design. The notch takes 38 points at the top, and the rounded corners
// take 20 at the bottom.
constexpr Size USUAL{640, 960}, TALL{320, 740};

static std::shared_ptr<Layout> layoutOn(Size frame, const std::string& elements) {
    director().frameSize = frame;
    auto layout = make<Layout>();
    layout->read(Markup("case", "<layer>" + elements + "</layer>"), "");
    director().frameSize = USUAL;
    return layout;
}

TEST(FrameRoom, LeavesOutTheNotchAndRoundedCorners) {
    struct Case {
        Size frame;
        double above, below;
    };
    for (auto [frame, above, below] :
         {Case{USUAL, 0, 0}, {{1920, 1080}, 0, 0}, {{320, 640}, 80, 80}, {{320, 642}, 43, 61}, {TALL, 92, 110}}) {
        director().frameSize = frame;
        EXPECT_DOUBLE_EQ(frameRoom().above, above) << frame.h;
        EXPECT_DOUBLE_EQ(frameRoom().below, below) << frame.h;
    }
    director().frameSize = USUAL;
}

TEST(FrameRoom, GoesToNodesMarkedWithGrow) {
    const std::string screen = R"(
        <fill name="ground" at="160,240" size="320x900"/>
        <node name="bars"><label name="title" at="160,460"/><label name="foot" at="160,20"/></node>
        <window name="body" grow="yes" title="武将" at="160,240" size="300x400">
          <label name="tab" at="150,370"/> <table name="list" grow="yes" at="150,200" size="280x300"/> <label name="sum" at="150,20"/>
        </window>)";
    auto usual = layoutOn(USUAL, screen), tall = layoutOn(TALL, screen);
    struct Case {
        const char* name;
        double moved, higher;
    };
    // In the design, the window reaches from a height of 40 to 440 points. On the tall device it grows by 92 + 110
    // points.
    for (auto [name, moved, higher] : {Case{"ground", 0, 0},
                                       {"title", 92, 0},
                                       {"foot", -110, 0},
                                       {"body", -9, 202},
                                       {"tab", 202, 0},
                                       {"list", 101, 202},
                                       {"sum", 0, 0}}) {
        const Node &before = *usual->child(name), &after = *tall->child(name);
        EXPECT_NEAR(after.position.y - before.position.y, moved, 1e-9) << name;
        EXPECT_NEAR(after.size.h - before.size.h, higher, 1e-9) << name;
    }
}

// The picture is 42 points high and reaches from 219 to 261. A place at three quarters of its height moves by -110 +
// 3/4 * 202.
TEST(FrameRoom, NodesKeepTheirPlaceOnAGrowingPictureAndFiguresAreEnlarged) {
    auto layout = layoutOn(TALL, R"(
        <sprite grow="yes" picture="conquest.mine" at="160,240"/> <node name="camp" at="160,250.5"/>
        <node name="hero" grow="1.5" at="160,219"/>)");
    EXPECT_NEAR(layout->child("camp")->position.y, 250.5 + 41.5, 1e-9);
    EXPECT_DOUBLE_EQ(layout->child("hero")->scale.y, 1.5);
}

// The card is in the middle of the list, and moves down by 9 points with the list.
TEST(FrameRoom, NodesMoveWithTheCardBehindThem) {
    auto layout = layoutOn(TALL, R"(
        <table name="list" grow="yes" at="160,240" size="280x300"/>
        <node name="empty"><card at="160,240" size="256x160"/><label name="words" at="160,180"/></node>)");
    EXPECT_NEAR(layout->child("words")->position.y, 180 - 9, 1e-9);
}

TEST(FrameRoom, AMuchHigherListUsesItsTallRows) {
    const std::string list = R"(
        <table name="list" grow="yes" row="usual" tall="large" at="160,200" size="280x300"/>
        <template name="usual" size="280x40"/> <template name="large" size="280x60"/>)";
    EXPECT_DOUBLE_EQ(layoutOn(USUAL, list)->child<TableView>("list")->rowSize(1).h, 40);
    EXPECT_DOUBLE_EQ(layoutOn(TALL, list)->child<TableView>("list")->rowSize(1).h, 60);
}
