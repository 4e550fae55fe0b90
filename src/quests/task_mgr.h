// Tasks, achievements and their chests: the records, and the claims. task_lists.h makes lists of them.
#pragma once

#include "net/unit.h"
#include "quests/task_record.h"
#include "runtime/slot.h"

class taskMgr : public NetMultiUnit<taskMgr, TaskRecord> {
public:
    void getTaskReward(int64_t taskOrChest) const;
    void getOneAchieveReward(int64_t chainOrChest) const;
    void getAllAchieveReward() const;
    void getWelfareReward(int64_t task, std::optional<int> choice = {}) const;
    void getGuideTaskReward(int64_t task) const;

private:
    template <class... Arguments>
    void request(const std::string& operation, const Arguments&... arguments) const;
};

inline taskMgr& GetTaskMgr() { return taskMgr::current(); }

// Called after a successful claim: of a daily task or an achievement, and of a guide task.
inline Slot<Value> handleGetTaskReward, getGuideTaskRewardCallback;
// The first is called with the result of a welfare claim; the welfare screen shows refusals itself. The second is
// called when a welfare or guide task has progressed.
inline Slot<int64_t, Value> handleGetWelfareReward, handleUpdateWelfare;

void loadTaskMgr();
