// The guide's steps on the server: an operation that a step waits for raises `RookieStep`.
#include "quests/task_ids.h"
#include "runtime/repository.h"
#include "server/answers.h"

namespace {
struct GuideStep {
    int64_t step;
    SystemId system;
    const char* operation;
    bool (*done)(const Request&) = nullptr;  // whether this success is the one that counts
};

// Steps that the client ends itself are missing. Those up to a claim belong to one guide task.
const GuideStep STEPS[] = {
    {1002, SYS_MAP, "upload", [](const Request& r) { return r.player.basic.read().HistoryMaxMap >= 100006; }},
    {1003, SYS_TASK, "getGuideTaskReward"},
    {1004, SYS_CARD, "upTempLevel"},
    {1005, SYS_TASK, "getGuideTaskReward"},
    {1006, SYS_HANGUP, "hangupLevelup"},
    {1007, SYS_HANGUP, "manualHangup"},
    {1008, SYS_HANGUP, "setAutoHangup"},
    {1008, SYS_HANGUP, "setAutoHangupByGold"},
    {1009, SYS_TASK, "getGuideTaskReward"},
    {1010, SYS_PACKAGE, "buyItemInShop"},
    {1011, SYS_PACKAGE, "buyItemInShop"},
    {1012, SYS_BASIC, "AddWorkCardCount"},
    {1013, SYS_CARD, "setisWork", [](const Request& r) { return r.integer(2, 1) == 0; }},
    {1014, SYS_TASK, "getGuideTaskReward"},
    {1015, SYS_CARD, "StarUp"},
    {1016, SYS_TASK, "getGuideTaskReward"},
    {1017, SYS_CITYMAP, "upload", [](const Request& r) { return r.player.basic.read().MaxMap2 > 1001; }},
    {1018, SYS_TASK, "getGuideTaskReward"},
    {1019, SYS_CARD, "skillLevelup"},
    {1020, SYS_TASK, "getGuideTaskReward"},
    {1021, SYS_BASIC, "revive"},
    {1022, SYS_TASK, "getGuideTaskReward"},
    {1023, SYS_CARD, "upLevel"},
    {1024, SYS_TASK, "getGuideTaskReward"},
    {1025, SYS_BASIC, "arenaUpload"},
    {1026, SYS_TASK, "getGuideTaskReward"},
    {1027, SYS_CARD, "flagLevel"},
    {1028, SYS_CARD, "flagQuality"},
    {1030, SYS_TASK, "getGuideTaskReward"},
    {1031, SYS_INSTANCE, "FBRefresh"},
    {1032, SYS_INSTANCE, "FBUpload"},
    {1033, SYS_TASK, "getGuideTaskReward"},
    {1035, SYS_TASK, "getGuideTaskReward"},
    {1036, SYS_ITEMGROUP, "equipe"},
    {1037, SYS_ITEMGROUP, "autoEquipe"},
    {1038, SYS_TASK, "getGuideTaskReward"},
    {1039, SYS_ITEMGROUP, "lvUp"},
    {1040, SYS_ITEMGROUP, "lvUp"},
    {1041, SYS_ITEMGROUP, "lvUp"},
    {1043, SYS_TASK, "getGuideTaskReward"},
    {1044, SYS_ARMY, "setArmyData"},
    {1045, SYS_BASIC, "towerUpload"},
    {1046, SYS_TASK, "getGuideTaskReward"},
};
}  // namespace

static bool isClaim(const GuideStep& step) { return step.system == SYS_TASK; }

void reachStep(ServerPlayer& player, int64_t reached) {
    player.basic->RookieStep = reached;
    // Guide task n is done where its claim comes next.
    int task = 0;
    for (const GuideStep& step : STEPS) {
        if (!isClaim(step)) continue;
        if (step.step == reached) player.tasks[GuideTaskID(task)].Have = 1;
        ++task;
    }
}

void guideStep(Request& request) {
    int64_t current = request.player.basic.read().RookieStep;
    if (current < 1001 || current > 1046) return;
    for (const GuideStep& step : STEPS) {
        if (step.step < current) continue;
        if (step.system == request.system && step.operation == request.operation &&
            (!step.done || step.done(request))) {
            reachStep(request.player, step.step + 1);
            return request.player.push(SYS_BASIC, "setRookie");
        }
        // An action of a later step ends the earlier ones of its task, but never the claim.
        if (isClaim(step)) return;
    }
}
