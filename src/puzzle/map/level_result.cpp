// The window after a level: its stars and pay, or what was still missing.
#include "engine/action.h"
#include "engine/audio.h"
#include "profile/cooldown.h"
#include "puzzle/level_requests.h"
#include "puzzle/level_run.h"
#include "puzzle/progress.h"
#include "puzzle/windows/parts.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class LevelResultView : public View {
public:
    explicit LevelResultView(bool won) : View("Gui28", "levelResult"), won(won) {
        on("XCmenuhomepageSelector28_03", &View::close);
        on("again", &LevelResultView::playAgain);
    }

    void refresh() override {
        const LevelRun& run = *PGameData;
        const Activity* activity = activityOf(run.wayPoint);
        child<Label>("title")->set(nameOfLevel(run.wayPoint));
        child("won")->visible = won;
        child("lost")->visible = !won;
        child<Label>("score")->set(run.PVEScore);
        child<Label>("best")->set(
            activity
                ? "本周累计：" + std::to_string(flagOfEvent(activity->weekEvent, totalFlag(activity->mainLadder())))
                : "最高分：" + std::to_string(std::max(levelRecord(run.wayPoint).scorePve, run.PVEScore)));
        showRewards(*child("pay"), rewardsIn(*lastLevelPay));
        // An activity pays no reward right after a play, so the window shows the collected things in that place.
        if (activity && !run.pCRecords.empty() && run.pCRecords[0].Index > 0)
            showTargets(*child("pay"), {{run.pCRecords[0].type, run.pCRecords[0].Index}}, 0);

        std::vector<Target> missing;
        for (const Target& target : run.pCRecords)
            if (target.missing() > 0) missing.push_back({target.type, target.missing()});
        child<Label>("reason")->set(missing.empty() ? "分数不足" : "还差这些就过关了");
        const Level* level = MapCondition(run.wayPoint);
        showTargets(*child("missing"), missing, level ? std::max(level->passScore, level->starCondition[0]) : 0);
    }

    void close() override {
        View::close();
        returnToMap();
    }

private:
    void opened() override {
        for (int star = 1; won && star <= PGameData->honor; ++star) {
            const NodePtr node = child("star" + std::to_string(star));
            node->scale = {3, 3};
            node->run(sequence(
                {delay(.35 * star), show(), ease(Ease::In, scaleTo(.18, 1)), call([] { playEffect("star_up"); })}));
        }
    }

    void playAgain() {
        PGameData->gameFail = true;
        remove();
        popUpGateWayView(PGameData->wayPoint);
    }

    const bool won;
};

}  // namespace

void showLevelResult(bool won) { openView<LevelResultView>(won); }

}  // namespace puzzle
