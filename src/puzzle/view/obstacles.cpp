// Animations of what the obstacles do after the eliminations of a move.
#include "engine/audio.h"
#include "engine/sprite.h"
#include "puzzle/view/animations.h"

namespace puzzle {

namespace {

constexpr double HOP_SECONDS = .35, JUMPER_SECONDS = .6;

Vec2 shipPlace(int col) { return {getPointByColRow({1, col}).x, BOARD_CORNER.y - 4}; }

// Lets a picture leap from cell to cell. The cell that it leaves changes at once, the cell where it lands when it does.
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

// Turns the pictures of some cells round like cards. They show their new side at the given moment.
void turnOver(BoardView& view, Cells cells, Storey storey, const BoardState& after, double moment) {
    constexpr double HALF_TURN = .12;
    const int shakes = int((moment - HALF_TURN) / .2);
    const ActionPtr shake = sequence({rotateBy(.05, 5), rotateBy(.1, -10), rotateBy(.05, 5)});
    for (Cell cell : cells) {
        if (const TokenPtr token = view.token(cell, storey))
            token->pose(sequence({shakes ? repeat(shake->copy(), shakes) : delay(0), scaleTo(HALF_TURN, Vec2{0, 1}),
                                  delay(.1), scaleTo(HALF_TURN, 1)}));
        view.after(moment, [&view, &after, cell] { view.redraw(cell, after); });
    }
}

// Turns the pictures of some cells round like cards, and redraws all other changed cells at the given `moment`. Returns
// `seconds`.
double turnAllOver(BoardView& view, Cells cells, Storey storey, const BoardState& after, double moment,
                   double seconds) {
    turnOver(view, cells, storey, after, moment);
    view.after(moment, [&view, &after] { redrawAll(view, after); });
    return seconds;
}

ActionPtr stretching() {
    constexpr double HALF = GROUNDHOG_REST_SECONDS / 2;
    return ease(Ease::SineInOut, sequence({scaleTo(HALF, Vec2{.95, 1.25}), scaleTo(HALF, 1)}));
}

// Lets a groundhog hop to the next cell. Both cells get their new pictures at once, but the groundhog's own stays
// hidden until it has landed.
void elementTurboMoveNextPlace(BoardView& view, const GroundhogWalked& walk, const BoardState& after) {
    const auto [from, to] = walk.shift;
    const Vec2 start = getPointByColRow(from);
    addPicture(view, "Board.groundhog", start)
        ->run(sequence({jumpBy(GROUNDHOG_STEP_SECONDS, getPointByColRow(to) - start, 5), removeSelf()}));
    if (const TokenPtr old = view.take(to, COVER)) old->run(sequence({delay(GROUNDHOG_STEP_SECONDS), removeSelf()}));
    for (Cell cell : {from, to})
        for (Storey storey : STOREYS) view.redraw(cell, storey, lookOf(storey, view.level, after, cell));
    const TokenPtr landed = view.token(to, COVER);
    landed->visible = false;
    landed->run(sequence({delay(GROUNDHOG_STEP_SECONDS), show(), walk.last ? stretching() : delay(0)}));
}

}  // namespace

void BoardView::showShips(const BoardState& board) {
    ByColumn<bool> hasCargo{};
    for (Cell cargo : board.cellsWith(pTYPE_Element_UFO)) hasCargo[size_t(cargo.col)] = true;
    for (int col = 1; col <= pMaxCol; ++col) {
        const NodePtr ship = ships->childWithTag(col);
        if (ship && !hasCargo[size_t(col)]) ship->remove();
        if (!ship && hasCargo[size_t(col)]) ships->add(at(make<Sprite>("Board.ship"), shipPlace(col)))->tag = col;
    }
}

double animate(BoardView& view, const Counted&, const BoardState& after) {
    redrawAll(view, after);
    return 0;
}

// A groundhog stretches before its first step. If the groundhog eats a piece, the wave that removes the piece begins as
// the groundhog sets out, and lasts as long as its step.
double animate(BoardView& view, const GroundhogWalked& walk, const BoardState& after) {
    const double wait = walk.first ? GROUNDHOG_REST_SECONDS : 0;
    if (walk.first) playEffect("ZP_green.mp3");
    if (const TokenPtr groundhog = view.token(walk.shift.from, COVER); groundhog && walk.first)
        groundhog->pose(stretching());
    view.after(wait, [&view, &walk, &after] { elementTurboMoveNextPlace(view, walk, after); });
    return after[walk.shift.to].piece ? wait : wait + GROUNDHOG_STEP_SECONDS;
}

double animate(BoardView& view, const GroundhogArrived& arrival, const BoardState& after) {
    playEffect("ZP_yeah2.mp3");
    pveElementScoreUpLoadAnimate(view, GROUNDHOG_SCORE, arrival.cell);
    elementCollectionS(view, {{"Board.groundhog"}}, getPointByColRow(arrival.cell), arrival.target);
    view.redraw(arrival.cell, after);
    return GROUNDHOG_REST_SECONDS;
}

// A new groundhog eats as it appears.
double animate(BoardView& view, const GroundhogEntered& entry, const BoardState& after) {
    burst(view, entry.cell);
    redrawAll(view, after);
    return 0;
}

double animate(BoardView& view, const JumpersMoved& moved, const BoardState& after) {
    double seconds = 0;
    for (const Shift& shift : moved.shifts)
        seconds = leap(view, {shift}, after[shift.to].has(pTYPE_JUMP_MONSTER2) ? "Board.bigJumper" : "Board.jumper",
                       after, JUMPER_SECONDS, 24);
    return seconds;
}

double animate(BoardView& view, const JumperSplit& split, const BoardState& after) {
    burst(view, split.shift.from);
    return leap(view, {split.shift}, "Board.jumper", after, JUMPER_SECONDS, 24);
}

double animate(BoardView& view, const Swallowed& meal, const BoardState& after) {
    constexpr double LEAP = .7;
    leap(view, meal.shifts, "Board.swallower", after, LEAP, 40);
    view.after(LEAP, [&view, &meal, &after] {
        playEffect("ZP_consume.mp3");
        redrawAll(view, after);  // other swallow monsters may have recovered from a hit
        for (const Shift& shift : meal.shifts)
            if (const TokenPtr eater = view.token(shift.to))
                eater->pose(repeat(sequence({scaleTo(.13, Vec2{1.2, .85}), scaleTo(.13, 1)}), 3));
    });
    return 1.51;
}

double animate(BoardView& view, const SnowmanCrashed& crash, const BoardState& after) {
    const Vec2 middle = getPointByColRow(crash.cell) + Vec2{BOX / 2, BOX / 2};
    playEffect("ZP_push.mp3");
    shockRing(view, middle, 2 * BOX);
    if (crash.first) quake(view, 4);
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
    return FLIGHT_SECONDS + .3;
}

double animate(BoardView& view, const ColorDoorsChanged& change, const BoardState& after) {
    return turnAllOver(view, change.doors, COVER, after, .12, .32);
}

double animate(BoardView& view, const StormStruck& storm, const BoardState& after) {
    constexpr double BLOW = .6;
    const int kind = view.level.randomStorm.type;
    if (kind == pBuffer_TYPE_IceCube) playEffect("ZP_aerolite.mp3");
    if (kind == pBuffer_TYPE_Freeze) playEffect("ZP_storm.mp3");
    for (Cell cell : storm.cells)
        hurl(view, targetIcon(kind), getPointByColRow(cell) + Vec2{-160, 420}, getPointByColRow(cell), BLOW);
    view.after(BLOW, [&view, &storm, &after] {
        quake(view, 2);
        burstInto(view, storm.cells, after);
    });
    return BLOW + .3;
}

double animate(BoardView& view, const BombsExploded& blast, const BoardState& after) {
    constexpr double SWELLING = .6;
    for (Cell cell : blast.bombs)
        if (const TokenPtr bomb = view.token(cell)) bomb->pose(ease(Ease::In, scaleTo(SWELLING, 1.5)));
    view.after(SWELLING, [&view, &blast, &after] {
        playEffect("ZP_remove2.mp3");
        for (Cell cell : blast.bombs) shockRing(view, getPointByColRow(cell), 1.6 * BOX);
        quake(view, 3);
        burstInto(view, blast.covered, after);
    });
    return SWELLING + .35;
}

double animate(BoardView& view, const PoisonSpread& spread, const BoardState& after) {
    playEffect("ZP_grow.mp3");
    if (const TokenPtr source = view.token(spread.shift.from, COVER)) source->wiggle();
    return leap(view, {spread.shift}, "Board.poison", after, HOP_SECONDS, spread.byFrog ? 22 : 0);
}

double animate(BoardView& view, const ShellsFlipped& flip, const BoardState& after) {
    return turnAllOver(view, flip.opened | flip.closed, PIECE, after, .12, .32);
}

double animate(BoardView& view, const Disguised& change, const BoardState& after) {
    return turnAllOver(view, change.cells, PIECE, after, .4, 1);
}

double animate(BoardView& view, const CageReleased& release, const BoardState& after) {
    playEffect("ZP_yeah1.mp3");
    view.redraw(release.cage, after);
    const int colour = after[release.cage].find(pTYPE_Element_ReScure)->subType;
    constexpr double GAP = .2, FLIGHT = .6;
    double wait = 0;
    for (Cell cell : release.cells) {
        view.after(wait, [&view, &after, shift = Shift{release.cage, cell}, colour] {
            leap(view, {shift}, targetIcon(colour), after, FLIGHT, 2 * BOX);
        });
        wait += GAP;
    }
    return wait + FLIGHT;
}

double animate(BoardView& view, const IceStormBlew& blow, const BoardState& after) {
    constexpr double WINDING_UP = .7;
    playEffect("ZP_tornado.mp3");
    if (const TokenPtr storm = view.token(blow.storm, COVER)) storm->pose(ease(Ease::In, rotateBy(WINDING_UP, 1080)));
    view.after(WINDING_UP, [&view, &blow, &after] {
        shockRing(view, getPointByColRow(blow.storm), 1.7 * BOX);
        burstInto(view, blow.cells, after);
    });
    return 1.05;
}

// In a stack of climbers the top one goes first, so the piece that it displaces sinks past all of them.
double animate(BoardView& view, const Climbed& climb, const BoardState&) {
    const bool lifted = climb.kind == pTYPE_Element_UFO;
    if (lifted) playEffect("ZP_ufo.mp3");
    bool twice = false;
    for (const auto& [from, to] : climb.shifts) {
        twice |= to.row - from.row > 1;
        if (lifted) beam(view, shipPlace(from.col), getPointByColRow(from), .4);
        shiftPieces(view, {{from, to}, {to, from}}, [lifted](Vec2 start, Vec2 goal) {
            if (lifted) return sequence({delay(1. / 3), moveTo(2. / 15, goal)});
            if (goal.y < start.y) return moveTo(.4, goal);
            return sequence({delay(.1), moveTo(.24, goal + Vec2{0, BOX / 2}), moveTo(.34, goal)});
        });
    }
    return lifted || twice ? 1 : .7;
}

// Shows how a rabbit, or the cargo of a UFO, escapes and the level is lost: it hops and leaves the board at the top.
// The icons of the level's targets fly from their counters to its cell.
double animate(BoardView& view, const Escaped& escape, const BoardState& after) {
    playEffect("ZP_hint2.mp3");
    shockRing(view, getPointByColRow(escape.cell), BOX);
    const TokenPtr runaway = view.token(escape.cell);
    if (!runaway) return 0;
    runaway->visible = false;
    view.effects->add(at(make<Token>(runaway->look), runaway->position))
        ->run(sequence({jumpBy(2, {}, 14, 5), ease(Ease::In, moveBy(.7, {0, 420})), removeSelf()}));
    view.after(1, [&view, &after, place = runaway->position] {
        for (int index = 0; const Target& target : after.pCRecords)
            hurl(view, targetIcon(target.type), view.surroundings.counterOf(index++), place, .59);
    });
    return 2.7;
}

double animate(BoardView& view, const RabbitsPutIn& entry, const BoardState& after) {
    burstInto(view, entry.cells, after);
    return .4;
}

double animate(BoardView& view, const FlowersMarked& marks, const BoardState& after) {
    const double seconds = leap(view, marks.shifts, "Board.prey", after);
    // Also redraws the older marks of the flowers, which have counted down.
    view.after(seconds, [&view, &after] { redrawAll(view, after); });
    return seconds;
}

double animate(BoardView& view, const FlowersAte& meal, const BoardState&) {
    constexpr double GAPING = 1;
    view.after(GAPING + HOP_SECONDS, [] { playEffect("ZP_consume.mp3"); });
    for (const auto& [flower, prey] : meal.shifts) {
        if (const TokenPtr mouth = view.token(flower, COVER))
            mouth->pose(sequence({scaleTo(GAPING + HOP_SECONDS, 1.5),
                                  repeat(sequence({scaleTo(.1, Vec2{1.2, .85}), scaleTo(.1, 1)}), 3)}));
        if (const TokenPtr piece = view.take(prey))
            piece->travel(sequence({jumpBy(GAPING, {}, 3, 8),
                                    together({ease(Ease::BackIn, moveTo(HOP_SECONDS, getPointByColRow(flower))),
                                              scaleTo(HOP_SECONDS, .4)}),
                                    removeSelf()}));
    }
    return 2;
}

double animate(BoardView& view, const FlipDoorsTurned& turn, const BoardState& after) {
    view.after(1, [] { playEffect("ZP_box.mp3"); });
    turnOver(view, turn.closed, COVER, after, 1);
    return turnAllOver(view, turn.opened, COVER, after, 1.5, 2);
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
