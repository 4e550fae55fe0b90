// The screen of a match-3 level, from the intro to the end. The rules calculate each action at once, and the board then
// plays it. Until the board is at rest the screen accepts no touches, boosters or pause.
#pragma once

#include "puzzle/level/booster_bar.h"
#include "puzzle/level/top_bar.h"
#include "puzzle/level_run.h"
#include "puzzle/rules/hints.h"
#include "puzzle/view/board_view.h"

namespace puzzle {

// Opens a level like `gui17_Init`. The same `seed` always gives the same game.
void openLevel(int64_t wayPoint, const std::vector<int64_t>& tools, uint64_t seed);

class LevelScreen : public View {
public:
    LevelScreen(const Level& level, std::vector<int64_t> tools, uint64_t seed);

    const Level& level;
    pCombat combat;
    Ref<BoardView> board;
    Ref<TopBar> topBar;
    Ref<BoosterBar> boosters;

    // ---- The start, the clock and the end of the level (lifecycle.cpp)
    bool isAtRest() const { return gameState == Playing; }
    // Returns true if the player can move pieces and use boosters now. A touch during the level's intro ends it.
    bool PVECheckCanTouch();
    // Carries out an action of the rules, and plays what follows. False if the rules refuse it.
    bool act(const std::function<Outcome()>& action);
    void pGameStarTimeByRooke2();  // starts the clock of a timed level after its tutorial
    void pauseClock();
    void resumeClock() { paused = false; }
    double secondsLeft;
    void end(bool won);
    // True once the level is won, or an activity has reached its end. An activity's result then also counts if the
    // player pays to go on, and later leaves or closes the game.
    bool resultCounts = false;
    void leaveBonusTime();  // skips the rest of the bonus time, whose points are counted already

    // ---- Touches on the board (touch.cpp)
    void swapCells(Cell a, Cell b);

    // ---- Using boosters (boosters.cpp)
    void pressBooster(Booster booster);
    bool useBooster(Booster booster, Cell a = {}, Cell b = {});  // uses a booster that the player has

    // ---- Banners, tips and hints (tips.cpp)
    void playPlayerActionType(AvatarAction action);

    // ---- Pausing the level (pause.cpp)
    void pause();
    void close() override;  // called by the return key; opens the pause window

private:
    enum GameState { Intro, Busy, Playing, Asking, Ended } gameState = Intro;

    // ---- The start, the clock and the end of the level (lifecycle.cpp)
    void opened() override;
    void closed() override;
    void tick(double seconds) override;
    void elemetFly();
    void showTools();
    void applyTools();
    void PgameStart();
    void cameToRest();
    void runClock(double seconds);
    void setClock(double seconds);
    void noteResult();

    // ---- Touches on the board (touch.cpp)
    bool touchBegan(Vec2 point);
    void touchMoved(Vec2 point, Vec2 from);
    void touchEnded();
    void select(std::optional<Cell> cell);

    // ---- Using boosters (boosters.cpp)
    void fireEnergyBomb();

    // ---- Banners, tips and hints (tips.cpp)
    double showAround(const Beat& beat);
    double showTipOf(const Tip& tip);
    void countMoves(const Beat& beat);
    void giveTime(Booster booster);
    double showBanner(const std::string& words, const std::string& sound, const std::string& timeline = "Timeline1");
    void waitForPlayer(double seconds);

    // ---- Offers to a player who is about to lose the level (offers.cpp)
    void showPVEGameEndViewUsedOut();
    void showReliveTip();

    std::vector<int64_t> tools;       // items chosen before the level that have yet to take effect
    std::optional<Cell> preNodeInfo;  // the cell of the chosen piece
    std::optional<Tip> nextTip;       // the tip to show once the present banner is gone
    bool started = false, paused = false, lastTimeTips = false;
    bool bonusTime = false;  // the level is won, and a tap leads to the result
    double playedSeconds = 0, idleSeconds = 0;
    double toolSeconds = 0;  // seconds until the animations of these items have ended
    size_t hintsShown = 0;   // the number of hints since the last move
};

}  // namespace puzzle
