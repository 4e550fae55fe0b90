// The two activity levels: their rule, the plays left, the week's best and what it pays.
#include "profile/cooldown.h"
#include "puzzle/level_requests.h"
#include "puzzle/level_run.h"
#include "puzzle/map/map_screen.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/remote_config.h"
#include "runtime/result_codes.h"
#include "runtime/user_default.h"
#include "ui/view.h"

namespace puzzle {
namespace {

const char* ruleOf(const Activity& activity) {
    return activity.level == ENERGY_LEVEL ? "在限定步数内尽量多地收集能量。每天免费挑战3次，奖励每周一重置。"
                                          : "拦住路上的小恶魔，坚持得越久分数越高。周六、周日每天免费挑战3次。";
}

class ActivityLevelView : public View {
public:
    explicit ActivityLevelView(const Activity& activity) : View("Gui31", "activityLayer"), activity(activity) {
        on("start", [this] { startPuzzleLevel(this->activity.level); });
        on("claim", [this] { getActivityTier(this->activity.level); });
        fill(levelStartCallback, &ActivityLevelView::started);
        fill(activityTierCallback, [](const Value& extra) { showGains(extra); });
        watch(GetCooldownMgr());
    }

    void refresh() override {
        const int64_t plays = eventFlag(COOL_STARWAR, activity.plays), best = eventFlag(activity.weekEvent, 0);
        child<Label>("title")->set(nameOfLevel(activity.level));
        child<Label>("rule")->set(ruleOf(activity));
        child<Label>("best")->set("本周最佳：" + std::to_string(best));
        child<Label>("plays")->set(plays > 0 ? "今日免费" + std::to_string(plays) + "次"
                                             : "消耗" + std::to_string(LEVEL_ENERGY) + "点能量");
        showRows("tiers", size_t(activity.tiers.size()), [=, this](Node& node, int row) {
            const int64_t claimed = eventFlag(activity.weekEvent, 1);
            node.child<Label>("needs")->set(activity.tiers[row].needs());
            showRewards(*node.child("pay"), activity.tiers[row].rewards, 26);
            node.child<Button>("claim")->enabled = row == claimed + 1 && best >= activity.tiers[row].needs();
            node.child<Button>("claim")->setText(row <= claimed ? "已领取" : "领取");
        });
    }

    void close() override {
        View::close();
        if (isMapOpen()) return;
        if (PGameData->gameFail) PGameData->wayPoint = 0, returnToMap();
        else pveReOpenTimeType();
    }

private:
    void started(int64_t error) {
        if (error == ERROR_KNOWN) return win27_25_init();
        if (refused(error)) return;
        PGameData->gameFail = false;
        gui17_Init(activity.level);
    }

    const Activity& activity;
};

}  // namespace

void openActivity(int64_t level) {
    if (const Activity* activity = activityOf(level)) openView<ActivityLevelView>(*activity);
    if (level != ROAD_LEVEL || !isMapOpen()) return;
    UpdateLimitActivtyDataByHttpDownload();
    if (limitActivities.showVersionOpen)
        showNotice({limitActivities.showVersionOpenTitle, "trophy-cup", limitActivities.showVersionOpenDetail});
}

void introduceActivities() {
    for (const Activity& activity : ACTIVITIES) {
        const char* shown = activity.level == ENERGY_LEVEL ? "hasShowSWTip" : "hasShowWAOTip";
        if (GetMaxMap() != activity.opensAbove + 1 || LuaUserDefault.getBoolForKey(shown)) continue;
        LuaUserDefault.setBoolForKey(shown, true);
        LuaUserDefault.flush();
        showNotice({nameOfLevel(activity.level) + "开启", "ringed-planet", ruleOf(activity), {}, "去看看"}, {},
                   [level = activity.level] { openActivity(level); });
    }
}

}  // namespace puzzle
