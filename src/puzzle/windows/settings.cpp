// The player's name and portrait, the switches, the version, and redeem codes.
#include "dialogs/feedback.h"
#include "dialogs/sound_switches.h"
#include "host/desktop.h"
#include "net/player.h"
#include "profile/name_dialogs.h"
#include "profile/player_base.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/tutorial/story.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/client_version.h"
#include "runtime/user_default.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class MapSettingsView : public View {
public:
    MapSettingsView() : View("Gui25", "settingScene") {
        on("XCmenuhomepageSelector25_01", &View::close);
        on("XCmenuhomepageSelector25_02", [this] { flipEffects(), refresh(); });
        on("XCmenuhomepageSelector25_03", &MapSettingsView::flipReminder);
        on("XCmenuhomepageSelector25_04", [this] { flipMusic(), refresh(); });
        on("XCmenuhomepageSelector25_07", [] { ShowBugFeedback(true); });
        on("XCmenuhomepageSelector25_08", [] { ResetCGAnimation(), ReviewCGAnimation(); });
        on("XCmenuhomepageSelector25_12", Login12_init);
        on("XCmenuhomepageSelector25_13", Login11_init);
        watch(GetPlayerBase());
    }

    void refresh() override {
        const playerBase& me = GetPlayerBase();
        showPlayer(*this, me.GetPlayerId(), me.GetPlayerName(), me.GetFaceImage(), me.unit.vipLevel);
        child<Label>("myId")->set("我的ID：" + std::to_string(me.GetPlayerId()));
        child<Button>("music")->selected = GetIsMusicOn();
        child<Button>("effects")->selected = GetIsEffectOn();
        child<Button>("reminder")->selected = GetIsEnergyOn();
        child<Label>("version")->set("当前版本号：" + GetClientVersion().text);
    }

private:
    void flipReminder() {
        LuaUserDefault.setBoolForKey("isEnergyOn", !GetIsEnergyOn());
        LuaUserDefault.flush();
        GetBasicInfo().refreshStaminaAlarmNotify();
        refresh();
    }
};

class MapRedeemView : public View {
public:
    MapRedeemView() : View("Gui22", "exchangeScene") {
        on("XCmenuhomepageSelector22_01", &View::close);
        on("XCmenuhomepageSelector22_02",
           [this] { code().empty() ? showTip("请输入兑换码") : GetBasicInfo().VertifyRewardCode(code()); });
        on("XCmenuhomepageSelector22_04", [this] { code() = pasteText(); });
        fill(vertifyRewardCodeCallback, &MapRedeemView::answered);
    }

private:
    std::string& code() { return child<TextField>("code")->text; }

    void answered(int64_t error, const Value& extra) {
        if (refused(error,
                    {{ERR_NO_REWARD_CODE, "亲，您输入的兑换码有误哦~"},
                     {ERR_REWARD_CODE_HAVE_USED, "亲，您已领过此类活动的兑换奖励咯~"},
                     {ERR_REWARD_CODE_NOT_YOURS, "亲，这个兑换码不是您的"}},
                    "兑换失败，错误代码:"))
            return code().clear();
        showGains(extra, [name = text(field(extra, "context"), "礼包")] { showTip("恭喜获得" + name); });
    }
};

}  // namespace

void win25_init() { openView<MapSettingsView>(); }
void win22_init() { openView<MapRedeemView>(); }

}  // namespace puzzle
