// The art is text that people edit: every drawing finds its glyphs, parts and colours.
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

TEST(Look, EveryEffectAndFigureDraws) {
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
