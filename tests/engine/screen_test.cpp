// Tests how SDL's events reach the game. No window is needed.
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/director.h"
#include "engine/painter.h"
#include "engine/pictures.h"
#include "engine/widgets.h"

namespace {
class ScreenTest : public testing::Test {
protected:
    NodePtr scene = make<Node>();

    ScreenTest() {
        EXPECT_TRUE(Screen::open(false));
        director().run(scene);
        director().frame(1);  // so that the tap of the previous test isn't the first half of a double click
    }
    ~ScreenTest() override {
        director().run(make<Node>());
        Screen::close();
    }

    void happens(SDL_Event event) {
        SDL_PushEvent(&event);
        EXPECT_TRUE(Screen::events());
    }
    void finger(uint32_t type, int id) { happens({.tfinger = {.type = type, .fingerId = id, .x = .5, .y = .5}}); }
    void click(uint8_t button) {
        for (uint32_t type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP})
            happens({.button = {.type = type, .button = button, .x = 320, .y = 480}});
    }
};

TEST_F(ScreenTest, AMouseClickEndsATouchThatWasNeverReportedAsLifted) {
    int presses = 0;
    scene->add(at(make<Button>("", "", Size{100, 40}), {160, 240}))->onTap = [&] { ++presses; };
    finger(SDL_FINGERDOWN, 7);
    click(SDL_BUTTON_LEFT);
    EXPECT_EQ(presses, 1);
    director().frame(1);
    finger(SDL_FINGERDOWN, 8);
    click(SDL_BUTTON_RIGHT);
    EXPECT_EQ(presses, 1);
    finger(SDL_FINGERDOWN, 9);
    finger(SDL_FINGERUP, 9);
    EXPECT_EQ(presses, 2);
}

TEST_F(ScreenTest, ALongInputMethodTextIsShownWhole) {
    auto field = scene->add(at(make<TextField>(Size{200, 24}), {160, 240}));
    field->focus();
    const std::string composed = "我们今天晚上一起攻城吧";
    happens({.editExt = {.type = SDL_TEXTEDITING_EXT, .text = SDL_strdup(composed.c_str())}});
    EXPECT_EQ(field->composing, composed);
}

TEST_F(ScreenTest, ABackgroundIsNotDrawnInEverySizeOfAWindowThatIsResized) {
    auto widthAt = [](double scale) {
        beginPictures(false);
        return pictureRegion("town.ground", scale).w;
    };
    beginPictures(true);
    pictureRegion("town.ground", 1);
    double scale = 1;
    for (int frame = 0; frame < 40; ++frame) widthAt(scale += .01);
    std::set<int> widths{widthAt(scale)};
    const double last = pictureSize("town.ground").w * scale - 2;  // the image's size is rounded
    for (int waited = 0; waited < 1500 && *widths.rbegin() < last; ++waited) {
        SDL_Delay(10);
        widths.insert(widthAt(scale));
    }
    EXPECT_GT(*widths.rbegin(), last);
    EXPECT_LE(widths.size(), 3u);
}
}  // namespace
