// One level from its intro to its end. The rules resolve each action at once; the board then plays it, and until it
// rests the screen takes no touch, booster or pause.
#pragma once

#include "puzzle/level/booster_bar.h"
#include "puzzle/level/top_bar.h"
#include "puzzle/level_run.h"
#include "puzzle/rules/hints.h"
#include "puzzle/view/board_view.h"

namespace puzzle {

// As `gui17_Init`, but the same seed gives the same game.
void openLevel(int64_t wayPoint, const std::vector<int64_t>& tools, uint64_t seed);

class LevelScreen : public View {
public:
    LevelScreen(const Level& level, std::vector<int64_t> tools, uint64_t seed);

    const Level& level;
    pCombat combat;
    Ref<BoardView> board;
    Ref<TopBar> topBar;
    Ref<BoosterBar> boosters;

    // ---- lifecycle.cpp
    bool isAtRest() const { return gameState == Playing; }
    bool PVECheckCanTouch();  // also cuts the intro short
    // Does something to the rules and plays what follows. False if they refuse.
    bool act(const std::function<Outcome()>& action);
    void pGameStarTimeByRooke2();  // the start of a timed level, after its lesson
    void pauseClock();
    void resumeClock() { paused = false; }
    double secondsLeft;
    void end(bool won);
    void leaveBonusTime();  // the points are counted already

    // ---- touch.cpp
    void swapCells(Cell a, Cell b);

    // ---- boosters.cpp
    void pressBooster(Booster booster);
    bool useBooster(Booster booster, Cell a = {}, Cell b = {});  // one that the player holds

    // ---- tips.cpp
    void playPlayerActionType(AvatarAction action);

    // ---- pause.cpp
    void pause();
    void close() override;  // the return key

private:
    enum GameState { Intro, Busy, Playing, Asking, Ended } gameState = Intro;

    // ---- lifecycle.cpp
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

    // ---- touch.cpp
    bool touchBegan(Vec2 point);
    void touchMoved(Vec2 point, Vec2 from);
    void touchEnded();
    void select(std::optional<Cell> cell);

    // ---- boosters.cpp
    void fireEnergyBomb();

    // ---- tips.cpp
    double showAround(const Beat& beat);
    double showTipOf(const Tip& tip);
    void countMoves(const Beat& beat);
    void giveTime(Booster booster);
    double showBanner(const std::string& words, const std::string& sound, const std::string& timeline = "Timeline1");
    void waitForPlayer(double seconds);

    // ---- offers.cpp
    void showPVEGameEndViewUsedOut();
    void showReliveTip();

    std::vector<int64_t> tools;       // that are still to take effect
    std::optional<Cell> preNodeInfo;  // the chosen piece
    std::optional<Tip> nextTip;       // it waits for the banner that stands
    bool started = false, paused = false, lastTimeTips = false;
    bool bonusTime = false;  // it is won, and a tap brings the result
    double playedSeconds = 0, idleSeconds = 0;
    double toolSeconds = 0;  // for so long yet the props keep the level from starting
    size_t hintsShown = 0;   // since the last move
};

}  // namespace puzzle
