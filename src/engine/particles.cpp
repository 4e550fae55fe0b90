// Particle effects from `assets/particles`, such as sparks, petals and smoke. Their random numbers affect only the
// picture.
#include <random>

#include "engine/effects.h"
#include "engine/fault.h"
#include "engine/markup.h"
#include "engine/pictures.h"

namespace {
using Range = Vec2;  // a range of numbers; x is the smallest, y the largest

// The settings of a particle effect. `assets/particles/README.md` explains each value.
struct ParticleRecipe {
    std::string picture;
    double seconds = 0, rate = 30, burst = 0;
    Vec2 area, gravity;
    Range life{1, 1}, angle{0, 360}, speed{20, 40}, size{6, 6}, spin;
    double grow = 1, drag = 0, fade = .5;
    std::vector<Colour> colours;  // the particles' colours; white if the list is empty
    Blend blend = Blend::Normal;
};

struct Particle {
    Vec2 at, speed;
    double age = 0, life = 1, size = 6, turn = 0, spin = 0;
    Colour colour;
};

ParticleRecipe readRecipe(const std::string& name) {
    ParticleRecipe r;
    if (name.empty()) return r;
    auto markup = Markup::read("particles/" + name.substr(0, name.rfind('.')) + ".xml");
    if (!markup) return reportFault(name, "there are no such particles"), r;
    Attributes given(*markup, markup->root());
    r.picture = given.text("picture");
    r.seconds = given.number("seconds", r.seconds);
    r.rate = given.number("rate", r.rate);
    r.burst = given.number("burst", r.burst);
    r.area = given.pair("area", r.area);
    r.gravity = given.pair("gravity", r.gravity);
    r.life = given.pair("life", r.life);
    r.angle = given.pair("angle", r.angle);
    r.speed = given.pair("speed", r.speed);
    r.size = given.pair("size", r.size);
    r.spin = given.pair("spin", r.spin);
    r.grow = given.number("grow", r.grow);
    r.drag = given.number("drag", r.drag);
    r.fade = given.number("fade", r.fade);
    r.blend = given.choice("blend", {{"add", Blend::Add}}, r.blend);
    std::string all = given.text("colour");
    for (int i = 0; !all.empty() && i <= std::ranges::count(all, '|'); ++i)
        r.colours.push_back(colourOf(entryOf(all, i)));
    given.finish();
    return r;
}

std::minstd_rand particleChance;
double drawnFrom(Range range) {
    return std::uniform_real_distribution<double>(range.x, std::max(range.x, range.y))(particleChance);
}

const char* const DOT =
    R"svg(<radialGradient id="g"><stop offset="0" stop-color="#fff"/>
<stop offset="0.4" stop-color="#fff" stop-opacity="0.8"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>
<circle cx="16" cy="16" r="16" fill="url(#g)"/>)svg";
}  // namespace

struct Particles::State {
    ParticleRecipe recipe;
    std::vector<Particle> all;
    double time = 0, owed = 0;

    void add() {
        const ParticleRecipe& r = recipe;
        double angle = drawnFrom(r.angle) * M_PI / 180, speed = drawnFrom(r.speed);
        all.push_back({.at = {drawnFrom({-r.area.x / 2, r.area.x / 2}), drawnFrom({-r.area.y / 2, r.area.y / 2})},
                       .speed = Vec2{std::cos(angle), std::sin(angle)} * speed,
                       .life = std::max(drawnFrom(r.life), .01),
                       .size = drawnFrom(r.size),
                       .turn = r.spin == Vec2{} ? 0 : drawnFrom({0, 360}),
                       .spin = drawnFrom(r.spin),
                       .colour = r.colours.empty() ? WHITE : r.colours[particleChance() % r.colours.size()]});
    }
    bool comes() const { return recipe.seconds <= 0 || time < recipe.seconds; }
};

Particles::Particles(const std::string& file) : state(std::make_shared<State>()) {
    state->recipe = readRecipe(file);
    blend = state->recipe.blend;
    restart();
}

void Particles::restart() {
    state->all.clear();
    state->time = state->owed = 0;
    for (int i = 0; i < state->recipe.burst; ++i) state->add();
}

bool Particles::finished() const { return state->all.empty() && !state->comes(); }

void Particles::tick(double seconds) {
    State& s = *state;
    for (auto& p : s.all) {
        p.age += seconds;
        p.speed += s.recipe.gravity * seconds;
        p.speed = p.speed * std::max(0., 1 - s.recipe.drag * seconds);
        p.at += p.speed * seconds;
        p.turn += p.spin * seconds;
    }
    std::erase_if(s.all, [](auto& p) { return p.age >= p.life; });
    if (s.comes()) s.owed += s.recipe.rate * std::min(seconds, 1.);
    s.time += seconds;
    for (; s.owed >= 1; --s.owed) s.add();
}

void Particles::draw(Painter& painter) {
    const ParticleRecipe& r = state->recipe;
    if (state->all.empty()) return;
    Region region = r.picture.empty()
                        ? drawingRegion(
                              "particle", [] { return DOT; }, {32, 32}, 2)
                        : pictureRegion(r.picture, painter.pixelsPerPoint(r.size.y / pictureSize(r.picture).w));
    for (auto& p : state->all) {
        double part = p.age / p.life, half = p.size * (1 + (r.grow - 1) * part) / 2;
        double left = r.fade > 0 ? std::min(1., (1 - part) / r.fade) : 1;
        Colour colour = p.colour;
        colour.a = uint8_t(std::lround(colour.a * left));
        double angle = p.turn * M_PI / 180;
        Vec2 x = Vec2{std::cos(angle), std::sin(angle)} * half, y{-x.y, x.x};
        using Corner = Painter::Corner;
        Corner a{p.at - x + y, {0, 0}, colour}, b{p.at + x + y, {1, 0}, colour}, c{p.at + x - y, {1, 1}, colour},
            d{p.at - x - y, {0, 1}, colour};
        painter.triangles(region, {a, b, c, a, c, d});
    }
}
