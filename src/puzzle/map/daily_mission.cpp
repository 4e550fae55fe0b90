// The window of today's mission and its reward.
#include "profile/cooldown.h"
#include "puzzle/level_run.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "ui/display.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class DailyMissionView : public View {
public:
    DailyMissionView() : View("Login_16", "dailyMission") {
        on("Login16_01", [this] {
            const auto mission = openDailyMission();
            const bool wantsNew = mission && mission->kind == MISSION_NEW_LEVELS;
            close();
            leadToLevel(wantsNew ? nextLevel(levelRecord(GetMaxMap())) : GetMaxMap());
        });
        on("Login16_02", getTodayDailyReward);
        on("Login16_03", &View::close);
        watch(GetCooldownMgr());
        fill(DailyRewardCallBack, [this](const Value& extra) {
            close();
            showNotice({"每日奖励", "open-treasure-chest", "今日任务完成，明天再来吧。",
                        rewardsIn(field(extra, "rewardTab"))});
        });
    }

    void refresh() override {
        const auto mission = openDailyMission();
        child("claim")->visible = mission && mission->done();
        child("go")->visible = !child("claim")->visible;
        showRewards(*child("pay"), {{GOLD, DAILY_MISSION_GOLD}});
        child<Label>("extra")->set(runningEvent(COOL_EVENT_DAY_EXREWARD) ? "今天还能抽到一件道具"
                                                                         : "明天也完成，还能抽一件道具");
        if (!mission) return child<Label>("goal")->set("新的任务明天到来");
        const std::string target = std::to_string(mission->target);
        child<Label>("goal")->set(mission->kind == MISSION_NEW_LEVELS ? "今日通关" + target + "个新关卡"
                                                                      : "今日进行" + target + "次游戏");
        child<Progress>("bar")->part = double(mission->progress) / double(mission->target);
        child<Label>("count")->set(goalText(mission->progress, mission->target));
    }
};

}  // namespace

void Login15_01() { openView<DailyMissionView>(); }

}  // namespace puzzle
