#include "puzzle/view/effects.h"

#include <numbers>

#include "engine/effects.h"
#include "engine/label.h"
#include "puzzle/view/steady_sprite.h"

namespace puzzle {

static ActionPtr fadeAway(double seconds) { return sequence({fadeTo(seconds, 0), removeSelf()}); }

static ActionPtr bowTo(double seconds, Vec2 from, Vec2 to) {
    const Vec2 way = to - from, aside = Vec2{-way.y, way.x} * (way.x < 0 ? -.2 : .2);
    return ease(Ease::SineIn, bezierTo(seconds, from + way * .2 + aside, from + way * .7 + aside, to));
}

NodePtr addPicture(BoardView& view, const std::string& picture, Vec2 place) {
    return view.effects->add(at(make<SteadySprite>(picture), place));
}

void burst(BoardView& view, Cell cell, int value) {
    constexpr std::array TINTS{"#efe3c4", "#ffc84a", "#b48ae8", "#6cb0f0", "#ff8a50", "#ff86a4", "#6cd08c"};
    auto shards = view.effects->add(at(make<Particles>("shards"), getPointByColRow(cell)));
    shards->tint = ::colourOf(TINTS[size_t(isColour(colourOf(value)) ? colourOf(value) : 0)]);
    shards->run(sequence({delay(.6), removeSelf()}));
}

void shockRing(BoardView& view, Vec2 middle, double radius) {
    const NodePtr ring = addPicture(view, "Effect.ring", middle);
    ring->scale = {.2, .2};
    ring->run(ease(Ease::Out, scaleTo(.35, 2 * radius / ring->size.w)));
    ring->run(sequence({delay(.15), fadeAway(.22)}));
}

void sweepLine(BoardView& view, Cell from, bool vertical) {
    const Vec2 start = getPointByColRow(from);
    const NodePtr band =
        addPicture(view, "Effect.band", vertical ? Vec2{start.x, BOARD_MIDDLE.y} : Vec2{BOARD_MIDDLE.x, start.y});
    band->rotation = vertical ? 90 : 0;
    band->run(together({scaleTo(.4, Vec2{1, .1}), fadeAway(.4)}));
    for (int way : {-1, 1}) {
        const NodePtr head = addPicture(view, "Effect.dart", start);
        head->rotation = (vertical ? -90 : 0) + (way < 0 ? 180 : 0);
        head->run(moveBy(.28, (vertical ? Vec2{0, 1} : Vec2{1, 0}) * (way * BOX * pMaxCol)));
        head->run(sequence({delay(.18), fadeAway(.1)}));
    }
}

void beam(BoardView& view, Vec2 from, Vec2 to, double seconds) {
    const Vec2 way = to - from;
    const NodePtr ray = addPicture(view, "Effect.band", from);
    ray->anchor = {0, .5};
    ray->rotation = -std::atan2(way.y, way.x) * 180 / std::numbers::pi;
    ray->scale = {0, .2};
    ray->run(sequence({scaleTo(.1, Vec2{way.length() / ray->size.w, .2}), delay(seconds), fadeAway(.15)}));
}

void flash(BoardView& view) {
    auto light = view.effects->add(at(make<Fill>(Colour{255, 247, 223, 170}, view.size), {}, {}));
    light->run(fadeAway(.45));
}

void quake(BoardView& view, double strength) {
    view.sheet()->run(during(.3, [strength](Node& sheet, double part) {
        sheet.position = Vec2{std::sin(part * 40), std::cos(part * 31)} * (strength * (1 - part));
    }));
}

void hurl(BoardView& view, const std::string& picture, Vec2 from, Vec2 to, double seconds,
          std::function<void()> landed) {
    addPicture(view, picture, from)->run(sequence({bowTo(seconds, from, to), removeSelf()}));
    if (landed) view.after(seconds, std::move(landed));
}

void vanish(const TokenPtr& token) {
    if (token) token->pose(sequence({scaleTo(.06, 1.2), ease(Ease::In, scaleTo(.14, 0)), removeSelf()}));
}

void pveElementScoreUpLoadAnimate(BoardView& view, int points, Cell cell) {
    constexpr int WORTH_A_SPARK = 100;
    if (points <= 0) return;
    static const std::array COLOURS{"paper",   "#ffe58a", "#d9c4ff", "#a6dcff",
                                    "#ffb676", "#ffc4d4", "#b8f4a0"};  // the points' colours, by the pet's colour
    const Vec2 place = getPointByColRow(cell);
    const bool large = points >= WORTH_A_SPARK;
    // The colour of the piece that earned the points. 0 for a boss, who stands beside the board.
    const int pet = checkBound(cell) ? colourOf(view.shown.valueAt(cell)) : 0;
    auto label = make<Label>(std::to_string(points), large ? 17 : 14,
                             ::colourOf(large ? "sun" : COLOURS[isColour(pet) ? size_t(pet) : 0]));
    label->edgeWidth = 1.8;
    view.effects->add(at(label, place), 1);
    label->run(sequence({ease(Ease::Out, moveBy(.5, {0, 16})), fadeAway(.2)}));
    if (large) hurl(view, "Effect.spark", place, view.surroundings.scoreBar(), FLIGHT_SECONDS);
}

void elementCollectionS(BoardView& view, const Look& look, Vec2 from, int target) {
    if (target == NO_TARGET) return;
    const double pause = .2 + (BOARD_CORNER.x + BOX * pMaxCol - from.x) / BOX * .01;
    auto flyer = view.effects->add(at(make<Token>(look), from));
    flyer->run(sequence(
        {scaleTo(pause, 1.2),
         together({bowTo(FLIGHT_SECONDS, from, view.surroundings.counterOf(target)), scaleTo(FLIGHT_SECONDS, .65)}),
         call([&view, target] { view.surroundings.collected(target); }), removeSelf()}));
}

}  // namespace puzzle
