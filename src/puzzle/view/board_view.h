// The board on the screen. It plays the events of a move one after another. The rules have calculated the whole move
// already, so the view never reads their state: each event brings a copy of the board. Points are those of the level's
// screen.
#pragma once

#include "engine/action.h"
#include "puzzle/view/look.h"
#include "puzzle/view/playback.h"

namespace puzzle {

constexpr double BOX = 37;  // the side of a cell, in points
constexpr Vec2 BOARD_CORNER{12, 68}, BOARD_MIDDLE{160, 216};
constexpr double SWAP_SECONDS = .15, RESHUFFLE_SECONDS = 3;
constexpr double CLOUD_ROW_SECONDS = .3;
constexpr double EXTRA_SECONDS = .6;  // the seconds in which added moves or time fly to their counter

// After a won level, each unused move flies to the board and turns a piece into a special piece. Returns the second at
// which move `index` arrives.
constexpr double awardLanding(int index) { return .63 + .3 * index; }

// The middle of a cell, which may lie off the board.
Vec2 getPointByColRow(Cell cell);
Cell cellAt(Vec2 point);  // the cell at a point of the screen; the cell may lie off the board

// The picture in one layer of one cell, such as the cell's piece or its floor.
class Token : public Node {
public:
    explicit Token(Look look = {});
    const Look look;

    enum Tag { MOVING = 1, POSING };
    void travel(const ActionPtr& way);                    // moves the picture; an earlier movement ends
    void pose(const ActionPtr& action, double from = 1);  // scales or turns the picture for a moment
    void springUp();
    void wiggle();
    // Plain pieces are drawn as pets. Gives a pet another face, for some seconds or until the next one: "Blink",
    // "Gape", "Cheer", "Look.1" to "Look.4" by the directions of doors, or its usual "Piece". Other pieces have no
    // face.
    void makeFace(const std::string& face, double seconds = 0);
};
using TokenPtr = std::shared_ptr<Token>;

// The functions and values that the board's animations need from the screen around the board.
struct Surroundings {
    Vec2 stepCounter;
    std::function<Vec2()> scoreBar;
    std::function<Vec2(int target)> counterOf;
    std::function<Vec2(Booster)> cellOf;  // the place of a booster in the booster bar
    std::function<void(int target)> collected;
    std::function<void(int points)> landed;  // called when points have flown to the score bar
    std::function<void(Booster)> found;      // called when a booster was found in a box
    // Called when an event begins to play. Returns the seconds that the screen itself needs for the event.
    std::function<double(const Beat&)> begins;
};

class BoardView : public Node {
public:
    BoardView(const Level& level, const BoardState& board, Surroundings surroundings);
    static constexpr bool WITHOUT_STAND_IN = true;

    const Level& level;
    const Surroundings surroundings;
    BoardState shown;  // the board as it is shown; each cell changes when the animation of its event has ended

    void play(std::vector<Beat> beats, std::function<void()> done);
    bool isPlaying() const { return playback.isPlaying(); }
    // Makes all cells look as on `board`. Returns how many pictures had to change.
    int match(const BoardState& board);
    int match(const BoardState& board, Cells cells);  // the same for these cells only
    int mended = 0;                                   // how many pictures animations have left wrong; should stay 0

    // ---- Functions for the board's animations

    TokenPtr token(Cell cell, Storey storey = PIECE) const { return tokens[storey][indexOf(cell)].lock(); }
    TokenPtr take(Cell cell, Storey storey = PIECE);  // takes a picture from its cell, to move it; it stays visible
    void put(Cell cell, const TokenPtr& piece);       // makes a picture belong to a cell, without moving it
    TokenPtr create(const Look& look, Cell cell, Storey storey = PIECE);  // adds a picture that belongs to no cell yet
    bool redraw(Cell cell, Storey storey, const Look& look);  // redraws one layer of a cell; true if it has changed
    void redraw(Cell cell, const BoardState& board);          // redraws all layers of a cell
    // Holds the pictures of all cells. A cloud board scrolls by moving it.
    NodePtr sheet() const { return tokenSheet.lock(); }
    Ref<Node> effects;  // holds the effects that are drawn above the board
    Ref<Node> boss;
    void showBoss(const std::optional<Boss>& now);
    void showShips(const BoardState& board);  // a ship waits below each column that holds a cargo

    // ---- While the board waits for the player (idle.cpp)

    // Animations of the board when the level starts. Some of these functions return the seconds for which the level has
    // to wait.
    void open(const std::vector<std::array<Square, pMaxCol>>* cloudRows);  // lets the level's pieces appear
    double playElementUFOShowAnimate();
    double cloundsElementMoveUp();  // a cloud board first shows its foot, and then scrolls up to where the level begins
    void choose(std::optional<Cell> cell);   // marks the chosen piece, or none; also ends a hint
    void lean(Cell cell, Vec2 by);           // the chosen piece follows the finger a little
    void lookAt(std::optional<Vec2> point);  // the pets around this point look at it
    void bounce(Cell a, Cell b);             // shows a swap that isn't allowed; takes twice `SWAP_SECONDS`
    void hint(Cells cells, Shift swap);
    void stir();           // lets some pieces of one colour wiggle
    void blink(int turn);  // a few pets blink, others at every turn; monsters near the road's end wiggle
    void cheer();          // lets all pets cheer when a goal is reached
    // Animations that return how many seconds they take.
    double openFlowers();    // opens the flowers before the first move
    double playRoadHeart();  // the heart at the road's end beats when a monster has reached it
    void showTurboBETips();
    void pveAroundEffect(double seconds);  // lights blink around the board's rim

private:
    void draw(Painter&) override;

    std::array<std::array<Ref<Token>, CELL_COUNT>, STOREYS.size()> tokens;
    Ref<Node> tokenSheet, ships, markers;
    Playback playback{*this};
    int breforeStandbyIndex = 0;  // the colour of the pieces that wiggled last, see `stir`
};

}  // namespace puzzle
