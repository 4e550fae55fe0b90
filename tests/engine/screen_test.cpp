// SDL's events on their way into the game, without a window.
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/director.h"
#include "engine/painter.h"
#include "engine/widgets.h"

namespace {
class ScreenTest : public testing::Test {
protected:
    NodePtr scene = make<Node>();

    ScreenTest() {
        EXPECT_TRUE(Screen::open(false));
        director().run(scene);
        director().frame(1);  // the last test's tap is no first half of a double click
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
    void mouse(uint32_t type) { happens({.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = 320, .y = 480}}); }
};

TEST_F(ScreenTest, AMouseClickEndsATouchThatWasNeverReportedAsLifted) {
    int presses = 0;
    scene->add(at(make<Button>("", "", Size{100, 40}), {160, 240}))->onTap = [&] { ++presses; };
    finger(SDL_FINGERDOWN, 7);
    mouse(SDL_MOUSEBUTTONDOWN);
    mouse(SDL_MOUSEBUTTONUP);
    EXPECT_EQ(presses, 1);
    director().frame(1);
    finger(SDL_FINGERDOWN, 8);
    finger(SDL_FINGERUP, 8);
    EXPECT_EQ(presses, 2);
}
}  // namespace
