// The animation of eliminations: matched pieces burst, special pieces set off each other, and obstacles take their
// hits.
#include "engine/audio.h"
#include "puzzle/view/animations.h"

namespace puzzle {

namespace {

constexpr double BURST_SECONDS = .2, SWEEP_A_CELL = .035, BEAM_SECONDS = .45, CHARGE_SECONDS = .87;
// The seconds in which the pieces of a run slide into the special piece that it makes.
constexpr double SLIDE_SECONDS = .14, MUSHROOM_SECONDS = .4;

double cellsApart(Cell a, Cell b) { return std::max(std::abs(a.row - b.row), std::abs(a.col - b.col)); }
bool isWholeBoard(const SubsetAction& subset) { return subset.eoeType == EOEliminatType5T5 && !subset.anchor.row; }

// The seconds from the beginning of a run or blast until it reaches a cell.
double reachedAfter(const SubsetAction& subset, Cell cell) {
    if (isWholeBoard(subset)) return .1 * std::floor(std::max(std::abs(cell.row - 4.5), std::abs(cell.col - 4.5)));
    switch (subset.eoeType) {
        case EOEliminatType_4_USEROW:
        case EOEliminatType_4_USECOL:
        case EOEliminatType4T4:
        case EOEliminatType4TL:
            return .05 + SWEEP_A_CELL * cellsApart(subset.anchor, cell);
        case EOEliminatType_4_USEBEND:
        case EOEliminatTypeLTL:
            return .08 + .06 * cellsApart(subset.anchor, cell);
        case EOEliminatType4T5:
        case EOEliminatTypeLT5:
            return CHARGE_SECONDS;
        case EOEliminatType_5_SUPER:
        case EOEliminatType5T5:
            return BEAM_SECONDS;
        default:
            return 0;
    }
}

// The seconds from the moment when an elimination reaches a cell until the pieces above the cell may fall.
double clearedAfter(const CellAction& action, const BoardState& after) {
    // The groundhog eats the piece while it walks into the cell.
    if (after[action.cell].has(pTYPE_Element_Turbo)) return GROUNDHOG_STEP_SECONDS;
    if (action.piece.iconIndex == pTYPE_Element_Combinant) return .6;
    double seconds = action.eliminateType == PVEANIMATE_ELIMINATE && action.buff.empty() ? BURST_SECONDS : .3;
    for (const Hit& hit : action.buff) {
        if (hit.barrier.value == pBuffer_TYPE_IceCube) seconds = std::max(seconds, .5);
        if (hit.barrier.value == pTYPE_Element_Barrier && hit.gone) seconds = .6;
    }
    return seconds;
}

// Lightning runs from the colour bomb through all its pieces, one a frame.
void processPVEEffectEliminate5Node(BoardView& view, const SubsetAction& subset) {
    double wait = 0;
    Vec2 from = getPointByColRow(subset.anchor);
    for (const CellAction& action : subset.list) {
        if (action.eliminateType == PVEANIMATE_NONE || action.cell == subset.anchor) continue;
        const Vec2 to = getPointByColRow(action.cell);
        view.after(wait, [&view, from, to, wait] { beam(view, from, to, std::max(0., BEAM_SECONDS - wait)); });
        if (const TokenPtr piece = view.token(action.cell)) piece->wiggle();
        from = to;
        wait += 1. / 60;
    }
}

// Plays a note that rises with each cascade and begins anew after the eighth. Some notes come with a cheer,
// but not after the level is won.
void playElminiateSound(int combo, const BoardState& board) {
    const int note = (std::max(combo, 1) - 1) % 8 + 1;
    playEffect("ZP_removeA" + std::to_string(note) + ".mp3");
    if (note >= 3 && note <= 5 && !board.PassCondition) playEffect("ZP_yeah" + std::to_string(note - 2) + ".mp3");
}

void showBlast(BoardView& view, const SubsetAction& subset) {
    const Vec2 anchor = getPointByColRow(subset.anchor), between = (anchor + getPointByColRow(subset.next)) * .5;
    switch (subset.eoeType) {
        case EOEliminatType_4_USEROW:
        case EOEliminatType_4_USECOL:
            playEffect("ZP_remove1.mp3");
            return sweepLine(view, subset.anchor, subset.eoeType == EOEliminatType_4_USECOL);
        case EOEliminatType4T4:
            playEffect("ZP_remove1.mp3");
            shockRing(view, between, BOX);
            sweepLine(view, subset.anchor, CheckIs4ColUse(subset.value));
            return sweepLine(view, subset.next, CheckIs4ColUse(subset.nextValue));
        case EOEliminatType4TL: {
            playEffect("ZP_push.mp3");
            const bool columns = CheckIs4ColUse(subset.nextValue);
            for (Cell cell : subset.band)
                if (columns ? cell.row == subset.anchor.row : cell.col == subset.anchor.col)
                    sweepLine(view, cell, columns);
            return quake(view, 3);
        }
        case EOEliminatType_4_USEBEND:
            playEffect("ZP_remove2.mp3");
            shockRing(view, anchor, 1.7 * BOX);
            return quake(view, 1.5);
        case EOEliminatTypeLTL:
            playEffect("ZP_remove4.mp3");
            for (double cells : {1.5, 2.5, 3.5}) shockRing(view, between, cells * BOX);
            return quake(view, 4);
        case EOEliminatType_5_SUPER:
            playEffect("ZP_remove3.mp3");
            shockRing(view, anchor, BOX);
            return processPVEEffectEliminate5Node(view, subset);
        case EOEliminatType4T5:
        case EOEliminatTypeLT5:
            playEffect("ZP_cstrengthen4.mp3");
            shockRing(view, anchor, BOX);
            for (const CellAction& action : subset.list) {
                if (action.eliminateType == PVEANIMATE_NONE) continue;
                beam(view, anchor, getPointByColRow(action.cell), CHARGE_SECONDS - .25);
                if (const TokenPtr piece = view.token(action.cell)) piece->wiggle();
            }
            return;
        case EOEliminatType5T5:
            if (!isWholeBoard(subset)) {
                playEffect("ZP_remove4.mp3");
                view.pveAroundEffect(1.5);
                for (Cell cell : {subset.anchor, subset.next})
                    if (const TokenPtr bomb = view.token(cell))
                        bomb->travel(together({moveTo(BEAM_SECONDS, between), rotateBy(BEAM_SECONDS, 720)}));
                return shockRing(view, between, 2 * BOX);
            }
            playEffect("ZP_remove4.mp3");
            flash(view);
            for (double cells : {3, 6}) shockRing(view, BOARD_MIDDLE, cells * BOX);
            return quake(view, 5);
        default:
            return;
    }
}

const char* soundOfMaking(int value) {
    return isStripe(value) ? "ZP_strengthen1.mp3" : CheckIsBendUse(value) ? "ZP_strengthen2.mp3" : "ZP_strengthen3.mp3";
}

// Shows what an eliminated piece yields. A booster, extra moves and the piece itself fly to their counters.
void sendOff(BoardView& view, const CellAction& action, const Look& look) {
    const Vec2 place = getPointByColRow(action.cell);
    const Surroundings& around = view.surroundings;
    if (const auto booster = Booster(action.piece.tempItem)) {
        playEffect("ZP_box.mp3");
        hurl(view, std::to_string(FIRST_BOOSTER_ITEM + booster) + ".png", place, around.cellOf(booster), .4,
             [&around, booster] { around.found(booster); });
    }
    if (action.addedSteps) hurl(view, "Sign.ball", place, around.stepCounter, FLIGHT_SECONDS);
    if (!action.colorDoor) return elementCollectionS(view, look, place, action.target);
    const Vec2 door = getPointByColRow(*action.colorDoor);
    hurl(view, "Small." + std::to_string(colourOf(action.value)), place, door, FLIGHT_SECONDS,
         [&view, door, target = action.target] {
             shockRing(view, door, BOX * .7);
             if (target != NO_TARGET) view.surroundings.collected(target);
         });
}

// Removes a piece, or turns it into a special piece. `gathering` is the cell in which a run makes a special piece: the
// run's other pieces slide into it.
void destoryPveNodeInfo(BoardView& view, const CellAction& action, std::optional<Cell> gathering,
                        const BoardState& after) {
    const Cell cell = action.cell;
    for (const Hit& hit : action.buff) destoryPVEBarrierNode(view, hit, after);
    pveElementScoreUpLoadAnimate(view, action.score, cell);
    if (action.hurtsBoss) hurtBoss(view, cell, after);
    Square& square = view.shown[cell];
    if (action.eliminateType == PVEANIMATE_NONE) {
        if (!square.piece.RMCount || !square.has(pType_Barrier_CNFill)) return;
        square.piece.RMCount = after[cell].piece.RMCount;
        return view.redraw(cell, PIECE, pieceLook(square)) ? view.token(cell)->wiggle() : void();
    }

    const TokenPtr old = view.take(cell);
    const double slide = action.piece.iconIndex == pTYPE_Element_Combinant ? MUSHROOM_SECONDS : SLIDE_SECONDS;
    sendOff(view, action, old ? old->look : Look{});
    burst(view, cell, action.piece.iconIndex);
    if (old && action.target != NO_TARGET) old->remove();
    else if (old && gathering) old->travel(sequence({moveTo(slide, getPointByColRow(*gathering)), removeSelf()}));
    else vanish(old);
    view.shown.removePiece(cell);
    if (action.eliminateType == PVEANIMATE_ELIMINATE) return;

    square.piece = {
        .iconIndex = int8_t(action.value), .flower = action.piece.flower, .flowerSteps = action.piece.flowerSteps};
    if (view.redraw(cell, PIECE, pieceLook(square))) view.token(cell)->springUp();
    shockRing(view, getPointByColRow(cell), BOX * .8);
    if (isSpecial(action.value)) playEffect(soundOfMaking(action.value));
}

const char* soundOfHit(int kind) {
    switch (kind) {
        case pTYPE_Element_Reclaim:
            return "ZP_green.mp3";
        case pTYPE_Element_Barrier:
            return "ZP_grow.mp3";
        case pBuffer_TYPE_Freeze:
            return "ZP_sand.mp3";
        case pTYPE_JUMP_MONSTER:
            return "ZP_tornado.mp3";
        case pBuffer_TYPE_IceCube:
            return "ZP_smash.mp3";
    }
    return nullptr;
}

}  // namespace

void destoryPVEBarrierNode(BoardView& view, const Hit& hit, const BoardState& after) {
    const int kind = hit.barrier.value;
    if (const char* sound = soundOfHit(kind)) view.after(.2, [sound] { playEffect(sound); });
    if (kind != pTYPE_Element_Light) burst(view, hit.cell);
    elementCollectionS(view, {{targetIcon(kind)}}, getPointByColRow(hit.cell), hit.target);

    // Obstacles of a cell are redrawn as they are at the end of the move (`after`). An obstacle on a piece may have
    // fallen to another cell by then, so its piece is changed and redrawn by itself.
    for (Storey storey : {FLOOR, EDGE, COVER})
        view.redraw(hit.cell, storey, lookOf(storey, view.level, after, hit.cell));
    const bool rides = bitOf(kind) & RIDES;
    if (rides) {
        Square& square = view.shown[hit.cell];
        if (hit.gone) square.erase(kind);
        else square.put(hit.barrier);
        if (hit.gone && kind == pTYPE_JUMP_MONSTER3) square.piece = {};
        view.redraw(hit.cell, PIECE, pieceLook(square));
    }
    if (const TokenPtr rest = view.token(hit.cell, rides ? PIECE : COVER); rest && !hit.gone) rest->wiggle();
}

double animate(BoardView& view, const Wave& wave, const BoardState& after) {
    std::vector<double> begins;
    for (const SubsetAction& subset : wave.set) begins.push_back(subset.delayerTime);
    double cleared = 0;
    for (size_t index = 0; index < wave.set.size(); ++index) {
        const SubsetAction& subset = wave.set[index];
        const double begin = begins[index];
        view.after(begin, [&view, &subset] { showBlast(view, subset); });
        cleared = std::max(cleared, begin + BURST_SECONDS);

        std::optional<Cell> gathering;
        for (const CellAction& action : subset.list)
            if (action.eliminateType > PVEANIMATE_ELIMINATE && subset.eoeType <= EOEliminatType_5)
                gathering = action.cell;
        for (const CellAction& action : subset.list) {
            const double moment = begin + reachedAfter(subset, action.cell);
            if (action.TriggerAction > int(index)) begins[size_t(action.TriggerAction)] = moment + .05;
            view.after(moment,
                       [&view, &action, &after, gathering] { destoryPveNodeInfo(view, action, gathering, after); });
            cleared = std::max(cleared, moment + clearedAfter(action, after));
        }
    }
    if (std::ranges::any_of(wave.set, [](const SubsetAction& subset) {
            return subset.eoeType <= EOEliminatType_5 || subset.eoeType == EOEliminatType_5_SUPER;
        }))
        playElminiateSound(wave.eliminateNormalSoundStep, after);
    return cleared;
}

}  // namespace puzzle
