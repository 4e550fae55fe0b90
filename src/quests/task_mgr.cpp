#include "quests/task_mgr.h"

#include "net/network_wait.h"
#include "net/replies.h"
#include "profile/red_points.h"
#include "quests/task_ids.h"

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
    handleGetTaskReward(extra);
}

void updateTaskProgressCallBack(int64_t error, const Value& extra, const TaskRecord*) {
    if (error == 0 && kindOfTask(integer(field(extra, "TaskID"))) == TASK_WELFARE_OR_GUIDE)
        handleUpdateWelfare(error, extra);
}

}  // namespace

void loadTaskMgr() {
    taskMgr::construct();
    taskMgr::registerNotify("init");
    taskMgr::registerNotify("update", updateTaskProgressCallBack);
    for (const char* claim : {"getTaskReward", "getOneAchieveReward", "getAllAchieveReward"})
        taskMgr::registerNotify(claim, getTaskRewardCallBack);
    taskMgr::registerNotify("getWelfareReward",
                            [](int64_t error, const Value& extra, auto*) { handleGetWelfareReward(error, extra); });
    registerReplies<taskMgr>({{"getGuideTaskReward", &getGuideTaskRewardCallback, {}, "错误代码"}});
}
