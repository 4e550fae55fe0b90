// Tests how SDL's events reach the game. No window is needed.
#include <SDL.h>
#include <SDL_image.h>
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
        // The new scene and the tap of the previous test must be long ago, or the game would ignore the next tap.
        for (int frames = 0; frames < 2; ++frames) director().frame(1);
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

TEST_F(ScreenTest, TheLossOfTheFocusEndsThePlayersTouches) {
    const SDL_Event loss{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}};
    auto button = scene->add(at(make<Button>("", "", Size{100, 40}), {160, 240}));
    for (bool byFinger : {false, true}) {
        if (byFinger) finger(SDL_FINGERDOWN, 7);
        else happens({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 320, .y = 480}});
        EXPECT_TRUE(button->held());
        happens(loss);
        EXPECT_FALSE(button->held() || director().isTouched());
    }
    director().touchBegan(0, {160, 240});
    happens(loss);
    EXPECT_TRUE(button->held()) << "a tour goes on in a window without the focus";
}

TEST_F(ScreenTest, APictureHasTheSizeOfAWindowThatHasJustGrown) {
    SDL_SetWindowSize(Screen::window(), 960, 1440);
    const std::string file = testing::TempDir() + "grown.png";
    ASSERT_TRUE(Screen::capture(file));
    SDL_Surface* picture = IMG_Load(file.c_str());
    std::remove(file.c_str());
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->w, 960);
    SDL_FreeSurface(picture);
}

// The touches of a tour that runs in a window have the mouse's id. The player may move the mouse meanwhile.
TEST_F(ScreenTest, OnlyAPressedMouseMovesATouch) {
    int moves = 0;
    scene->onTouch(
        {.began = [](const Touch&) { return true; }, .moved = [&](const Touch&) { ++moves; }, .everywhere = true});
    director().touchBegan(0, {160, 240});
    happens({.motion = {.type = SDL_MOUSEMOTION, .x = 320, .y = 400}});
    EXPECT_EQ(moves, 0);
    happens({.motion = {.type = SDL_MOUSEMOTION, .state = SDL_BUTTON_LMASK, .x = 320, .y = 400}});
    EXPECT_EQ(moves, 1);
}

TEST_F(ScreenTest, ALongInputMethodTextIsShownWhole) {
    auto field = scene->add(at(make<TextField>(Size{200, 24}), {160, 240}));
    field->focus();
    const std::string composed = "我们今天晚上一起攻城吧";
    happens({.editExt = {.type = SDL_TEXTEDITING_EXT, .text = SDL_strdup(composed.c_str())}});
    EXPECT_EQ(field->composing, composed);
}

TEST_F(ScreenTest, CtrlVPastesOnEveryKeyboard) {
    auto field = scene->add(at(make<TextField>(Size{200, 24}), {160, 240}));
    field->focus();
    SDL_SetClipboardText("卧龙");
    auto press = [&](SDL_Keysym key, const char* letter) {
        field->text.clear();
        SDL_Event typed{.text = {.type = SDL_TEXTINPUT}};
        SDL_strlcpy(typed.text.text, letter, sizeof typed.text.text);
        happens({.key = {.type = SDL_KEYDOWN, .keysym = key}});
        if (*letter) happens(typed);
        return field->text;
    };
    constexpr SDL_Keycode GREEK_OMEGA = 0x3c9, CYRILLIC_EF = 0x444;
    EXPECT_EQ(press({SDL_SCANCODE_V, SDLK_v, KMOD_LCTRL}, ""), "卧龙");
    EXPECT_EQ(press({SDL_SCANCODE_V, GREEK_OMEGA, KMOD_LCTRL}, "ω"), "卧龙");
    EXPECT_EQ(press({SDL_SCANCODE_A, CYRILLIC_EF, KMOD_LCTRL}, "ф"), "");
    EXPECT_EQ(press({SDL_SCANCODE_V, SDLK_k, KMOD_LCTRL}, ""), "") << "a Dvorak keyboard has V elsewhere";
    EXPECT_EQ(press({SDL_SCANCODE_V, GREEK_OMEGA}, "ω"), "ω");
    // Ctrl with the space bar switches an input method off. It then enters what was typed so far.
    EXPECT_EQ(press({SDL_SCANCODE_LCTRL, SDLK_LCTRL, KMOD_LCTRL}, "ni"), "ni");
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
