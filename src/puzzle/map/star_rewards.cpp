// The windows of the star rewards, and of the levels on which stars are missing.
#include "profile/cooldown.h"
#include "puzzle/level_run.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/puzzle_rewards.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "ui/display.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class StarRewardView : public View {
public:
    StarRewardView() : View("Gui27.28", "starsClaim") {
        on("XCmenuhomepageSelector27_220", sendStarsRewardRequest);
        on("XCmenuhomepageSelector27_221", &View::close);
        on("XCmenuhomepageSelector27_222", [this] { close(), gui02Init(); });
        fill(starsRewardCallback, [](const Value& extra) { showGains(extra); });
        watch(GetCooldownMgr());
    }

    void refresh() override {
        const int64_t next = flagOfEvent(COOL_PUZZLE_VALUES, StarRewardCount) + 1, stars = getCurrStarsNumber();
        const RewardTier& tier = StarReward[std::min(next, StarReward.size())];
        child<Label>("goal")->set(next > StarReward.size() ? "所有奖励都已领取"
                                                           : "集满" + std::to_string(tier.needs()) + "颗星可以领取");
        child<Progress>("bar")->part = std::min(double(stars) / double(tier.needs()), 1.);
        child<Label>("count")->set(goalText(stars, tier.needs()));
        showRewards(*child("pay"), tier.rewards);
        child("claim")->visible = starTierReached();
        child("more")->visible = !starTierReached() && next <= StarReward.size();
    }

private:
    void opened() override { noteTipFollowed(STARS_TIP); }
};

class MissingStarsView : public View {
public:
    MissingStarsView() : View("Gui02.1", "gui02_Table.gameLayer") {
        on("XCmenuhomepageSelector02_04", &View::close);
        on("XCmenuhomepageSelector02_06", [] { win27_22_init(PRIVILEGE_TAB); });
        onRow("XCmenuhomepageSelector02_05", [this](int row) { close(), popUpGateWayView(levels[size_t(row - 1)]); });
    }

    void refresh() override {
        int missing = 0;
        levels.clear();
        for (int64_t level = MIN_MAPID; level <= GetMaxMap(); ++level) {
            missing += 3 - starsOn(level);
            if (starsOn(level) < 3) levels.push_back(level);
        }
        child<Label>("missing")->set("亲，目前最多还能获得" + std::to_string(missing) + "颗星星哦");
        showRows("levels", levels.size(), [this](Node& cell, int row) {
            cell.child<Label>("number")->set(levelNumber(levels[size_t(row - 1)]));
            cell.child<Stars>("stars")->count = starsOn(levels[size_t(row - 1)]);
        });
    }

private:
    static int starsOn(int64_t level) { return int(std::max<int64_t>(levelRecord(level).honorPve, 0)); }

    std::vector<int64_t> levels;
};

}  // namespace

void XCmenuhomepageSelector27_40() { openView<StarRewardView>(); }
void gui02Init() { openView<MissingStarsView>(); }

}  // namespace puzzle
