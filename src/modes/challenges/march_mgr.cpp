#include "modes/challenges/march_mgr.h"

#include "battle/result_upload.h"

void loadMarchMgr() {
    marchMgr::construct();
    marchMgr::registerNotify("init");
    registerReplies<marchMgr>({resultReply("upload", MarchUploadCallBack)});
}
