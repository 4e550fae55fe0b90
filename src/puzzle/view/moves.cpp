// Animations of swaps, boosters and reshuffles, and of the special pieces that unused moves become after a won level.
#include "engine/audio.h"
#include "puzzle/view/animations.h"
#include "runtime/chance.h"

namespace puzzle {

namespace {

// Lets a spark fly to a cell and arrive at the moment `landing`. Then the cell takes its new look.
void enchant(BoardView& view, Cell cell, Vec2 from, double flight, double landing, const BoardState& after) {
    view.after(landing - flight, [&view, cell, from, flight] {
        playEffect("ZP_BTaerolite.mp3");
        hurl(view, "Effect.meteor", from, getPointByColRow(cell), flight);
    });
    view.after(landing, [&view, &after, cell] {
        playEffect(CheckIs4RowUse(after.valueAt(cell)) ? "ZP_BTstrengthen1.mp3" : "ZP_BTstrengthen2.mp3");
        view.redraw(cell, after);
        shockRing(view, getPointByColRow(cell), BOX * .8);
    });
}

// Plays the animation of the wand, a booster that changes one cell after another.
double itemRadomMagicEffect(BoardView& view, const std::vector<Cell>& cells, Vec2 from, const BoardState& after) {
    constexpr double STAY = .25;
    double seconds = 0;
    for (Cell cell : cells) {
        enchant(view, cell, std::exchange(from, getPointByColRow(cell)), FLIGHT_SECONDS, seconds + FLIGHT_SECONDS,
                after);
        seconds += FLIGHT_SECONDS + STAY;
    }
    return seconds;
}

// Plays the animation of the energy cube, a booster. The cube lands on the first cell, changes the other cells one
// after another, and the first cell last.
double playPowerMagicAnimation(BoardView& view, const std::vector<Cell>& cells, Vec2 from, const BoardState& after) {
    constexpr double GAP = .07, SPARK = .2;
    double landing = FLIGHT_SECONDS + SPARK;
    if (!cells.empty()) hurl(view, "110000011.png", from, getPointByColRow(cells.front()), FLIGHT_SECONDS);
    for (size_t i = 1; i <= cells.size(); ++i, landing += GAP)
        enchant(view, cells[i % cells.size()], getPointByColRow(cells.front()), SPARK, landing, after);
    view.after(landing, [&view, &after] { redrawAll(view, after); });  // shows where the cube has blown away sand
    return landing + .3;
}

// Redraws the flip doors, whose dots count the moves until they open or close.
void countOnFlipDoors(BoardView& view, const BoardState& after) {
    for (Cell door : after.cellsWith(pTYPE_Element_FlipDoor))
        view.redraw(door, COVER, lookOf(COVER, view.level, after, door));
}

double pveItemHammerEffect(BoardView& view, Cell cell) {
    const Vec2 target = getPointByColRow(cell), above = target + Vec2{0, 1.3 * BOX};
    playEffect("ZP_ufo.mp3");
    addPicture(view, "Effect.saucer", view.surroundings.cellOf(pItemTypeHammer))
        ->run(sequence({ease(Ease::Out, moveTo(.36, above)), delay(.3), ease(Ease::In, moveTo(.6, {above.x, 600})),
                        removeSelf()}));
    view.after(.36, [&view, above, target] {
        beam(view, above, target, .2);
        shockRing(view, target, BOX * .8);
    });
    return .66;
}

double dropEnergyBomb(BoardView& view) {
    playEffect("ZP_beam.mp3");
    addPicture(view, "Effect.bomb", view.surroundings.cellOf(pItemTypeEnergyBomb))
        ->run(sequence({together({moveTo(.5, BOARD_MIDDLE), scaleTo(.5, 2)}),
                        repeat(sequence({scaleTo(.25, 2.3), scaleTo(.25, 2)}), 3),
                        repeat(sequence({scaleTo(.1, 2.8), scaleTo(.1, 2.4)}), 5), removeSelf()}));
    view.pveAroundEffect(2.5);
    return 3;
}

}  // namespace

double redrawAll(BoardView& view, const BoardState& after) {
    for (Cell cell : ALL_CELLS) view.redraw(cell, after);
    return .25;
}

void shiftPieces(BoardView& view, const std::vector<Shift>& shifts, const std::function<ActionPtr(Vec2, Vec2)>& way) {
    std::vector<TokenPtr> pieces;
    for (const Shift& shift : shifts) pieces.push_back(view.take(shift.from));
    for (size_t i = 0; i < shifts.size(); ++i) {
        view.put(shifts[i].to, pieces[i]);
        if (pieces[i]) pieces[i]->travel(way(pieces[i]->position, getPointByColRow(shifts[i].to)));
    }
}

double animate(BoardView& view, const Swapped& swap, const BoardState& after) {
    const double wait = swap.forced ? .3 : 0;
    if (swap.forced)
        for (Cell cell : {swap.a, swap.b}) shockRing(view, getPointByColRow(cell), BOX);
    view.after(swap.forced ? wait : SWAP_SECONDS, [] { playEffect("ZP_exchange.mp3"); });
    shiftPieces(view, {{swap.a, swap.b}, {swap.b, swap.a}}, [wait](Vec2, Vec2 to) {
        return sequence({delay(wait), ease(Ease::SineInOut, moveTo(SWAP_SECONDS, to))});
    });
    countOnFlipDoors(view, after);
    return wait + SWAP_SECONDS + .01;
}

double animate(BoardView& view, const Reshuffled& shuffle, const BoardState&) {
    constexpr double BANNER = 1.2;
    view.after(BANNER, [] { playEffect("ZP_tornado.mp3"); });
    shiftPieces(view, shuffle.shifts, [](Vec2 from, Vec2 to) {
        const Vec2 lift{0, BOX / 2};
        return sequence({delay(BANNER), jumpBy(1. / 3, {}, 3, 3), moveTo(.2, from + lift), moveTo(.3, to + lift),
                         delay(double(anyOf(0, 19)) / 100), moveTo(.1, to)});
    });
    return RESHUFFLE_SECONDS;
}

double animate(BoardView& view, const BoosterUsed& used, const BoardState& after) {
    const Vec2 source = used.booster >= pPropTime ? BOARD_MIDDLE : view.surroundings.cellOf(used.booster);
    switch (used.booster) {
        case pItemTypeHammer:
            return pveItemHammerEffect(view, used.cells.front());
        case pItemTypeMagic:
        case pPropMagic:
            return itemRadomMagicEffect(view, used.cells, source, after);
        case pItemTypePowerMagic:
            return playPowerMagicAnimation(view, used.cells, source, after);
        case pItemTypeEnergyBomb:
            return dropEnergyBomb(view);
        case pItemTypeBack:
            flash(view);
            return redrawAll(view, after) + .4;
        default:  // the boosters that add moves or time
            playEffect("ZP_yeah1.mp3");
            hurl(view, view.level.gateStep ? "110000007.png" : "110000001.png", source, view.surroundings.stepCounter,
                 EXTRA_SECONDS);
            return EXTRA_SECONDS + .05;
    }
}

double animate(BoardView& view, const StepsAwarded& award, const BoardState& after) {
    countOnFlipDoors(view, after);
    int index = 0;
    for (Cell cell : award.cells) {
        const double landing = awardLanding(index++);
        enchant(view, cell, view.surroundings.stepCounter, .3, landing, after);
        view.after(landing, [&view, cell] {
            pveElementScoreUpLoadAnimate(view, STEP_SCORE, cell);
            view.surroundings.landed(STEP_SCORE);
        });
    }
    return awardLanding(index) + .1;
}

}  // namespace puzzle
