// The campaign stages that the player has reached, and the requests of the main screen's endless fight.
#pragma once

#include "modes/campaign/map_record.h"
#include "net/network_wait.h"
#include "net/replies.h"
#include "net/unit.h"

class mapMgr : public NetMultiUnit<mapMgr, MapRecord> {
public:
    // Sends the result of a fight. `wayPoint` is the next stage, or with `MissionID` the key of a campaign stage.
    // Results without an answer are sent again by `repeatUploads`. They keep their order, because the server follows
    // the player stage by stage.
    void UploadPVE(Value result);
    void repeatUploads() const;
    bool awaitsAnswers() const { return !results.empty(); }
    // Asks for the loot of a fallen enemy. Answers arrive in the order of the requests. After a refusal, `drop` isn't
    // called.
    void KillBossDrop(int64_t stage, Answered drop);

    // ---- The chapter campaign
    void PVEReadyGo(int64_t mission);  // asks for a fight, or says why it isn't possible
    void ResetPlayCount(int64_t key) const { request("resetPlayCount", key); }
    void GetStarReward(int64_t mode, int64_t chapter, int chest) const {
        request("getStarReward", mode, chapter, chest);
    }
    void GetBoxReward(int64_t mission) const { request("getBoxReward", mission); }
    template <class... Arguments>
    void request(const std::string& operation, const Arguments&... arguments) const {
        ShowNetWorking();
        sendServer(operation, arguments...);
    }

    void onUpload(int64_t error, const Value& extra);
    void onKillBossDrop(int64_t error, const Value& extra);

private:
    std::deque<Value> results;
    struct Drop {
        Answered shown;
        int64_t asked;
    };
    std::deque<Drop> drops;
};

inline mapMgr& GetMapMgr() { return mapMgr::current(); }

inline Slot<> MapUploadCallback;
inline Slot<Value> GetStarAchiRewardCallBack, GetStarRewardCallBack, GetBoxRewardCallBack, CleanCallback,
    ResetPlayCountCallBack;
// Callbacks of the campaign: the server has allowed a fight in a stage, and it has accepted the result.
inline Slot<Value> RefreshAfterReadyGo, CampaignUploadCallBack;

int64_t getFirstNotFullStar();  // the first mission with one or two stars; 0 if there is none

void loadMapMgr();
