// What the obstacles do between two waves.
#include "engine/audio.h"
#include "puzzle/view/animations.h"

namespace puzzle {

namespace {

constexpr double HOP_SECONDS = .35;

// Things leap from cell to cell by themselves: where they leave changes at once, where they land when they do.
double leap(BoardView& view, const std::vector<Shift>& shifts, const std::string& picture, const BoardState& after,
            double seconds = HOP_SECONDS, double height = 16) {
    for (const auto& [from, to] : shifts) {
        const Vec2 start = getPointByColRow(from);
        addPicture(view, picture, start)
            ->run(sequence({jumpBy(seconds, getPointByColRow(to) - start, height), removeSelf()}));
        if (from != to) view.redraw(from, after);
        view.after(seconds, [&view, &after, cell = to] { view.redraw(cell, after); });
    }
    return seconds + .03;
}

std::vector<Shift> fromOne(Cell source, Cells cells) {
    std::vector<Shift> shifts;
    for (Cell cell : cells) shifts.push_back({source, cell});
    return shifts;
}

double burstInto(BoardView& view, Cells cells, const BoardState& after) {
    for (Cell cell : cells) burst(view, cell, view.shown.valueAt(cell));
    return redrawAll(view, after) + .1;
}

// They turn about their upright axis, and show their new look when they come round.
double turnOver(BoardView& view, Cells cells, Storey storey, const BoardState& after) {
    constexpr double HALF_TURN = .12;
    for (Cell cell : cells)
        if (const TokenPtr token = view.token(cell, storey))
            token->pose(sequence({scaleTo(HALF_TURN, Vec2{0, 1}), scaleTo(HALF_TURN, 1)}));
    view.after(HALF_TURN, [&view, &after] { redrawAll(view, after); });
    return HALF_TURN + .2;
}

}  // namespace

double animate(BoardView& view, const Counted&, const BoardState& after) {
    redrawAll(view, after);
    return 0;
}

double animate(BoardView& view, const GroundhogWalked& walk, const BoardState& after) {
    constexpr double STEP = .2;
    if (walk.first) playEffect("ZP_green.mp3");
    return leap(view, {walk.shift}, "Board.groundhog", after, STEP, 5);
}

double animate(BoardView& view, const GroundhogArrived& arrival, const BoardState& after) {
    playEffect("ZP_yeah2.mp3");
    pveElementScoreUpLoadAnimate(view, GROUNDHOG_SCORE, arrival.cell);
    elementCollectionS(view, {{"Board.groundhog"}}, getPointByColRow(arrival.cell), arrival.target);
    return redrawAll(view, after);
}

double animate(BoardView& view, const GroundhogEntered& entry, const BoardState& after) {
    burst(view, entry.cell);
    return redrawAll(view, after);
}

double animate(BoardView& view, const JumpersMoved& moved, const BoardState& after) {
    double seconds = 0;
    for (const Shift& shift : moved.shifts)
        seconds =
            leap(view, {shift}, after[shift.to].has(pTYPE_JUMP_MONSTER2) ? "Board.bigJumper" : "Board.jumper", after);
    return seconds;
}

double animate(BoardView& view, const JumperSplit& split, const BoardState& after) {
    burst(view, split.shift.from);
    return leap(view, {split.shift}, "Board.jumper", after);
}

double animate(BoardView& view, const Swallowed& meal, const BoardState& after) {
    constexpr double LEAP = .5;
    playEffect("ZP_consume.mp3");
    leap(view, meal.shifts, "Board.swallower", after, LEAP, 40);
    view.after(LEAP, [&view, &after] { redrawAll(view, after); });  // others may have recovered
    return LEAP + .15;
}

double animate(BoardView& view, const SnowmanCrashed& crash, const BoardState& after) {
    const Vec2 middle = getPointByColRow(crash.cell) + Vec2{BOX / 2, BOX / 2};
    playEffect("ZP_push.mp3");
    shockRing(view, middle, 2 * BOX);
    quake(view, 4);
    for (Cell quarter : area(crash.cell, shifted(crash.cell, 1, 1))) view.redraw(quarter, after);
    for (const Hit& hit : crash.hits)
        hurl(view, "Board.clamp", middle, getPointByColRow(hit.cell), FLIGHT_SECONDS, [&view, &hit, &after] {
            destoryPVEBarrierNode(view, hit, after);
            pveElementScoreUpLoadAnimate(view, hit.score, hit.cell);
        });
    for (Cell cell : crash.taken)
        hurl(view, "Board.clamp", middle, getPointByColRow(cell), FLIGHT_SECONDS, [&view, cell] {
            burst(view, cell, view.shown.valueAt(cell));
            vanish(view.take(cell));
        });
    return FLIGHT_SECONDS + .25;
}

double animate(BoardView& view, const ColorDoorsChanged& change, const BoardState& after) {
    return turnOver(view, change.doors, COVER, after);
}

double animate(BoardView& view, const StormStruck& storm, const BoardState& after) {
    constexpr double BLOW = .6;
    const int kind = view.level.randomStorm.type;
    playEffect(kind == pBuffer_TYPE_IceCube ? "ZP_aerolite.mp3" : "ZP_storm.mp3");
    for (Cell cell : storm.cells)
        hurl(view, targetIcon(kind), getPointByColRow(cell) + Vec2{-160, 420}, getPointByColRow(cell), BLOW);
    view.after(BLOW, [&view, &storm, &after] {
        quake(view, 2);
        burstInto(view, storm.cells, after);
    });
    return BLOW + .3;
}

double animate(BoardView& view, const BombsExploded& blast, const BoardState& after) {
    playEffect("ZP_remove2.mp3");
    for (Cell cell : blast.bombs) shockRing(view, getPointByColRow(cell), 1.6 * BOX);
    quake(view, 3);
    return burstInto(view, blast.covered, after);
}

double animate(BoardView& view, const PoisonSpread& spread, const BoardState& after) {
    playEffect("ZP_grow.mp3");
    if (const TokenPtr source = view.token(spread.shift.from, COVER)) source->wiggle();
    return leap(view, {spread.shift}, "Board.poison", after, HOP_SECONDS, spread.byFrog ? 22 : 0);
}

double animate(BoardView& view, const ShellsFlipped& flip, const BoardState& after) {
    return turnOver(view, flip.opened | flip.closed, PIECE, after);
}

double animate(BoardView& view, const Disguised& change, const BoardState& after) {
    return turnOver(view, change.cells, PIECE, after);
}

double animate(BoardView& view, const CageReleased& release, const BoardState& after) {
    playEffect("ZP_yeah1.mp3");
    view.redraw(release.cage, after);
    const int colour = after[release.cage].find(pTYPE_Element_ReScure)->subType;
    return leap(view, fromOne(release.cage, release.cells), targetIcon(colour), after, .5, 40);
}

double animate(BoardView& view, const IceStormBlew& blow, const BoardState& after) {
    playEffect("ZP_tornado.mp3");
    shockRing(view, getPointByColRow(blow.storm), 1.7 * BOX);
    return burstInto(view, blow.cells, after);
}

// Of a stack the top one goes first, so the piece that it displaces sinks past them all.
double animate(BoardView& view, const Climbed& climb, const BoardState&) {
    if (climb.kind == pTYPE_Element_UFO) playEffect("ZP_ufo.mp3");
    for (const auto& [from, to] : climb.shifts)
        shiftPieces(view, {{from, to}, {to, from}},
                    [](Vec2, Vec2 goal) { return ease(Ease::BackOut, moveTo(HOP_SECONDS, goal)); });
    if (climb.kind == pTYPE_Element_UFO)
        for (const Shift& shift : climb.shifts)
            beam(view, getPointByColRow({0, shift.to.col}), getPointByColRow(shift.to), .2);
    return HOP_SECONDS + .03;
}

double animate(BoardView& view, const Escaped& escape, const BoardState&) {
    playEffect("ZP_hint2.mp3");
    shockRing(view, getPointByColRow(escape.cell), BOX);
    const TokenPtr runaway = view.token(escape.cell);
    if (!runaway) return 0;
    runaway->visible = false;
    view.effects->add(at(make<Token>(runaway->look), runaway->position))
        ->run(sequence({jumpBy(.6, {}, 14, 2), ease(Ease::In, moveBy(.5, {0, 420})), removeSelf()}));
    return 1.2;
}

double animate(BoardView& view, const RabbitsPutIn& entry, const BoardState& after) {
    return burstInto(view, entry.cells, after);
}

double animate(BoardView& view, const FlowersMarked& marks, const BoardState& after) {
    const double seconds = leap(view, marks.shifts, "Board.prey", after);
    view.after(seconds, [&view, &after] { redrawAll(view, after); });  // older marks have counted down
    return seconds;
}

double animate(BoardView& view, const FlowersAte& meal, const BoardState&) {
    playEffect("ZP_consume.mp3");
    for (const auto& [flower, prey] : meal.shifts) {
        if (const TokenPtr mouth = view.token(flower, COVER))
            mouth->pose(sequence({scaleTo(HOP_SECONDS, 1.4), scaleTo(.12, 1)}));
        if (const TokenPtr piece = view.take(prey))
            piece->travel(sequence({together({ease(Ease::BackIn, moveTo(HOP_SECONDS, getPointByColRow(flower))),
                                              scaleTo(HOP_SECONDS, .4)}),
                                    removeSelf()}));
    }
    return HOP_SECONDS + .15;
}

double animate(BoardView& view, const FlipDoorsTurned& turn, const BoardState& after) {
    playEffect("ZP_box.mp3");
    return turnOver(view, turn.opened | turn.closed, COVER, after);
}

double animate(BoardView& view, const DoorLocked& lock, const BoardState& after) {
    playEffect("ZP_box.mp3");
    return leap(view, fromOne(lock.door, lock.locks), "Board.lock", after, .25, 0);
}

double animate(BoardView& view, const DoorOpened& opening, const BoardState& after) {
    return burstInto(view, opening.locks, after);
}

double animate(BoardView& view, const WindBlew& wind, const BoardState& after) {
    playEffect("ZP_tornado.mp3");
    for (Cell cell : wind.targets) {
        const Vec2 target = getPointByColRow(cell);
        hurl(view, "Board.windBag", getPointByColRow(wind.bag), target, FLIGHT_SECONDS,
             [&view, target] { shockRing(view, target, 1.6 * BOX); });
    }
    view.redraw(wind.bag, after);
    return FLIGHT_SECONDS;
}

}  // namespace puzzle
