// Tests which values an animated node has before the first key of its timeline.
#include <gtest/gtest.h>

#include "engine/layout.h"
#include "engine/markup.h"

TEST(Timeline, StartsAtTheFirstOfSeveralKeysButMovesToASingleOne) {
    auto layout = make<Layout>();
    layout->read(Markup("case", R"(<layer>
        <node name="comes"/> <node name="goes"/>
        <timeline name="go">
          <key node="comes" at="1" opacity="0"/> <key at="2" opacity="1"/>
          <key node="goes" at="1" opacity="0"/>
        </timeline></layer>)"),
                 "");
    layout->playFrom("go", .5);
    EXPECT_EQ(layout->child("comes")->opacity, 0);
    EXPECT_EQ(layout->child("goes")->opacity, .5);
}
