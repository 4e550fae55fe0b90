#include "modes/challenges/instance_mgr.h"

#include "battle/result_upload.h"

void loadInstanceMgr() {
    instanceMgr::construct();
    instanceMgr::registerNotify("init");
    registerReplies<instanceMgr>(
        {resultReply("FBUpload", FBUploadCallback), resultReply("WorldBossUpload", WorldBossUploadCallback)});
}
