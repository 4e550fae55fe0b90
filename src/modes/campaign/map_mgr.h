// The campaign stages that the player has reached, and what the stage run reports and asks for.
#pragma once

#include "modes/campaign/map_record.h"
#include "net/network_wait.h"
#include "net/replies.h"
#include "net/unit.h"

class mapMgr : public NetMultiUnit<mapMgr, MapRecord> {
public:
    // `wayPoint` is the stage that the run enters, or with `MissionID` the key of a campaign stage. Results that still
    // wait for their answer are sent again by `repeatUploads`, all in their order, since the server follows the run
    // stage by stage.
    void UploadPVE(Value result);
    void repeatUploads() const;
    bool awaitsAnswers() const { return !results.empty(); }
    // What an enemy of the stage leaves behind. Answers come in the order of the requests; a refused one calls nothing.
    void KillBossDrop(int64_t stage, Answered drop);

    // ---- The chapter campaign
    void PVEReadyGo(int64_t mission);  // says why, where the stage can't be fought now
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
// A stage of the chapter campaign may be fought; its result was taken.
inline Slot<Value> RefreshAfterReadyGo, CampaignUploadCallBack;

int64_t getFirstNotFullStar();  // the first mission with one or two stars, else 0

void loadMapMgr();
