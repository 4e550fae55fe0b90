// The board between moves: how it opens, the chosen piece, the swap that isn't allowed, and hints.
#include "engine/audio.h"
#include "engine/sprite.h"
#include "puzzle/rules/cells.h"
#include "puzzle/view/animations.h"
#include "runtime/chance.h"

namespace puzzle {

// Draws the lowest rows of a cloud board, which is taller than the screen. The level starts with them, and then scrolls
// up.
static void showFootOfClouds(BoardView& view, const std::vector<std::array<Square, pMaxCol>>& rows) {
    const int hidden = int(rows.size()) - pMaxRow;
    BoardState row;
    for (int depth = 0; depth < hidden; ++depth)
        for (int col = 1; col <= pMaxCol; ++col) {
            // A cell on the board whose floor has the same shade as the hidden cell's.
            const Cell standIn{1 + (depth + 1) % 2, col};
            row[standIn] = rows[size_t(pMaxRow + depth)][size_t(col - 1)];
            for (Storey storey : STOREYS) view.create(lookOf(storey, view.level, row, standIn), {-depth, col}, storey);
        }
    view.sheet()->position = {0, BOX * hidden};
}

void BoardView::open(const std::vector<std::array<Square, pMaxCol>>* cloudRows) {
    ships->visible = false;
    if (cloudRows) return showFootOfClouds(*this, *cloudRows);
    for (Cell cell : ALL_CELLS)
        if (const TokenPtr piece = token(cell))
            piece->pose(sequence({delay(double(anyOf(0, 49)) / 100), ease(Ease::BackOut, scaleTo(.25, 1))}), 0);
    walkOntoRoad(*this);
}

// Shows the ships of the UFOs. They hover over the board before they sink to their places.
double BoardView::playElementUFOShowAnimate() {
    ships->visible = true;
    if (ships->children().empty()) return 0;
    playEffect("ZP_ufo.mp3");
    ships->position = {0, BOX * pMaxRow};
    ships->run(sequence({jumpBy(1.8, {0, -3 * BOX}, 10, 3), moveTo(.3, {})}));
    return 2.7;
}

double BoardView::cloundsElementMoveUp() {
    const double seconds = CLOUD_ROW_SECONDS * tokenSheet->position.y / BOX;
    if (seconds <= 0) return 0;
    for (const NodePtr& token : tokenSheet->children())
        if (token->position.y < BOARD_CORNER.y) token->run(sequence({delay(seconds), removeSelf()}));
    tokenSheet->run(ease(Ease::SineInOut, moveTo(seconds, {})));
    return seconds;
}

void BoardView::choose(std::optional<Cell> cell) {
    markers->removeChildren();
    if (!cell) return;
    markers->add(at(make<Sprite>("Board.chosen"), getPointByColRow(*cell)))
        ->run(forever(sequence({scaleTo(.3, 1.08), scaleTo(.3, 1)})));
    if (const TokenPtr piece = token(*cell)) piece->pose(sequence({scaleTo(.06, 1.18), scaleTo(.12, 1)}));
    for (Cell near : around(*cell))
        if (near != *cell && isPlainColour(shown[near]) && token(near))
            token(near)->pose(sequence({scaleTo(.08, .93), scaleTo(.14, 1)}));
}

void BoardView::lean(Cell cell, Vec2 by) {
    (std::abs(by.x) > std::abs(by.y) ? by.y : by.x) = 0;
    if (by.length() > BOX / 3) by = by * (BOX / 3 / by.length());
    if (const TokenPtr piece = token(cell)) piece->travel(moveTo(.04, getPointByColRow(cell) + by));
}

void BoardView::lookAt(std::optional<Vec2> point) {
    constexpr double SEEN_FROM = 3.2 * BOX;
    for (Cell cell : ALL_CELLS) {
        const TokenPtr pet = token(cell);
        if (!pet || !isColour(shown.valueAt(cell))) continue;
        const Vec2 way = point ? *point - getPointByColRow(cell) : Vec2{};
        const bool sideways = std::abs(way.x) > std::abs(way.y);
        const int direction = sideways ? (way.x < 0 ? DOOR_LEFT : DOOR_RIGHT) : (way.y > 0 ? DOOR_UP : DOOR_DOWN);
        const bool looks = way.length() > BOX / 4 && way.length() < SEEN_FROM;
        pet->makeFace(looks ? "Look." + std::to_string(direction) : "Piece");
    }
}

void BoardView::bounce(Cell a, Cell b) {
    for (const auto& [from, to] : {Shift{a, b}, Shift{b, a}})
        if (const TokenPtr piece = token(from))
            piece->travel(ease(Ease::SineInOut, sequence({moveTo(SWAP_SECONDS, getPointByColRow(to)),
                                                          moveTo(SWAP_SECONDS, getPointByColRow(from))})));
    after(SWAP_SECONDS, [] { playEffect("ZP_exchange.mp3"); });
}

void BoardView::hint(Cells cells, Shift swap) {
    playEffect("ZP_hint.mp3");
    for (Cell cell : cells) {
        if (const TokenPtr piece = token(cell); piece && cell != swap.from && cell != swap.to)
            piece->travel(repeat(sequence({jumpBy(.34, {}, 7), delay(.1)}), 4));
        markers->add(at(make<Sprite>("Board.hint"), getPointByColRow(cell)))->run(sequence({delay(1.8), removeSelf()}));
    }
    for (const auto& [from, to] : {swap, Shift{swap.to, swap.from}}) {
        const Vec2 home = getPointByColRow(from), nudge = (getPointByColRow(to) - home) * .14;
        if (const TokenPtr piece = token(from))
            piece->travel(repeat(sequence({jumpBy(.22, nudge, 5), jumpBy(.22, nudge * -1, 5)}), 4));
    }
}

void BoardView::stir() {
    breforeStandbyIndex = 1 + int(breforeStandbyIndex + anyOf(0, pNormalMax_ICON - 2)) % pNormalMax_ICON;
    for (Cell cell : ALL_CELLS)
        if (shown.valueAt(cell) == breforeStandbyIndex && token(cell) && anyOf(1, 5) <= 3) token(cell)->wiggle();
}

void BoardView::blink(int turn) {
    for (Cell cell : ALL_CELLS)
        if ((int(indexOf(cell)) * 7 + turn * 5) % 17 == 0 && isColour(shown.valueAt(cell)) && token(cell))
            token(cell)->makeFace("Blink", .14);
    constexpr size_t NEAR_THE_HEART = 5;
    const std::vector<Cell>& road = level.roadInfo.roads;
    for (size_t place = road.size() - std::min(road.size(), NEAR_THE_HEART); place < road.size(); ++place)
        if (turn % 2 && shown[road[place]].has(pType_Barrier_CNFill) && token(road[place]))
            token(road[place])->wiggle();
}

void BoardView::cheer() {
    for (Cell cell : ALL_CELLS) {
        const TokenPtr pet = token(cell);
        if (!pet || !isColour(shown.valueAt(cell))) continue;
        pet->makeFace("Cheer", 1.1);
        if (!pet->running(Token::MOVING))
            pet->pose(sequence({delay(double(anyOf(0, 20)) / 100),
                                repeat(sequence({scaleTo(.12, Vec2{.92, 1.12}), scaleTo(.14, Vec2{1.06, .94})}), 2),
                                scaleTo(.1, 1)}));
    }
}

double BoardView::openFlowers() {
    constexpr double OPENING = .6;
    const Cells flowers = shown.cellsWith(pTYPE_Element_Shell2);
    if (!flowers) return 0;
    playEffect("ZP_grow.mp3");
    for (Cell cell : flowers)
        if (const TokenPtr flower = token(cell, COVER)) flower->pose(ease(Ease::BackOut, scaleTo(OPENING, 1)), .3);
    return OPENING;
}

double BoardView::playRoadHeart() {
    constexpr double BEAT = .2;
    if (level.roadInfo.roads.empty()) return 0;
    playEffect("ZP_hint2.mp3");
    const NodePtr heart = addPicture(*this, "Board.heart", getPointByColRow(level.roadInfo.roads.back()));
    heart->run(sequence({repeat(sequence({scaleTo(BEAT / 2, 1.5), scaleTo(BEAT, 1)}), 2), delay(BEAT), removeSelf()}));
    return 4 * BEAT;
}

void BoardView::pveAroundEffect(double seconds) {
    constexpr double BLINK = .25;
    auto hasTile = [this](Cell cell) { return checkBound(cell) && token(cell, RIM); };
    for (Cell cell : ALL_CELLS)
        for (Cell beyond : neighbours(cell)) {
            if (!hasTile(cell) || hasTile(beyond)) continue;
            const Vec2 middle = getPointByColRow(cell);
            const NodePtr lamp = addPicture(*this, "Effect.spark", middle + (getPointByColRow(beyond) - middle) * .55);
            lamp->run(sequence({delay((cell.row + cell.col) % 2 * BLINK),
                                repeat(sequence({scaleTo(BLINK, 1.4), scaleTo(BLINK, .4)}), int(seconds / 2 / BLINK)),
                                removeSelf()}));
        }
}

void BoardView::showTurboBETips() {
    for (const std::vector<Cell>& path : level.paths) {
        double wait = 0;
        for (Cell cell : path) {
            const NodePtr glow = addPicture(*this, "Board.light", getPointByColRow(cell));
            glow->opacity = 0;
            glow->run(sequence({delay(wait += 2. / 15), fadeTo(.15, .8), fadeTo(.5, 0), removeSelf()}));
        }
    }
}

}  // namespace puzzle
