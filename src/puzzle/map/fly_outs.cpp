#include "puzzle/map/fly_outs.h"

#include <numbers>

#include "engine/action.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/effects.h"
#include "engine/layout.h"
#include "items/goods_queries.h"
#include "puzzle/windows/parts.h"
#include "runtime/repository.h"
#include "ui/window_stack.h"

namespace puzzle {
namespace {

struct Purse {
    RewardKind kind;
    const char *button, *picture;
    Vec2 usualPlace;  // where pictures of this currency fly to if the screen has no button for it
    int pieces;
};
constexpr Purse ENERGY_PURSE{STAMINA, "energy", "Map.energy", {20, 460}, 5},
    COIN_PURSE{MONEY, "coins", "SMCommon03_03.png", {120, 460}, 10},
    DIAMOND_PURSE{GOLD, "gold", "SMCommon03_01.png", {218, 460}, 8};

bool fills(const std::vector<Reward>& rewards, const Purse& purse) {
    return std::ranges::any_of(rewards, [&](const Reward& one) { return one.kind == purse.kind && one.count > 0; });
}

// A layer over the scene that removes itself after some seconds.
NodePtr skyFor(double seconds, std::function<void()> done = {}) {
    const auto sky = director().scene()->add(make<Node>(), Z_GAINS);
    sky->fleeting = true;
    sky->after(seconds, [sky = sky.get(), done] {
        sky->remove();
        if (done) done();
    });
    return sky;
}

// The way of a picture to a button of the screen. The button pulses when the picture lands.
ActionPtr flightTo(const std::string& name, Vec2 otherwise, double seconds, const char* sound) {
    const auto button = std::dynamic_pointer_cast<Button>(director().scene()->find(name));
    const auto land = [keeper = Ref<Node>(button), sound] {
        if (sound) playEffect(sound);
        if (keeper) keeper->run(sequence({scaleTo(.04, 1.12), scaleTo(.1, 1)}));
    };
    const Vec2 to = button ? director().scene()->toLocal(button->boundsInScene().centre()) : otherwise;
    return sequence({ease(Ease::In, moveTo(seconds, to)), call(land), removeSelf()});
}

NodePtr pieceOf(const Purse& purse, Vec2 place) {
    const auto piece = at(make<Sprite>(purse.picture), place);
    piece->fit({20, 20});
    return piece;
}

void burstTowards(const Purse& purse, Vec2 from) {
    constexpr double BURST = .7, GAP = .06, FLIGHT = .4;
    const NodePtr sky = skyFor(BURST + GAP * purse.pieces + FLIGHT + .1);
    sky->add(at(make<Particles>("sparks"), from));
    for (int n = 1; n <= purse.pieces; ++n) {
        const double angle = 2 * std::numbers::pi * n / purse.pieces, reach = n % 2 ? 24 : 40;
        sky->add(pieceOf(purse, from))
            ->run(sequence({ease(Ease::BackOut, moveBy(.3, {reach * std::cos(angle), reach * std::sin(angle)})),
                            delay(BURST - .3 + GAP * n),
                            together({scaleTo(FLIGHT, 1.25), flightTo(purse.button, purse.usualPlace, FLIGHT,
                                                                      n % 3 == 1 ? "coin" : nullptr)})}));
    }
}

}  // namespace

void dailyanimation1(Vec2 from) { burstTowards(DIAMOND_PURSE, from); }
void dailyanimation2(Vec2 from) { burstTowards(COIN_PURSE, from); }

void jumpanimation(Vec2 from, const std::vector<Reward>& rewards, std::function<void()> done) {
    constexpr size_t MOST_ITEMS = 6;
    constexpr double POP_OUT = .9, FLIGHT = .2, STEP = 42;
    const bool coins = fills(rewards, COIN_PURSE);
    if (coins) dailyanimation2(from + Vec2{-10, 7});
    if (fills(rewards, DIAMOND_PURSE)) dailyanimation1(from + Vec2{coins ? 10. : -10., -3});
    if (fills(rewards, ENERGY_PURSE)) burstTowards(ENERGY_PURSE, from);

    std::vector<Reward> items;
    for (const Reward& reward : rewards)
        if (Repository.Item[reward.id] && !isLimitTimeDiscountWithDataId(reward.id) && items.size() < MOST_ITEMS)
            items.push_back(reward);
    const NodePtr sky = skyFor(POP_OUT + FLIGHT * double(items.size()) + .05, std::move(done));
    // Places the row of reward items below the bursts of currencies, and keeps it inside the screen.
    const double half = STEP * double(items.size()) / 2, left = std::clamp(from.x, half, 320 - half) - half + STEP / 2;
    for (double place = 0; const Reward& item : items) {
        const auto plate = sky->add(at(make<Plate>("", 0, Size{38, 38}), from));
        showReward(*plate, item);
        plate->scale = {0, 0};
        plate->run(
            sequence({ease(Ease::BackOut, together({scaleTo(.3, 1), moveTo(.3, {left + STEP * place, from.y - 60})})),
                      delay(POP_OUT - .3 + FLIGHT * place), flightTo("bag", {210, 30}, FLIGHT, "equip")}));
        ++place;
    }
}

void dailyanimation3(Vec2 from, const std::vector<Reward>& rewards, std::function<void()> done) {
    constexpr double OPENING = .35, GAP = .25, FLIGHT = .5;
    const NodePtr sky = skyFor(OPENING + 2 * GAP + FLIGHT + .2, std::move(done));
    const bool both = fills(rewards, ENERGY_PURSE) && fills(rewards, COIN_PURSE);
    const Vec2 middle = from + Vec2{0, 40};
    const auto bubble = sky->add(at(make<Panel>("tip", Size{both ? 92. : 50., 32}), middle));
    bubble->scale = {0, 0};
    bubble->run(sequence({ease(Ease::BackOut, scaleTo(OPENING, 1)), delay(2 * GAP), fadeTo(.3, 0)}));
    for (auto [purse, side] : {std::pair{ENERGY_PURSE, -21.}, {COIN_PURSE, 21.}})
        for (int n = 0; n < 3 && fills(rewards, purse); ++n) {
            const NodePtr piece = sky->add(pieceOf(purse, middle + Vec2{(both ? side : 0) + (n - 1) * 8, 0}));
            piece->scale = {0, 0};
            piece->run(sequence({ease(Ease::BackOut, scaleTo(OPENING, 1)), delay(GAP * n),
                                 flightTo(purse.button, purse.usualPlace, FLIGHT, "coin")}));
        }
}

}  // namespace puzzle
