// The window of the seven rescue missions, one a day.
#include "puzzle/level_run.h"
#include "puzzle/mission_mgr.h"
#include "puzzle/progress.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/user_default.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class RescueView : public View {
public:
    explicit RescueView(std::function<void()> onClosed)
        : View("PuzzleRescue", "rescueLayer"), onClosed(std::move(onClosed)) {
        onRow("act", &RescueView::act);
        fill(missionCallback, [](const Value& extra) { showGains(extra); });
        fill(missionReCallBack, [] { showTip("任务重新开始，限时24小时"); });
        watch(GetMissionMgr());
        repeatEvery(1, &RescueView::refresh);  // a mission may end while the window is open
    }

    void refresh() override {
        shownAt = gameTime();
        showRows("missions", RESCUE_MISSIONS.size(), &RescueView::fillRow);
    }

    void close() override {
        View::close();
        if (onClosed) onClosed();
    }

private:
    void fillRow(Node& node, int row) {
        const RescueMission& rule = RESCUE_MISSIONS[size_t(row - 1)];
        const MissionRecord* mission = GetMissionMgr().getUnit(rule.id);
        const int64_t state = mission ? mission->isDone : int64_t(RESCUE_OPEN), now = shownAt;
        const bool missed = mission && mission->isMissed(now), running = mission && state == RESCUE_OPEN && !missed;
        node.child<Label>("goal")->set((rule.star == 3 ? "三星通关" : "通关") + nameOfLevel(rule.target));
        node.child<Label>("day")->set("第" + std::to_string(row) + "天" +
                                      (missed ? " 已超时"
                                       : running
                                           ? " 剩" + std::to_string((mission->dateEnd - now + 3599) / 3600) + "小时"
                                           : ""));
        const bool freed = state == RESCUE_DONE || state == RESCUE_CLAIMED;
        node.child<Sprite>("pet")->show((freed ? "Story.pet" : "Story.sad") + std::to_string((row - 1) % 6 + 1));
        node.child("cage")->visible = !freed;
        showRewards(*node.child("pay"), rescueRewards(rule), 28);
        const auto button = node.child<Button>("act");
        button->style = state == RESCUE_DONE ? "button.jade" : missed ? "button.gold" : "button.blue";
        button->enabled = mission && state != RESCUE_CLAIMED;
        button->label()->rich = true;
        button->label()->colour = panelLettering(button->style);
        button->setText(state == RESCUE_CLAIMED ? "已领取"
                        : state == RESCUE_DONE  ? "领取"
                        : missed                ? "重来" + inDiamonds(rule.price)
                                                : "前往");
    }

    void act(int row) {
        const RescueMission& rule = RESCUE_MISSIONS[size_t(row - 1)];
        const MissionRecord& mission = *GetMissionMgr().getUnit(rule.id);
        if (mission.isDone == RESCUE_DONE) return GetMissionMgr().GetRewardRescue(rule.id);
        if (mission.isMissed(shownAt)) return askToRestart(rule);
        close();
        if (!onClosed) leadToLevel(rule.target);
    }

    // Asks first, because the day before, the button in the same place led to the level and cost nothing. The question
    // also warns players who may not reach the level within a day. They can restart the mission later.
    static void askToRestart(const RescueMission& rule) {
        if (!affordsDiamonds(rule.price)) return;
        const std::string ahead = GetMaxMap() < rule.target
                                      ? "您在" + nameOfLevel(GetMaxMap()) + "，目标是" + nameOfLevel(rule.target) + "。"
                                      : "";
        const std::string question = ahead + "花费" + std::to_string(rule.price) + "蓝钻重新开始，限时24小时？";
        showNotice({"重新开始", "clockwise-rotation", question, {}, "重来"}, {},
                   [id = rule.id] { GetMissionMgr().RestartRescue(id); });
    }

    const std::function<void()> onClosed;
    int64_t shownAt = 0;  // the time for which the buttons are labelled, so that a tap does what its button says
};

}  // namespace

void PuzzleGui20Init(std::function<void()> onClosed) { openView<RescueView>(onClosed); }

void remindOfRescues() {
    constexpr int64_t PAUSE = 6 * 3600;
    const int64_t now = gameTime();
    const auto isOpen = [now](auto& one) {
        return one.second.isDone == RESCUE_OPEN && one.second.dateStart < now && now < one.second.dateEnd;
    };
    if (std::ranges::none_of(GetMissionMgr().units, isOpen) ||
        std::abs(now - LuaUserDefault.getIntegerForKey("ShowMissionSceneOldTime")) <= PAUSE)
        return;
    LuaUserDefault.setIntegerForKey("ShowMissionSceneOldTime", now);
    PuzzleGui20Init();
}

}  // namespace puzzle
