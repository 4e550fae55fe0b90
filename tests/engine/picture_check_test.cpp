// Tests that the check of pictures finds each kind of flaw and reports nothing else, and that the theme's colours are
// readable.
#include "engine/picture_check.h"

#include <gtest/gtest.h>

#include "engine/director.h"
#include "engine/fault.h"
#include "engine/layout.h"
#include "engine/markup.h"
#include "engine/recipe.h"

TEST(PictureCheck, ReportsEachKindOfFlawAndNothingElse) {
    const std::pair<const char*, const char*> cases[] = {
        {R"(<card size="60x20" text="体力"/>)", ""},
        {R"(<card size="30x20"><label text="很长的名字"/></card>)", "leaves its box"},
        {R"(<label at="315,100" text="体力"/>)", "leaves the screen"},
        {R"(<label size="35x20" text="1234567890"/>)", "is only 6."},
        {R"(<label size="35x20" text="很长的名字"/>)", "ends in dots"},
        {R"(<node scale=".5"><label at="90,90" text="体力"/></node>)", "is only 5.5 points large"},
        {R"(<label text="体力"/><label at="170,243" text="金币"/>)", R"("金币" overlaps "体力")"},
        {R"(<label text="体力"/><label at="160,250" text="金币"/>)", ""},
        {R"(<label text="体力"/><fill modal="yes"/><label colour="paper" text="金币"/>)", ""},
        {R"(<label text="体力"/><card text="金币"/>)", ""},
        {R"(<card/><label colour="gold" text="体力"/>)", "is hard to read"},
        {R"(<card/><label colour="gold" edge="ink" text="体力"/>)", ""},
        {R"(<panel style="dark"/><label rich="yes" colour="paper" text="体力[red]3"/>)", "is hard to read"},
        {R"(<button style="gold" enabled="no" text="升级" price="20"/>)", ""},
        {R"(<plate picture="nothing.png"/>)", "a stand-in shows"},
        {R"(<button at="300,100" text="确定"/>)", "lies outside the screen"},
        {R"(<scroll content="320x900"><button at="50,20" text="确定"/></scroll>)", ""},
        {R"(<label fleeting="yes" at="315,100" text="体力"/>)", ""},
        {R"(<label name="a" at="315,100" text="体力"/>
            <timeline name="go" seconds="1"><key node="a" at="1" move="-99,0"/></timeline>)",
         ""},
    };
    for (auto [elements, flaw] : cases) {
        auto layout = make<Layout>();
        layout->read(Markup("case", std::string("<layer>") + elements + "</layer>"), "");
        if (layout->has("go")) layout->play("go");
        const auto flaws = pictureFlaws(*layout);
        EXPECT_EQ(flaws.size(), *flaw ? 1u : 0u) << elements << testing::PrintToString(flaws);
        if (!flaws.empty()) EXPECT_NE(flaws[0].find(flaw), std::string::npos) << flaws[0];
    }
    takeFaults();
}

// The lines of text are 60 points apart, so no empty area is as high as an eighth of the screen. In the middle one line
// is missing.
TEST(PictureCheck, ReportsEmptyAreasOfAScreen) {
    const std::string lines =
        R"(<fill colour="paper"/><repeat times="4" columns="1" at="160,30" step="0,60"><label text="体力"/></repeat>
                                 <repeat times="3" columns="1" at="160,330" step="0,60"><label text="体力"/></repeat>)";
    const std::pair<std::string, size_t> cases[] = {
        {lines, 1},
        {lines + R"(<plate picture="Items_103.jpg" at="160,270"/>)", 0},
        {lines + R"(<panel style="card" at="160,270" size="300x90"/>)", 1},
        {lines + R"(<landscape file="river" at="160,270"/><fill colour="paper" at="160,270" size="320x100"/>)", 1},
    };
    for (auto& [elements, flaws] : cases) {
        auto layout = make<Layout>();
        layout->read(Markup("case", "<layer>" + elements + "</layer>"), "");
        director().run(layout);
        const auto found = pictureFlaws();
        EXPECT_EQ(found.size(), flaws) << elements << testing::PrintToString(found);
    }
    director().run(make<Node>());
}

TEST(PictureCheck, TheThemesTextColoursHaveEnoughContrast) {
    EXPECT_NEAR(contrast(colourOf("black"), WHITE), 21, 1e-6);
    EXPECT_NEAR(contrast(colourOf("#767676"), WHITE), 4.54, .01);
    auto allRead = [](std::vector<const char*> colours, std::vector<const char*> panels) {
        for (const char* panel : panels)
            for (const char* colour : colours)
                EXPECT_GE(contrast(colourOf(colour), *recipeOf(panel)->ground), 4.5) << colour << " on " << panel;
    };
    allRead({"ink", "grey", "red", "jade", "amber", "blue", "purple"}, {"paper", "card", "row.selected", "heading"});
    allRead({"paper", "ash", "rose", "mint", "gold", "sun", "sky", "lilac"}, {"window", "dark", "board", "strip"});
    for (auto& name : pictureNames())
        if (const Recipe* panel = recipeOf(name); panel->ground)
            EXPECT_GE(contrast(panel->letters, *panel->ground), 4.5) << name;
}
