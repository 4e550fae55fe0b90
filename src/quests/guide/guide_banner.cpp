#include "quests/guide/guide_banner.h"

#include "home/main_scene.h"
#include "modes/campaign/stage_run.h"
#include "profile/cooldown.h"
#include "quests/guide/guide_popup.h"
#include "quests/guide/guide_run.h"
#include "quests/guide/guide_state.h"
#include "quests/guide/guide_tasks.h"
#include "quests/task_mgr.h"
#include "runtime/user_default.h"
#include "ui/layout_effects.h"
#include "ui/view.h"

namespace {

bool allTasksDone() { return guideProgress().tasks >= int64_t(Repository.Guidetask.ids().size()); }

class GuideBanner : public View {
public:
    GuideBanner() : View("SMGui01.guide") {
        on("SMGui01_07", resume);
        watch(GetBasicInfo());
        watch(GetTaskMgr());
        watch(GetCooldownMgr());
    }

    void refresh() override {
        const auto task = getCurrentGuideTaskTable();
        const bool allDone = allTasksDone();
        child("guideBanner")->visible = guideHasBanner();
        if (!task) return;
        const bool waits = !allDone && !stageIsCleared(*task);
        child<Plate>("taskIcon")->show(task->taskData->Icon);
        child<Label>("taskName")->set(allDone ? "完成全部任务，点击领取奖励" : task->taskData->Name);
        child<Label>("taskState")
            ->set(waits ? "通关第" + std::to_string(task->taskData->LastID) + "关后开启" : "成长之路");
        child("taskState")->visible = !allDone;  // after the last task, a longer text needs this label's place
        child("taskReady")->visible = GetBasicInfo().unit.RookieStep >= STEP_STAR_UP && !waits;
    }

private:
    static void resume() {
        // True if the guide's finger is shown. The popup hides the finger, so the guide's step is then started again.
        // Otherwise the first fight would stay paused.
        const bool leads = guideIsLeading();
        showGuideTip();
        guideTable->currStep = 0;
        if (const int64_t step = GetBasicInfo().unit.RookieStep; leads || step >= STEP_HERO_LEVEL)
            startRookieStep(step);
    }
};

std::shared_ptr<Button> buttonOnMainScreen(const std::string& group, const std::string& member) {
    if (!SMGui01_Table->gameLayer) return nullptr;
    return SMGui01_Table->gameLayer->child(group)->child<Button>(member);
}

}  // namespace

NodePtr makeGuideBanner() { return make<GuideBanner>(); }

bool guideHasBanner() { return getCurrentGuideTaskTable() && !(allTasksDone() && guideProgress().allBoxesTaken()); }

void refreshGuideAnimationTip() {
    constexpr int64_t AFTER_A_WAIT[] = {STEP_GUARD_BOSS, STEP_CITY_RETURN, STEP_SOUL_LEVEL, STEP_MINE,
                                        STEP_EQUIP,      STEP_STRENGTHEN,  STEP_TOWER_ARMY};
    const BasicRecord& player = GetBasicInfo().unit;
    auto banner = findView<GuideBanner>();
    if (!banner || guideTipIsOpen() || guideIsLeading() || !std::ranges::count(AFTER_A_WAIT, player.RookieStep)) return;
    const auto task = getCurrentGuideTaskTable();
    if (!task || player.HistoryMaxMap != STAGE_KEY + task->taskData->LastID + 1) return;

    UserDefault device;
    if (!device.isFirstTime("RookieAnima" + std::to_string(player.RookieStep))) return;
    addEffectANode(banner, "TXGUI14", banner->child("guideBanner")->position, "Timeline1");
}

std::shared_ptr<Button> getRookieGuideMenuPoint() { return buttonOnMainScreen("guide", "guideBanner"); }
std::shared_ptr<Button> getMarchBreakPoint() { return buttonOnMainScreen("stage", "break"); }
std::shared_ptr<Button> getAdvicePoint() {
    if (!SMGui01_Table->gameLayer) return nullptr;
    return std::dynamic_pointer_cast<Button>(SMGui01_Table->gameLayer->child("stage")->find("advice"));
}
std::shared_ptr<Button> getSoulMenuPoint() { return buttonOnMainScreen("ensign", "callEnsign"); }
std::shared_ptr<Button> getDownMenuPoint(int tab) {
    return buttonOnMainScreen("DownLayer", "mainTab" + std::to_string(tab));
}
