// Trials and the world boss: their records and requests.
#pragma once

#include "modes/challenges/instance_record.h"
#include "net/network_wait.h"
#include "net/replies.h"
#include "net/unit.h"

// The client's records of trials and the world boss, and the requests about them. Results of fights are sent by
// battle/result_upload.cpp.
class instanceMgr : public NetMultiUnit<instanceMgr, InstanceRecord> {
public:
    // Asks the server for a trial's fight. Returns false and shows the reason as a toast if nothing was sent.
    bool FBReadyGo(int64_t id);
    void FBRefresh(int family, int draws) const { request("FBRefresh", family, draws); }  // draws 1 or 10 multipliers
    void GetFB4Index() const { request("GetFB4Index"); }  // asks for today's two line-ups of the mirror trial

    int64_t triesLeft(int64_t id);  // attempts that are left for the trial's family
    // True if the player has an attempt left for the trial. A trial that was never won doesn't need one.
    bool canTry(int64_t id);
    bool hasWon(int64_t id);
    // True if a trial's level is open: the player has reached the required stage and has won all lower levels.
    bool isUnlocked(int64_t id);

    void GetWorldBossInfo() const { request("getWorldBossInfo"); }
    void WorldBossReadyGo() const { request("WorldBossReadyGo"); }
    void WorldBossInspire(int choice) const { request("inspire", choice); }
    void GetMoreWorldBossRecord(int64_t first, int64_t last) const { request("moreWorldBossRecord", first, last); }
    void GetWorldBossReward(int row) const { request("worldBossReward", row); }
    // Claims all rewards for the damage that the player has done to the world boss.
    void GetWorldBossRewardDirectly() const { request("worldBossRewardDir"); }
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

inline Slot<Value> FBUploadCallback, WorldBossUploadCallback;  // called when the result of a fight was accepted
// Callbacks for the server's responses about trials. They are also called for refusals, whose texts the screens show.
inline Slot<int64_t, Value> FBRefreshAfterReadyGo, handleFBRefreshCallback, handleGetFB4Index;
inline Slot<Value> GetWorldBossInfoCallback, WorldBossReadyGoCallback, WorldBossInspireCallBack,
    GetMoreWorldBossRecordCallBack, GetWorldBossRewardCallBack, GetWorldBossRewardDirectlyCallBack,
    HandleWorldBossSevenDaySignCallBack, HandleWorldBossDailySignCallBack;

// Handles the result code of "FBreadyGo". Returns true for a refusal, and shows its text as a toast.
bool trialRefused(int64_t error);

int64_t GetFBRefreshCountByFBNumber(int family);  // how many reward multipliers the player has drawn today

// The fragments that the mirror trial offers today, each with the hero who wins it.
struct MirrorPrize {
    int chip, hero;
};
std::vector<MirrorPrize> getInstanceMirrorShowInfo();

void loadInstanceMgr();
