// Twenty minutes of faster fights on the main screen, as a reward for watching an advertisement. Only the server's
// record decides how long they last.
#include "home/speed_up.h"

#include "battle/rules/world.h"
#include "engine/handlers.h"
#include "home/main_scene.h"
#include "host/ads.h"
#include "host/device.h"
#include "net/network_wait.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "quests/guide/gates.h"
#include "runtime/game_clock.h"
#include "ui/confirm.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

constexpr double SPEEDUP_RATE = 1.5;

double secondsLeft() {
    CooldownRecord* record = GetCooldownMgr().GetCoolDownInfoByID(COOL_TWO_SPEEDUP);
    return record ? double(record->EndTime) - preciseGameTime() : 0;
}

void setSpeedUp() {
    ShowNetWorking();
    GetBasicInfo().sendServer("setSpeedUp");
}

void HandleSetSpeedUpCallback(int64_t error, const Value&, const BasicRecord*) {
    if (refused(error)) return;
    showTip("获取1.5倍速度成功！持续时间：20分钟", "cy");
    SMGui01_refreshSpeedUpInfo();
}

void offerWithoutAd() {
    showEnterTip("主公，目前没有广告可观看，但是速度×1.5福利照样会给您，谢谢您的支持！", {}, setSpeedUp);
}

void onAdResult(const std::string& result) {
    if (result == "100001") offerWithoutAd();
    if (result == "100002") setSpeedUp();
}

class SpeedUpOfferView : public View {
public:
    SpeedUpOfferView() : View("QVTips05", "QVTips05") {
        on("QVTips0501", &View::close);
        on("QVTips0502", &SpeedUpOfferView::watchAd);
    }

private:
    void opened() override {
        if (!device().ios) cShowAds(1);
    }

    void watchAd() {
        close();
        if (device().ios) offerWithoutAd();
        else cShowAds(2);
    }
};

void offerSpeedUp(Node&) {
    if (refused(whySpeedUpIsShut())) return;
    if (hasAds) openView<SpeedUpOfferView>();
    else offerWithoutAd();
}

void showTimeLeft(double left) {
    if (!SMGui01_Table->gameLayer) return;
    auto panel = SMGui01_Table->gameLayer->child("speed");
    panel->child("speedUp")->visible = panel->child<Button>("speedUp")->enabled = left <= 0;
    panel->child("speeding")->visible = left > 0;
    panel->child<Label>("left")->set(left > 60 ? std::to_string(int(left / 60)) + "m"
                                               : std::to_string(int(left)) + "s");
}

}  // namespace

void SMGui01_refreshSpeedUpInfo() {
    if (secondsLeft() <= 0) return;
    *SMGui01_refreshSpeedUp_Flag = true;
    showTimeLeft(secondsLeft());
}

void SMGui01_refreshSpeedUp() {
    const double left = secondsLeft();
    showTimeLeft(left);
    gWorldData->rate = left > 0 ? SPEEDUP_RATE : 1;
    if (left > 0) return;
    *SMGui01_refreshSpeedUp_Flag = false;
    GetBasicInfo().sendServer("delSpeedUp");
}

void loadSpeedUp() {
    basicInfo::registerNotify("setSpeedUp", HandleSetSpeedUpCallback);
    basicInfo::registerNotify("delSpeedUp");
    bindHandler("SMGui01_06", offerSpeedUp);
    ShowAdsCallback = onAdResult;
}
