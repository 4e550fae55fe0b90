// Tests the pictures and figures. People edit them as text, so each drawing must find its glyphs, parts and colours.
#include <gtest/gtest.h>

#include "engine/director.h"
#include "engine/fault.h"
#include "engine/figure.h"
#include "engine/painter.h"
#include "engine/recipe.h"

TEST(Look, EveryPictureIsComplete) {
    takeFaults();
    for (auto& name : pictureNames()) {
        recipeOf(name)->svg(false);
        EXPECT_EQ(takeFaults(), std::vector<std::string>{}) << name;
    }
}

TEST(Look, AnOutlineHasAWholeNumberOfDashes) {
    // The outline of a rectangle of 54 × 70 with corners of 4 is 241.1 long. That fits thirty dashes of 5 with gaps of
    // 3, slightly stretched.
    const std::string drawn = recipeOf("hero.more")->svg(false);
    const size_t dashes = drawn.find("stroke-dasharray");
    ASSERT_NE(dashes, std::string::npos);
    double dash = 0, gap = 0;
    ASSERT_EQ(sscanf(drawn.c_str() + dashes, "stroke-dasharray=\"%lf,%lf", &dash, &gap), 2);
    EXPECT_GT(30 * (dash + gap), 241.2);
    EXPECT_LT(30 * (dash + gap), 241.2 + gap);
    EXPECT_NEAR(dash / gap, 5. / 3, 1e-3);
}

TEST(Look, EffectsAndFiguresAreDrawnWithoutFaults) {
    takeFaults();
    auto scene = make<Node>();
    for (const char* name : {"FxGold", "Flash", "trigger", "LongChuXian", "SkillLong", "BOSSJISHA", "DefenceMask",
                             "DiXia", "Zhaohuan", "Card001", "Card551004", "Card551014", "Card56001", "LHQ", "yang"})
        for (auto& animation : figureData(name)->animations()) {
            auto figure = scene->add(make<Figure>(name));
            figure->position = {160, 240};
            figure->play(animation);
            figure->advance(figure->data->animation(animation)->seconds * .4);
        }
    director().run(scene);
    const std::string file = testing::TempDir() + "look_test.png";
    ASSERT_TRUE(Screen::capture(file));
    remove(file.c_str());
    EXPECT_EQ(takeFaults(), std::vector<std::string>{});
    director().run(make<Node>());
}
