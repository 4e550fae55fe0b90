// Twenty minutes in which the endless fight runs faster, for an advertisement. The server's record alone says how long.
#include "home/speed_up.h"

#include "battle/world.h"
#include "engine/handlers.h"
#include "host/ads.h"
#include "home/main_scene.h"
#include "net/cooldown.h"
#include "profile/basic_info.h"
#include "runtime/game_clock.h"
#include "ui/confirm.h"
#include "ui/network_wait.h"
#include "ui/replies.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {

constexpr int64_t SPEEDUP_SECONDS = 1200;
constexpr double SPEEDUP_RATE = 1.5;
constexpr int64_t SPEEDUP_STEP = 1003;

double secondsLeft() {
    CooldownRecord* record = GetCooldownMgr().GetCoolDownInfoByID(COOL_TWO_SPEEDUP);
    return record ? double(record->OccurTime + SPEEDUP_SECONDS) - preciseGameTime() : 0;
}

void setSpeedUp() {
    ShowNetWorking();
    GetBasicInfo().sendServer("setSpeedUp");
}

void onSetSpeedUp(int64_t error, const Value&, const BasicRecord*) {
    if (!refused(error)) showTip("获取2倍速度成功！持续时间：20分钟", "cy");
}

void onAdResult(const std::string& result) {
    if (result == "100002") setSpeedUp();
    if (result == "100001") showEnterTip("主公，目前没有广告可观看，但是速度X2福利照样会给您，谢谢您的支持！", {}, setSpeedUp);
}

void offer(Node&) {
    if (GetBasicInfo().unit.RookieStep < SPEEDUP_STEP) return showTip("需通关第5关才能开启速度x2福利!", "cy");
    openWindow("QVTips05", "QVTips05");
    cShowAds(1);
}

}  // namespace

void SMGui01_refreshSpeedUp() {
    auto& screen = SMGui01_Table->gameLayer;
    const double left = secondsLeft();
    const bool runs = left > 0, ran = SMGui01_Table->speedUpRuns;
    SMGui01_Table->speedUpRuns = runs;
    if (gWorldData) gWorldData->rate = runs && gWorldData->combatType == CombatTypeMap ? SPEEDUP_RATE : 1;
    if (ran && !runs) GetBasicInfo().sendServer("delSpeedUp");
    auto button = screen->child<Button>("speedUp");
    button->enabled = !runs;
    button->setText(!runs ? "×2" : left > 60 ? std::to_string(int(left / 60)) + "m" : std::to_string(int(left)) + "s");
}

void loadSpeedUp() {
    basicInfo::registerNotify("setSpeedUp", onSetSpeedUp);
    basicInfo::registerNotify("delSpeedUp");
    bindHandler("SMGui01_06", offer);
    bindHandler("QVTips0502", [](Node&) {
        cShowAds(2);
        mGuiMgr.popGuiByName("QVTips05");
    });
    ShowAdsCallback = onAdResult;
}
