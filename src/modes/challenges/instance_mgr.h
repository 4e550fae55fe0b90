// Trials and the world boss: their records, and what their screens ask the server.
#pragma once

#include "modes/challenges/instance_record.h"
#include "net/network_wait.h"
#include "net/replies.h"
#include "net/unit.h"

// Results of fights are sent by battle/result_upload.cpp.
class instanceMgr : public NetMultiUnit<instanceMgr, InstanceRecord> {
public:
    // False, with the reason as a toast, where nothing was sent. A level that was never won needs no try.
    bool FBReadyGo(int64_t id);
    void FBRefresh(int family, int draws) const { request("FBRefresh", family, draws); }  // 1 or 10
    void GetFB4Index() const { request("GetFB4Index"); }  // the day's two line-ups of the mirror

    int64_t triesLeft(int64_t id);  // of its family
    bool hasWon(int64_t id);
    // The player has come far enough for it, and has won every level below.
    bool isUnlocked(int64_t id);

    void GetWorldBossInfo() const { request("getWorldBossInfo"); }
    void WorldBossReadyGo() const { request("WorldBossReadyGo"); }
    void WorldBossInspire(int choice) const { request("inspire", choice); }
    void GetMoreWorldBossRecord(int64_t first, int64_t last) const { request("moreWorldBossRecord", first, last); }
    void GetWorldBossReward(int row) const { request("worldBossReward", row); }
    void GetWorldBossRewardDirectly() const { request("worldBossRewardDir"); }  // all that are due
    void HandleWorldBossSevenDaySign() const { request("worldBossSevenDaySign"); }
    void HandleWorldBossDailySign(int row) const { request("worldBossDailySign", row); }

private:
    template <class... Arguments>
    void request(const std::string& operation, const Arguments&... arguments) const {
        ShowNetWorking();
        sendServer(operation, arguments...);
    }
};

inline instanceMgr& GetInstanceMgr() { return instanceMgr::current(); }

inline Slot<Value> FBUploadCallback, WorldBossUploadCallback;  // a fight's result was taken
// These also hear of refusals, which their screens word.
inline Slot<int64_t, Value> FBRefreshAfterReadyGo, handleFBRefreshCallback, handleGetFB4Index;
inline Slot<Value> GetWorldBossInfoCallback, WorldBossReadyGoCallback, WorldBossInspireCallBack,
    GetMoreWorldBossRecordCallBack, GetWorldBossRewardCallBack, GetWorldBossRewardDirectlyCallBack,
    HandleWorldBossSevenDaySignCallBack, HandleWorldBossDailySignCallBack;

// True, with its words as a toast, for any code but 0 of "FBreadyGo".
bool trialRefused(int64_t error);

int64_t GetFBRefreshCountByFBNumber(int family);  // multipliers drawn today

// The fragments that the mirror offers today, each with the hero who wins it.
struct MirrorPrize {
    int chip, hero;
};
std::vector<MirrorPrize> getInstanceMirrorShowInfo();

void loadInstanceMgr();
