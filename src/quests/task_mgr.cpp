#include "quests/task_mgr.h"

#include "dialogs/top_bar.h"
#include "profile/red_points.h"
#include "quests/task_ids.h"
#include "ui/network_wait.h"
#include "ui/red_points.h"
#include "ui/replies.h"

template <class... Arguments>
void taskMgr::request(const std::string& operation, const Arguments&... arguments) const {
    ShowNetWorking();
    sendServer(operation, arguments...);
}

void taskMgr::getTaskReward(int64_t taskOrChest) const { request("getTaskReward", taskOrChest); }
void taskMgr::getOneAchieveReward(int64_t chainOrChest) const { request("getOneAchieveReward", chainOrChest); }
void taskMgr::getAllAchieveReward() const { request("getAllAchieveReward"); }
void taskMgr::getGuideTaskReward(int64_t task) const { request("getGuideTaskReward", task); }
void taskMgr::getWelfareReward(int64_t task, std::optional<int> choice) const {
    if (choice) request("getWelfareReward", task, *choice);
    else request("getWelfareReward", task);
}

namespace {

void getTaskRewardCallBack(int64_t error, const Value& extra, const TaskRecord*) {
    if (refused(error)) return;
    InitIsShowRedPoint_Task();
    handleGetTaskReward(extra);
}

void getWelfareRewardCallBack(int64_t error, const Value& extra, const TaskRecord*) {
    InitIsShowRedPoint_Task();
    if (error == 0) {
        InitIsShowRedPoint_Welfare(true);
        RefreshBottomMn();
    }
    handleGetWelfareReward(error, extra);
}

// The older screens' menus are redrawn only when a point has lit up.
void updateTaskProgressCallBack(int64_t error, const Value& extra, const TaskRecord*) {
    if (error != 0) return;
    const RedPoints before = *redPoints;
    InitIsShowRedPoint_Task();
    if (kindOfTask(integer(field(extra, "TaskID"))) == TASK_WELFARE_OR_GUIDE) {
        InitIsShowRedPoint_Welfare();
        if (redPoints->welfare && !before.welfare) RefreshBottomMn();
        handleUpdateWelfare(error, extra);
    } else if (redPoints->task && !before.task) {
        RefreshAllTopBarMenu();
        RefreshBottomMn();
    }
}

}  // namespace

void loadTaskMgr() {
    taskMgr::construct();
    taskMgr::registerNotify("init");
    taskMgr::registerNotify("update", updateTaskProgressCallBack);
    for (const char* claim : {"getTaskReward", "getOneAchieveReward", "getAllAchieveReward"})
        taskMgr::registerNotify(claim, getTaskRewardCallBack);
    taskMgr::registerNotify("getWelfareReward", getWelfareRewardCallBack);
    registerReplies<taskMgr>({{"getGuideTaskReward", &getGuideTaskRewardCallback, {}, "错误代码"}});
}
