// The bar above a level: its targets, the moves or seconds left, and the score on its way past the three stars.
#pragma once

#include "puzzle/rules/level.h"
#include "ui/view.h"

namespace puzzle {

std::string levelTitle(int64_t wayPoint);

// The bar above the board. Its counters rise only when the collected things have flown to them.
class TopBar : public View {
public:
    TopBar(const Level& level, const BoardState& board);

    // Sets the values to which the targets' counters and the score rise. The score's `pointsOnTheirWay` only show once
    // they have landed.
    void expect(const BoardState& board, int pointsOnTheirWay = 0);
    void refreshPVERecorElementZ(int target);  // called when one thing has reached a target's counter
    void landed(int points);
    void settle();  // shows the final values, because nothing is flying to the bar any more
    void setlastGameStep(int steps, bool warns = true);
    void setPVElastGameTime(int seconds);
    void pveTopBarStandByAnimation();

    // The places of a target's counter and of the score, in the scene's coordinates.
    Vec2 counterOf(int target) const { return middleOf("icon" + std::to_string(target + 1)); }
    Vec2 scorePlace() const;  // the end of the bar's filled part

    std::function<void()> goalReached;

private:
    void tick(double seconds) override;
    void pveTopbarRefresh();
    void tickOff(const std::string& mark, bool done);
    void showScore();
    void showLeft(int count, bool rings);

    const Level& level;
    std::vector<Target> counted, expected;
    int score = 0, expectedScore = 0, onTheirWay = 0, stars = 0, left = -1;
};

}  // namespace puzzle
