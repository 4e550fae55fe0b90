// Compares a full frame of the engine with a plain SDL loop that draws the same pictures, and with the same frame
// without a window.
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/action.h"
#include "engine/director.h"
#include "engine/label.h"
#include "engine/painter.h"
#include "engine/pictures.h"
#include "engine/sprite.h"
#include "limits.h"

namespace {
constexpr int SPRITES = 2000, LABELS = 200;
constexpr double PIXELS = 2;  // device pixels for each point of the layout

std::string pictureOf(int i) { return "Items_" + std::to_string(50001 + i % 40) + ".jpg"; }
std::string wordsOf(int i) { return "战力 " + std::to_string(128460 + i); }
Vec2 placeOf(int i) { return {double(i * 37 % 320), double(i * 71 % 480)}; }

NodePtr buildScene() {
    auto scene = make<Node>();
    for (int i = 0; i < SPRITES; ++i) {
        auto sprite = scene->add(at(make<Sprite>(pictureOf(i)), placeOf(i)));
        sprite->run(forever(sequence({moveBy(1, {20, 10}), moveBy(1, {-20, -10})})));
    }
    for (int i = 0; i < LABELS; ++i) scene->add(at(make<Label>(wordsOf(i), 12, WHITE), placeOf(i * 3)));
    return scene;
}

// The plain loop, written for these pictures alone: each text is rendered once into a texture, and the places stand in
// an array.
class PlainLoop {
public:
    PlainLoop() {
        // Loads all pictures at once; most would otherwise come in later frames, and this loop would draw nothing for
        // them.
        beginPictures(true);
        for (int i = 0; i < SPRITES; ++i) {
            Region region = pictureRegion(pictureOf(i), PIXELS);
            things.push_back(
                {region.texture, {region.x, region.y, region.w, region.h}, pictureSize(pictureOf(i)), placeOf(i)});
        }
        for (int i = 0; i < LABELS; ++i) things.push_back(text(wordsOf(i), placeOf(i * 3)));
    }

    void frame() {
        time += FRAME;
        double part = std::fmod(time, 2);
        Vec2 way = Vec2{20, 10} * (part < 1 ? part : 2 - part);
        SDL_RenderClear(renderer);
        // Makes SDL use textures again after `SDL_RenderClear`, as the painter does.
        SDL_RenderDrawPoint(renderer, 0, 0);
        for (size_t i = 0; i < things.size(); ++i) {
            auto& [texture, from, size, place] = things[i];
            Vec2 at = i < SPRITES ? place + way : place;
            SDL_FRect to{float((at.x - size.w / 2) * PIXELS), float((480 - at.y - size.h / 2) * PIXELS),
                         float(size.w * PIXELS), float(size.h * PIXELS)};
            SDL_RenderCopyF(renderer, texture, &from, &to);
        }
        SDL_RenderPresent(renderer);
    }

private:
    struct Thing {
        SDL_Texture* texture;
        SDL_Rect from;
        Size size;
        Vec2 place;
    };

    // Lets the engine write a text into the lower left corner, and copies it from there into a texture.
    Thing text(const std::string& words, Vec2 place) {
        auto scene = make<Node>();
        auto label = scene->add(at(make<Label>(words, 12, WHITE), {0, 0}, {0, 0}));
        director().run(scene);
        for (int frame = 0; frame < 3; ++frame) Screen::draw();  // a new scene is visible after three frames
        int w = int(label->size.w * PIXELS), h = int(label->size.h * PIXELS);
        SDL_Texture* texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, w, h);
        std::vector<uint32_t> pixels(size_t(w) * size_t(h));
        SDL_Rect from{0, 960 - h, w, h};
        SDL_RenderReadPixels(renderer, &from, SDL_PIXELFORMAT_ARGB8888, pixels.data(), w * 4);
        SDL_UpdateTexture(texture, nullptr, pixels.data(), w * 4);
        SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
        return {texture, {0, 0, w, h}, label->size, place};
    }

    SDL_Renderer* renderer = Screen::renderer();
    std::vector<Thing> things;
    double time = 0;
};

template <class Work>
double secondsOf(Work work) {
    auto begin = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
}

// Draws frames with the engine and with the plain SDL loop in turns, so that other programs slow down both alike.
void frameAgainstPlainLoop(benchmark::State& state) {
    if (!Screen::open(false)) return state.SkipWithError("there is no screen");
    PlainLoop plain;
    director().run(buildScene());
    double drawn = 0, undrawn = 0, loop = 0;
    for (auto _ : state) {
        loop += secondsOf([&] { plain.frame(), waitForScreen(); });
        undrawn += secondsOf([] { director().frame(FRAME); });
        drawn += secondsOf([] { Screen::draw(), waitForScreen(); });
    }
    atMost("a full frame against a plain loop", (drawn + undrawn) / loop, 1.5);
    atMost("the same frame without a window", undrawn / (drawn + undrawn), .1);
    director().run(make<Node>());
}
BENCHMARK(frameAgainstPlainLoop)->Unit(benchmark::kMillisecond);
}  // namespace
