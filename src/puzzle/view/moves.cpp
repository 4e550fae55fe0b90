// What the player begins: swaps and boosters; and what he is given: a reshuffle, and stripes for the moves left.
#include "engine/audio.h"
#include "puzzle/view/animations.h"
#include "runtime/chance.h"

namespace puzzle {

namespace {

// Sparks fly to the cells one after the other, and each takes its new look as it is reached.
double enchant(BoardView& view, const std::vector<Cell>& cells, Vec2 from, double gap, const BoardState& after,
               int points = 0) {
    constexpr double FLIGHT = .3;
    double wait = 0;
    for (Cell cell : cells) {
        view.after(wait, [&view, cell, from] {
            playEffect("ZP_BTaerolite.mp3");
            hurl(view, "Effect.meteor", from, getPointByColRow(cell), FLIGHT);
        });
        view.after(wait + FLIGHT, [&view, &after, cell, points] {
            playEffect(CheckIs4RowUse(after.valueAt(cell)) ? "ZP_BTstrengthen1.mp3" : "ZP_BTstrengthen2.mp3");
            view.redraw(cell, after);
            shockRing(view, getPointByColRow(cell), BOX * .8);
            pveElementScoreUpLoadAnimate(view, points, cell);
        });
        wait += gap;
    }
    return wait + FLIGHT + .15;
}

// Their pips follow the number of moves made.
void countOnFlipDoors(BoardView& view, const BoardState& after) {
    for (Cell door : after.cellsWith(pTYPE_Element_FlipDoor))
        view.redraw(door, COVER, lookOf(COVER, view.level, after, door));
}

double pveItemHammerEffect(BoardView& view, Cell cell) {
    const Vec2 target = getPointByColRow(cell), above = target + Vec2{0, 1.3 * BOX};
    playEffect("ZP_ufo.mp3");
    addPicture(view, "Effect.saucer", view.surroundings.cellOf(pItemTypeHammer))
        ->run(sequence(
            {ease(Ease::Out, moveTo(.35, above)), delay(.4), ease(Ease::In, moveBy(.3, {220, 200})), removeSelf()}));
    view.after(.35, [&view, above, target] {
        beam(view, above, target, .2);
        shockRing(view, target, BOX * .8);
    });
    return .6;
}

double dropEnergyBomb(BoardView& view) {
    playEffect("ZP_beam.mp3");
    addPicture(view, "Effect.bomb", view.surroundings.cellOf(pItemTypeEnergyBomb))
        ->run(sequence({together({moveTo(.5, BOARD_MIDDLE), scaleTo(.5, 2)}),
                        repeat(sequence({scaleTo(.12, 2.4), scaleTo(.12, 2)}), 3), removeSelf()}));
    return 1.2;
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
    playEffect("ZP_exchange.mp3");
    shiftPieces(view, {{swap.a, swap.b}, {swap.b, swap.a}}, [wait](Vec2, Vec2 to) {
        return sequence({delay(wait), ease(Ease::SineInOut, moveTo(SWAP_SECONDS, to))});
    });
    countOnFlipDoors(view, after);
    return wait + SWAP_SECONDS + .01;
}

double animate(BoardView& view, const Reshuffled& shuffle, const BoardState&) {
    playEffect("ZP_tornado.mp3");
    shiftPieces(view, shuffle.shifts, [](Vec2 from, Vec2 to) {
        const Vec2 heap = BOARD_MIDDLE + (from - BOARD_MIDDLE) * .25;
        return sequence({delay(.6), ease(Ease::BackIn, moveTo(.35, heap)), delay(double(anyOf(5, 25)) / 100),
                         ease(Ease::BackOut, moveTo(.4, to))});
    });
    return RESHUFFLE_SECONDS;
}

double animate(BoardView& view, const BoosterUsed& used, const BoardState& after) {
    const Vec2 source = view.surroundings.cellOf(used.booster);
    switch (used.booster) {
        case pItemTypeHammer:
            return pveItemHammerEffect(view, used.cells.front());
        case pItemTypeMagic:
        case pPropMagic:
            return enchant(view, used.cells, source, .3, after);
        case pItemTypePowerMagic: {
            const double seconds = enchant(view, used.cells, source, .08, after);
            view.after(seconds, [&view, &after] { redrawAll(view, after); });  // the sand that it has blown away
            return seconds;
        }
        case pItemTypeEnergyBomb:
            return dropEnergyBomb(view);
        case pItemTypeBack:
            flash(view);
            return redrawAll(view, after) + .4;
        default:  // moves or time
            playEffect("ZP_yeah1.mp3");
            hurl(view, view.level.gateStep ? "110000007.png" : "110000001.png", source, view.surroundings.stepCounter,
                 FLIGHT_SECONDS);
            return FLIGHT_SECONDS;
    }
}

double animate(BoardView& view, const StepsAwarded& award, const BoardState& after) {
    countOnFlipDoors(view, after);
    return enchant(view, award.cells, view.surroundings.stepCounter, AWARD_GAP, after, STEP_SCORE);
}

}  // namespace puzzle
