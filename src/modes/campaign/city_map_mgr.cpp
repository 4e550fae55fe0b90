#include "modes/campaign/city_map_mgr.h"

#include "battle/result_upload.h"
#include "modes/campaign/conquest_rules.h"
#include "net/network_wait.h"

bool cityMapMgr::PVEReadyGo(int64_t key) const {
    if (!units.contains(key)) return tellPlayer("您似乎之前还有关卡没有完成!"), false;
    ShowNetWorking();
    sendServer("readyGo", key);
    return true;
}

void cityMapMgr::UploadPVE(const Value& result) const {
    ShowNetWorking();
    sendServer("upload", result);
}

void cityMapMgr::DekaronClean(int step, int64_t count) const {
    ShowNetWorking();
    if (step == SWEEP_START) sendServer("clean", step, count);
    else sendServer("clean", step);
}

void cityMapMgr::GetRecord(int64_t boss) const {
    ShowNetWorking();
    sendServer("record", boss);
}

// Registers the slot for the server's response to a request. If the server refuses the request and sends a text, that
// text is shown.
static void registerInWords(const char* operation, Slot<Value>& slot) {
    cityMapMgr::registerNotify(operation, [&slot](int64_t error, const Value& extra, auto*) {
        std::string words = text(field(extra, "error"));
        if (!words.empty()) tellPlayer(words);
        else if (!refused(error, {}, "错误代码：")) slot(extra);
    });
}

void loadCityMapMgr() {
    cityMapMgr::construct();
    cityMapMgr::registerNotify("init");
    cityMapMgr::registerNotify("update");
    registerReplies<cityMapMgr>({{.operation = "readyGo", .slot = &cityMapReadyGoCallback, .other = "错误代码："}});
    registerReplies<cityMapMgr>({resultReply("upload", cityMapUploadCallback)});
    registerInWords("clean", HandleDekaronCleanCallback);
    registerInWords("record", HandleGetRecordCallback);
}
