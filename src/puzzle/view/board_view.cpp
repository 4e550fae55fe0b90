#include "puzzle/view/board_view.h"

#include "engine/widgets.h"
#include "puzzle/view/animations.h"
#include "puzzle/view/steady_sprite.h"

namespace puzzle {

Vec2 getPointByColRow(Cell cell) { return BOARD_CORNER + Vec2{cell.col - .5, cell.row - .5} * BOX; }

Cell cellAt(Vec2 point) {
    const Vec2 inside = point - BOARD_CORNER;
    return {int(std::floor(inside.y / BOX)) + 1, int(std::floor(inside.x / BOX)) + 1};
}

Token::Token(Look shows) : look(std::move(shows)) {
    const bool pulses = std::ranges::any_of(look.pictures, [](auto& name) { return name.starts_with("Merged."); });
    for (const std::string& picture : look.pictures) {
        auto sprite = add(at(make<SteadySprite>(picture), {}));
        if (pulses) sprite->run(forever(sequence({delay(.8), scaleTo(.2, 1.1), scaleTo(.2, 1)})));
    }
    if (look.digit <= 0) return;
    const Vec2 corner{10.5, -10.5};
    add(at(make<SteadySprite>("Board.digit"), corner));
    add(at(make<Label>(std::to_string(look.digit), 9, ::colourOf("paper")), corner));
}

void Token::travel(const ActionPtr& way) {
    stopActions(MOVING);
    run(way, MOVING);
}

void Token::pose(const ActionPtr& action, double from) {
    stopActions(POSING);
    scale = {from, from};
    rotation = 0;
    run(action, POSING);
}

void Token::springUp() { pose(ease(Ease::BackOut, scaleTo(.22, 1)), .55); }

void Token::wiggle() { pose(sequence({rotateBy(.07, 10), rotateBy(.14, -20), rotateBy(.12, 16), rotateBy(.06, -6)})); }

void Token::makeFace(const std::string& face, double seconds) {
    constexpr std::string_view PET = "Piece.";
    if (look.pictures.size() != 1 || !look.pictures[0].starts_with(PET)) return;
    const int colour = look.pictures[0].back() - '0';
    if (!isColour(colour)) return;
    Sprite& pet = static_cast<Sprite&>(*children().front());
    pet.stopActions();
    pet.show(face + "." + std::to_string(colour));
    if (seconds > 0) pet.run(sequence({delay(seconds), call([&pet, usual = look.pictures[0]] { pet.show(usual); })}));
}

BoardView::BoardView(const Level& level, const BoardState& board, Surroundings surroundings)
    : level(level), surroundings(std::move(surroundings)) {
    constexpr double MARGIN = 8;  // space around the board for its rim and what stands on the rim
    name = "board";
    size = {320, 480};
    fleeting = true;
    auto window = add(make<Clip>(Size{BOX * pMaxCol + 2 * MARGIN, BOX * pMaxRow + 2 * MARGIN}));
    window->name = "pieces";
    window->anchor = {};
    window->position = BOARD_CORNER - Vec2{MARGIN, MARGIN};
    auto origin = window->add(make<Node>());
    origin->position = window->position * -1;
    tokenSheet = origin->add(make<Node>());
    ships = add(make<Node>(), 1);
    markers = add(make<Node>(), 1);
    effects = add(make<Node>(), 2);
    match(board);
}

// Keeps the pictures of a blast in the cache, since rendering them in the frame in which it begins would take too long.
void BoardView::draw(Painter&) {
    for (const char* picture : {"Effect.ring", "Effect.band", "Effect.dart", "Effect.bomb", "Stripes.bend"})
        pictureRegion(picture, director().viewScale().x);
    for (int colour = 1; colour <= pNormalMax_ICON; ++colour)
        for (const char* face : {"Furious.", "Gape."})
            pictureRegion(face + std::to_string(colour), director().viewScale().x);
}

TokenPtr BoardView::take(Cell cell, Storey storey) { return std::exchange(tokens[storey][indexOf(cell)], {}).lock(); }

void BoardView::put(Cell cell, const TokenPtr& piece) {
    if (const TokenPtr old = take(cell)) old->remove();
    tokens[PIECE][indexOf(cell)] = piece;
}

TokenPtr BoardView::create(const Look& look, Cell cell, Storey storey) {
    const int lower = storey == COVER ? pMaxRow - cell.row : 0;  // lower clouds are drawn over upper ones
    return tokenSheet->add(at(make<Token>(look), getPointByColRow(cell)), storey + lower);
}

bool BoardView::redraw(Cell cell, Storey storey, const Look& look) {
    const TokenPtr old = token(cell, storey);
    if (old ? old->look == look : look.pictures.empty()) return false;
    if (old) take(cell, storey)->remove();
    if (!look.pictures.empty()) tokens[storey][indexOf(cell)] = create(look, cell, storey);
    return true;
}

void BoardView::redraw(Cell cell, const BoardState& board) {
    for (Storey storey : STOREYS)
        if (redraw(cell, storey, lookOf(storey, level, board, cell)) && storey >= PIECE && token(cell, storey))
            token(cell, storey)->springUp();
}

int BoardView::match(const BoardState& board, Cells cells) {
    int wrong = 0;
    for (Cell cell : cells) {
        shown[cell] = board[cell];
        for (Storey storey : STOREYS) wrong += redraw(cell, storey, lookOf(storey, level, board, cell));
        if (const TokenPtr piece = token(cell)) {
            piece->stopActions(Token::MOVING);
            piece->position = getPointByColRow(cell);
            piece->opacity = 1;
        }
    }
    return wrong;
}

int BoardView::match(const BoardState& board) {
    showBoss(board.SWMonster);
    showShips(board);
    shown = board;
    return match(board, ALL_CELLS);
}

void BoardView::play(std::vector<Beat> beats, std::function<void()> done) {
    choose({});
    playback.play(std::move(beats), std::move(done));
}

}  // namespace puzzle
