// Tests drawing: compares single pixels of the picture. No window is needed.
#include <SDL_image.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/atlas.h"
#include "engine/director.h"
#include "engine/label.h"
#include "engine/painter.h"
#include "engine/sprite.h"
#include "engine/widgets.h"

namespace {
constexpr Colour RED{200, 0, 0, 255}, GREEN{0, 200, 0, 255}, BLACK{0, 0, 0, 255};

class DrawingTest : public testing::Test {
protected:
    NodePtr scene = make<Node>();
    std::shared_ptr<SDL_Surface> picture;

    DrawingTest() { director().run(scene); }
    ~DrawingTest() override { director().run(make<Node>()); }

    std::shared_ptr<Fill> square(Vec2 corner, Colour colour, double side = 20) {
        auto square = make<Fill>(colour, Size{side, side});
        square->position = corner;
        return square;
    }
    void draw() {
        std::string file = testing::TempDir() + "drawing" + std::to_string(getpid()) + ".png";
        ASSERT_TRUE(Screen::capture(file));
        picture = {SDL_ConvertSurfaceFormat(std::shared_ptr<SDL_Surface>(IMG_Load(file.c_str()), SDL_FreeSurface).get(),
                                            SDL_PIXELFORMAT_RGBA32, 0),
                   SDL_FreeSurface};
        remove(file.c_str());
    }
    // Draws the scene and returns its pixels.
    std::string drawn() {
        draw();
        return {static_cast<char*>(picture->pixels), size_t(picture->pitch * picture->h)};
    }
    // Returns the colour at a place, in the scene's points.
    Colour pixel(Vec2 at) const {
        int x = int(at.x * picture->w / Director::DESIGN.w),
            y = picture->h - 1 - int(at.y * picture->h / Director::DESIGN.h);
        Colour colour;
        memcpy(&colour, static_cast<uint8_t*>(picture->pixels) + y * picture->pitch + x * 4, 4);
        return colour;
    }
    testing::AssertionResult shows(Vec2 at, Colour colour) const {
        Colour is = pixel(at);
        if (std::max({std::abs(is.r - colour.r), std::abs(is.g - colour.g), std::abs(is.b - colour.b)}) <= 2)
            return testing::AssertionSuccess();
        return testing::AssertionFailure()
               << at.x << "," << at.y << " is " << int(is.r) << " " << int(is.g) << " " << int(is.b);
    }
};

TEST_F(DrawingTest, ALargeImageInSeveralTexturesIsDrawnWhole) {
    struct Large : Node {
        void draw(Painter& painter) override {
            for (int flipped : {0, 1})
                painter.picture(*atlas().find("large"), {flipped * 100., 0, 100, 400}, false, flipped);
        }
    };
    draw();  // the first frame opens the screen for drawing
    // The upper quarter of the image is red. It ends inside one of the image's textures.
    const std::shared_ptr<SDL_Surface> image(SDL_CreateRGBSurfaceWithFormat(0, 800, 1600, 32, SDL_PIXELFORMAT_ARGB8888),
                                             SDL_FreeSurface);
    const SDL_Rect quarter{0, 0, 800, 400};
    SDL_FillRect(image.get(), nullptr, 0xff00c800);
    SDL_FillRect(image.get(), &quarter, 0xffc80000);
    while (!atlas().addBand("large", image.get())) ASSERT_FALSE(atlas().find("large"));
    scene->add(make<Large>());
    draw();
    for (double y = .5; y < 400; y += .5) {
        if (std::abs(y - 300) < 1) continue;
        ASSERT_TRUE(shows({50, y}, y > 300 ? RED : GREEN));
        ASSERT_TRUE(shows({150, 400 - y}, y > 300 ? RED : GREEN));
    }
}

TEST_F(DrawingTest, ColoursBlendAndApplyToAllChildren) {
    scene->add(square({0, 0}, RED, 100));
    scene->add(square({10, 10}, GREEN))->opacity = .5;
    scene->add(square({40, 10}, GREEN))->blend = Blend::Add;
    scene->add(square({70, 10}, {128, 255, 255, 255}))->blend = Blend::Multiply;
    auto branch = scene->add(make<Node>());
    branch->opacity = .5;
    branch->tint = {128, 255, 255, 255};
    branch->add(square({10, 40}, RED))->opacity = .5;
    scene->add(make<Node>())->add(square({40, 40}, RED))->parent()->grey = true;
    draw();
    std::vector<std::pair<Vec2, Colour>> expected{
        {{5, 5}, RED},
        {{20, 20}, {99, 100, 0, 255}},
        {{50, 20}, {200, 200, 0, 255}},
        {{80, 20}, {100, 0, 0, 255}},
        {{20, 50}, {175, 0, 0, 255}},
        {{50, 50}, {60, 60, 60, 255}},
        {{150, 150}, BLACK},
    };
    for (auto& [at, colour] : expected) EXPECT_TRUE(shows(at, colour));
}

TEST_F(DrawingTest, ClipsAndMasksShowOnlyTheirShape) {
    auto clip = scene->add(at(make<Clip>(Size{20, 20}), {10, 10}, {0, 0}));
    clip->add(square({-5, 5}, RED, 50));

    // A rotated stencil. The mask's opacity applies to everything that it shows.
    auto mask = scene->add(at(make<Mask>(at(square({}, GREEN, 20), {50, 50})), {100, 100}));
    mask->stencil->rotation = 45;
    mask->opacity = .5;
    mask->add(square({0, 0}, RED, 100));
    auto hole = scene->add(at(make<Mask>(square({20, 20}, GREEN)), {200, 100}));
    hole->inverted = true;
    hole->add(square({0, 0}, RED, 60));
    draw();
    std::vector<std::pair<Vec2, Colour>> expected{
        {{12, 17}, RED},
        {{12, 12}, BLACK},
        {{28, 28}, RED},
        {{32, 28}, BLACK},
        {{150, 150}, {100, 0, 0, 255}},
        {{150, 163}, {100, 0, 0, 255}},
        {{159, 159}, BLACK},
        {{110, 110}, BLACK},
        {{205, 105}, RED},
        {{230, 130}, BLACK},
        {{245, 130}, RED},
    };
    for (auto& [at, colour] : expected) EXPECT_TRUE(shows(at, colour));
}

TEST_F(DrawingTest, TextFitsItsBox) {
    struct Case {
        std::string text;
        bool wrap;
        Size box, fits;  // the expected size of the text at a font size of 10
    };
    for (auto& [text, wrap, box, fits] : std::vector<Case>{
             {"金币金币", false, {}, {40, 12}},
             {"金币金币", false, {20, 0}, {20, 6}},
             {"金币金币", true, {20, 0}, {20, 24}},
             {"金币，金币", true, {25, 0}, {20, 36}},                      // no line begins with a comma
             {"gold coins", true, {30, 0}, {textWidth("coins", 10), 24}},  // lines don't break within a word
             {"一二三四五六七八九十百", true, {100, 0}, {70, 24}},         // no character stands alone in the last line
             {"一二三四五六", true, {50, 0}, {40, 24}},                    // nor does it in a narrow box
             {"金币\n币", false, {}, {20, 24}},
             // Only colour marks are left out of the text; other brackets are shown.
             {"[#ff0000]金[/]币[1]", false, {}, {20 + textWidth("[1]", 10), 12}},
         }) {
        Label label(text, 10);
        label.wrap = wrap;
        label.box = box;
        label.rich = true;
        EXPECT_NEAR(label.measure().w, fits.w, .01) << text;
        EXPECT_NEAR(label.measure().h, fits.h, .01) << text;
    }
    Label tight("一二三四五六七八九十", 10);
    tight.wrap = true;
    tight.box = {30, 30};
    EXPECT_LE(tight.measure().h, 30);
    EXPECT_GT(tight.measure().h, 20);

    // Long names are shortened, but numbers aren't, because a part of a number is a different number.
    Label name("一二三四五六七八九十一二三四五六七八九十百", 10), number("100000000000000000000", 10);
    name.box = number.box = {60, 0};
    EXPECT_NEAR(name.shownSize(), 7.5, .01);
    EXPECT_NEAR(name.measure().w, 60, .01);
    EXPECT_NEAR(number.measure().w, 60, .01);
    EXPECT_LT(number.shownSize(), 7.5);
}

TEST_F(DrawingTest, ATextFieldShowsTheEndOfALongText) {
    auto field = scene->add(at(make<TextField>(Size{100, 24}), {160, 240}));
    auto looks = [&](const std::string& text) {
        field->text = text;
        return drawn();
    };
    const std::string shown = looks(std::string(50, 'a') + "公");
    EXPECT_TRUE(looks(std::string(1000000, 'a') + "公") == shown);
    EXPECT_FALSE(looks("公" + std::string(50, 'a')) == shown);
}

TEST_F(DrawingTest, APasswordFieldAlsoHidesTheUnfinishedTextOfAnInputMethod) {
    auto field = scene->add(at(make<TextField>(Size{100, 24}), {160, 240}));
    field->masked = true;
    field->composing = "mm";
    const std::string hidden = drawn();
    field->composing = "ii";
    EXPECT_TRUE(drawn() == hidden);
}
}  // namespace
