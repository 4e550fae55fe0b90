#include "puzzle/level_requests.h"

#include "modes/campaign/map_mgr.h"
#include "net/connection.h"
#include "net/network_wait.h"
#include "puzzle/level_record.h"
#include "puzzle/level_run.h"
#include "puzzle/progress.h"

namespace puzzle {

static Slot<> afterLevelUpload;

bool startPuzzleLevel(int64_t wayPoint, const std::vector<int>& slots) {
    if (!CheckNetConnected(true)) return false;
    ShowNetWorking();
    GetMapMgr().sendServer("readyGo", true, wayPoint, PTYPE_GAME_MODE_NEW_PVE, slots);
    return true;
}

static void sendLevelResult(const Value& result) {
    ReConnectToCheckViewCallBack.fillOnce([result] { sendLevelResult(result); });
    ShowNetWorking();
    GetMapMgr().sendServer("upload", result);
}

void uploadPuzzleLevel(std::function<void()> answered) {
    *lastLevelPay = {};
    // Results are sent only for players of the match-3 mode. Players of the card game can only reach a level in
    // tours and tests, which open it by name (runtime/openers.h).
    if (!playsPuzzle()) return answered();
    const Value result = PGameData->record();
    levelInfoWriteIntoFile(result);
    afterLevelUpload.fillOnce(std::move(answered));
    sendLevelResult(result);
}

void levelUploadAnswered(int64_t error, const Value& extra) {
    ReConnectToCheckViewCallBack.clear();
    if (!refused(error)) forgetLevelRecord();
    *lastLevelPay = field(extra, "rewardTab");
    afterLevelUpload();
}

}  // namespace puzzle
