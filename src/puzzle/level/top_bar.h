// The level's head: its targets, the moves or seconds left, and the score on its way past the three stars.
#pragma once

#include "puzzle/rules/level.h"
#include "ui/view.h"

namespace puzzle {

std::string levelTitle(int64_t wayPoint);

// The counters follow the board only as fast as things fly to them.
class TopBar : public View {
public:
    TopBar(const Level& level, const BoardState& board);

    // What the counters are to reach; they never show more. So many of its points have yet to land.
    void expect(const BoardState& board, int pointsOnTheirWay = 0);
    void refreshPVERecorElementZ(int target);  // one has arrived
    void landed(int points);
    void settle();  // all have
    void setlastGameStep(int steps, bool warns = true);
    void setPVElastGameTime(int seconds);
    void pveTopBarStandByAnimation();

    // In the scene.
    Vec2 counterOf(int target) const { return middleOf("icon" + std::to_string(target + 1)); }
    Vec2 scorePlace() const;  // the end of the bar, as far as it is filled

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
