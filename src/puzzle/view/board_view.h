// The board on the screen. It plays the beats of a move and never reads the rules' own state: each
// beat brings the board that it leaves behind. Its points are those of the level's screen.
#pragma once

#include "engine/action.h"
#include "puzzle/view/look.h"
#include "puzzle/view/playback.h"

namespace puzzle {

constexpr double BOX = 37;  // a cell's side
constexpr Vec2 BOARD_CORNER{12, 68}, BOARD_MIDDLE{160, 216};
constexpr double SWAP_SECONDS = .15, RESHUFFLE_SECONDS = 3;
constexpr double CLOUD_ROW_SECONDS = .3;
constexpr double EXTRA_SECONDS = .6;  // until more moves or time have flown to their counter

// When the move of that index, of those that were left, lands on the board as a stripe.
constexpr double awardLanding(int index) { return .63 + .3 * index; }

// The middle of a cell, also of one that lies off the board.
Vec2 getPointByColRow(Cell cell);
Cell cellAt(Vec2 point);  // it may lie off the board

// What one storey of one cell shows.
class Token : public Node {
public:
    explicit Token(Look look = {});
    const Look look;

    enum Tag { MOVING = 1, POSING };
    void travel(const ActionPtr& way);                    // in place of the way that it was on
    void pose(const ActionPtr& action, double from = 1);  // scales or turns it for a moment
    void springUp();
    void wiggle();
    // If it is a plain pet, it makes a face for so long, or until the next one: "Blink", "Gape", "Cheer", "Look.1" to
    // "Look.4" for the directions of doors, or its usual "Piece".
    void makeFace(const std::string& face, double seconds = 0);
};
using TokenPtr = std::shared_ptr<Token>;

// What stands around the board, as far as its animations lead there.
struct Surroundings {
    Vec2 stepCounter;
    std::function<Vec2()> scoreBar;
    std::function<Vec2(int target)> counterOf;
    std::function<Vec2(Booster)> cellOf;  // in the booster bar
    std::function<void(int target)> collected;
    std::function<void(int points)> landed;  // of those that `begins` left out
    std::function<void(Booster)> found;      // in a box
    // Told as a beat begins. Gives the seconds that the screen itself needs for it.
    std::function<double(const Beat&)> begins;
};

class BoardView : public Node {
public:
    BoardView(const Level& level, const BoardState& board, Surroundings surroundings);
    static constexpr bool WITHOUT_STAND_IN = true;

    const Level& level;
    const Surroundings surroundings;
    BoardState shown;  // while beats play: each cell as the last that is done with it has left it

    void play(std::vector<Beat> beats, std::function<void()> done);
    bool isPlaying() const { return playback.isPlaying(); }
    // Brings every token up to date, and tells how many weren't.
    int match(const BoardState& board);
    int match(const BoardState& board, Cells cells);  // only theirs
    int mended = 0;                                   // tokens that animations have left wrong; none should

    // ---- For the animations

    TokenPtr token(Cell cell, Storey storey = PIECE) const { return tokens[storey][indexOf(cell)].lock(); }
    TokenPtr take(Cell cell, Storey storey = PIECE);  // it stays on the screen, but is the cell's no longer
    void put(Cell cell, const TokenPtr& piece);       // a taken one becomes the cell's; it isn't moved
    TokenPtr create(const Look& look, Cell cell, Storey storey = PIECE);  // at the cell, and nobody's
    bool redraw(Cell cell, Storey storey, const Look& look);              // true if it has changed
    void redraw(Cell cell, const BoardState& board);                      // what changes springs up
    NodePtr sheet() const { return tokenSheet.lock(); }  // holds all tokens; a cloud board scrolls by moving it
    Ref<Node> effects;                                   // over the board
    Ref<Node> boss;
    void showBoss(const std::optional<Boss>& now);
    void showShips(const BoardState& board);  // one waits below each column that holds a cargo

    // ---- While it waits for the player (idle.cpp)

    // The board's entrances; those that the level waits for give their seconds.
    void open(const std::vector<std::array<Square, pMaxCol>>* cloudRows);  // the pieces appear
    double playElementUFOShowAnimate();
    double cloundsElementMoveUp();          // a cloud board opens at its foot, and scrolls up to where the level begins
    void choose(std::optional<Cell> cell);  // also ends a hint
    void lean(Cell cell, Vec2 by);          // the chosen piece follows the finger a little
    void lookAt(std::optional<Vec2> point);  // the pets around follow it with their eyes
    void bounce(Cell a, Cell b);             // a useless swap; takes twice `SWAP_SECONDS`
    void hint(Cells cells, Shift swap);
    void stir();           // some pieces of one colour wiggle
    void blink(int turn);  // a few pets, others every turn; and who is near the road's end stirs
    void cheer();          // all pets, at a goal
    // These give their seconds.
    double openFlowers();    // before the first move
    double playRoadHeart();  // it beats once more under the monster that has reached it
    void showTurboBETips();
    void pveAroundEffect(double seconds);  // lights run round the rim

private:
    void draw(Painter&) override;

    std::array<std::array<Ref<Token>, CELL_COUNT>, STOREYS.size()> tokens;
    Ref<Node> tokenSheet, ships, markers;
    Playback playback{*this};
    int breforeStandbyIndex = 0;  // the colour that stirred last
};

}  // namespace puzzle
