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

// Callbacks for claimed rewards: the first for daily tasks and achievements, the second for guide tasks.
inline Slot<Value> handleGetTaskReward, getGuideTaskRewardCallback;
// `handleGetWelfareReward` is called with the result of a welfare claim, even if the server has refused the claim.
// `handleUpdateWelfare` is called when a welfare or guide task has progressed.
inline Slot<int64_t, Value> handleGetWelfareReward, handleUpdateWelfare;

void loadTaskMgr();
