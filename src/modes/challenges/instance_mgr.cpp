#include "modes/challenges/instance_mgr.h"

#include "battle/result_upload.h"
#include "heroes/card_mgr.h"

static void trialAllowed(int64_t error, const Value& extra, const InstanceRecord*) {
    if (const int64_t trial = integer(field(extra, "instanceID"))) CheckCardsBeforeFighting(trial);
    FBRefreshAfterReadyGo(error, extra);
}

void loadInstanceMgr() {
    instanceMgr::construct();
    instanceMgr::registerNotify("init");
    instanceMgr::registerNotify("FBreadyGo", trialAllowed);
    registerReplies<instanceMgr>({{.operation = "WorldBossReadyGo",
                                   .slot = &WorldBossReadyGoCallback,
                                   .after = [] { CheckCardsBeforeFighting(ArmyType_WorldBoss); }},
                                  resultReply("FBUpload", FBUploadCallback),
                                  resultReply("WorldBossUpload", WorldBossUploadCallback)});
}
