#include "puzzle/level/top_bar.h"

#include "engine/action.h"
#include "engine/audio.h"
#include "puzzle/windows/parts.h"
#include "runtime/game_clock.h"

namespace puzzle {

static constexpr int FEW_STEPS = 5, FEW_SECONDS = 15;

static void throb(Node& node, double wait = 0) {
    node.run(sequence({delay(wait), scaleTo(.08, 1.3), scaleTo(.16, 1)}));
}

std::string levelTitle(int64_t wayPoint) {
    if (wayPoint != ENERGY_LEVEL) return nameOfLevel(wayPoint);
    return "第" + std::to_string((weekdayOf(gameTime()) + 6) % 7 + 1) + "天";
}

TopBar::TopBar(const Level& level, const BoardState& board)
    : View("Gui17.top"), level(level), counted(board.pCRecords), expected(board.pCRecords) {
    constexpr double TARGET_GAP = 42;
    child<Label>("title")->set(levelTitle(level.wayPoint));
    child<Label>("unit")->set(level.gateStep ? "步数" : "秒");
    child("scoreTarget")->visible = level.mode == PVEPlayModelScore;
    child<Label>("passScore")->set(level.passScore);
    for (size_t i = 0; const NodePtr slot = find("target" + std::to_string(i + 1)); ++i) {
        if (!(slot->visible = i < counted.size())) continue;
        slot->position.x = size.w / 2 + (double(i) - double(counted.size() - 1) / 2) * TARGET_GAP;
        slot->child<Sprite>("icon" + std::to_string(i + 1))->show(targetIcon(counted[i].type));
    }
    if (level.gateStep) setlastGameStep(board.stepsLeft());
    else setPVElastGameTime(level.gateTime);
    pveTopbarRefresh();
    showScore();
}

void TopBar::expect(const BoardState& board, int pointsOnTheirWay) {
    expected = board.pCRecords;
    expectedScore = board.PVEScore;
    onTheirWay += pointsOnTheirWay;
    for (size_t i = 0; i < counted.size(); ++i) counted[i].Index = std::min(counted[i].Index, expected[i].Index);
    pveTopbarRefresh();
}

void TopBar::refreshPVERecorElementZ(int target) {
    int& count = counted[size_t(target)].Index;
    count = std::min(count + 1, expected[size_t(target)].Index);
    throb(*child("icon" + std::to_string(target + 1)));
    pveTopbarRefresh();
}

void TopBar::landed(int points) { onTheirWay = std::max(0, onTheirWay - points); }

void TopBar::settle() {
    counted = expected;
    onTheirWay = 0;
    pveTopbarRefresh();
}

void TopBar::pveTopbarRefresh() {
    for (size_t i = 0; i < counted.size(); ++i) {
        const Target& target = counted[i];
        const bool done = target.num && !target.missing();
        const auto count = child<Label>("count" + std::to_string(i + 1));
        count->set(target.num ? target.missing() : target.Index);
        count->visible = !done;
        tickOff("done" + std::to_string(i + 1), done);
    }
}

void TopBar::tickOff(const std::string& mark, bool done) {
    const NodePtr sign = child(mark);
    if (std::exchange(sign->visible, done) || !done || !onScreen()) return;
    sign->scale = sign->scale * 2.5;
    sign->run(ease(Ease::BackOut, scaleTo(.3, sign->scale * .4)));
    if (goalReached) goalReached();
}

void TopBar::pveTopBarStandByAnimation() {
    for (size_t i = 0; i < counted.size(); ++i)
        if (counted[i].missing()) throb(*child("icon" + std::to_string(i + 1)), .3 * double(i));
}

void TopBar::setlastGameStep(int steps, bool warns) { showLeft(steps, warns && steps <= FEW_STEPS); }
void TopBar::setPVElastGameTime(int seconds) { showLeft(seconds, seconds <= FEW_SECONDS); }

void TopBar::showLeft(int count, bool rings) {
    count = std::max(count, 0);
    if (std::exchange(left, count) == count) return;
    const auto digits = child<Label>("left");
    digits->set(count);
    digits->colour = ::colourOf(rings ? "rose" : "sun");
    if (onScreen()) play(rings ? "timeline3" : "timeline2");
}

void TopBar::tick(double seconds) {
    constexpr double COUNTING = 6;  // in each second the shown score rises by this many times the missing points
    View::tick(seconds);
    const int reached = expectedScore - onTheirWay;
    if (score == reached) return;
    score = std::min(reached, score + int((reached - score) * COUNTING * seconds) + 7);
    showScore();
}

Vec2 TopBar::scorePlace() const {
    const auto bar = child<Progress>("progress");
    return bar->toScene().apply({bar->size.w * bar->part, bar->size.h / 2});
}

// Shows the score in the bar. Each star stands at a third of the bar, however far apart the stars' scores are.
void TopBar::showScore() {
    const int earned = level.honor(score);
    double thirds = earned;
    if (earned < 3) {
        const int from = earned ? level.starCondition[size_t(earned - 1)] : 0;
        thirds += double(score - from) / (level.starCondition[size_t(earned)] - from);
    }
    child<Label>("score")->set(score);
    if (level.mode == PVEPlayModelScore) tickOff("doneScore", score >= level.passScore);
    child<Progress>("progress")->part = thirds / 3;
    for (int star = 1; star <= 3; ++star) {
        const auto mark = child<Sprite>("star" + std::to_string(star));
        mark->show(star <= earned ? "Board.star" : "Board.star.dark");
        if (star > stars && star <= earned) throb(*mark);
    }
    if (std::exchange(stars, earned) < earned) playEffect("ZP_yeah" + std::to_string(earned) + ".mp3");
}

}  // namespace puzzle
