// The settings: the player's name and portrait, switches, versions, and the game's public account.
#include "dialogs/feedback.h"
#include "dialogs/sound_switches.h"
#include "engine/director.h"
#include "engine/painter.h"
#include "host/data_folder.h"
#include "host/device.h"
#include "host/share.h"
#include "login/version_check.h"
#include "net/connection.h"
#include "profile/basic_info.h"
#include "profile/name_dialogs.h"
#include "profile/player_base.h"
#include "puzzle/puzzle_rewards.h"
#include "puzzle/tutorial/story.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/client_version.h"
#include "runtime/text.h"
#include "runtime/user_default.h"
#include "social/wechat_friend_mgr.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class PublicAccountView : public View {
public:
    PublicAccountView() : View("Gui25.2", "WxPublicNode") {
        on("XCmenu25_201", &View::close);
        on("XCmenu25_202", savePicture);
        showCode(*this);
    }

private:
    static void showCode(Node& picture) { picture.child<Label>("codes")->set("兑换码　" + std::string(PUBLIC_CODE)); }

    // Saves a picture of the game's public account. The picture is only shown while the screenshot is taken.
    static void savePicture() {
        const auto sheet = director().overlay()->add(loadLayout("Gui25.2", "sheet"));
        showCode(*sheet);
        const std::string file = dataPath("WXPublicImage.png");
        const bool saved = Screen::capture(file) && cSaveImageToGallery(file);
        sheet->remove();
        showTip(saved ? "成功保存到相册！" : "保存失败，请稍后再试");
    }
};

class MapSettingsView : public View {
public:
    MapSettingsView() : View("Gui25", "settingScene") {
        const auto notYet = [] { showTip("该功能我们正在拼命制作中，敬请期待！"); };
        on("XCmenuhomepageSelector25_01", &View::close);
        on("XCmenuhomepageSelector25_02", [this] { flipEffects(), refresh(); });
        on("XCmenuhomepageSelector25_03", &MapSettingsView::flipReminder);
        on("XCmenuhomepageSelector25_04", [this] { flipMusic(), refresh(); });
        on("XCmenuhomepageSelector25_05", notYet);
        on("XCmenuhomepageSelector25_07", [] { ShowBugFeedback(true); });
        on("XCmenuhomepageSelector25_08", [] { ResetCGAnimation(), ReviewCGAnimation(); });
        on("XCmenuhomepageSelector25_09", notYet);
        on("XCmenuhomepageSelector25_12", Login12_init);
        on("XCmenuhomepageSelector25_13", Login11_init);
        on("XCmenuhomepageSelector25_14", [] { openView<PublicAccountView>(); });
        fill(downloadCompleteRefresh, &MapSettingsView::refresh);
        watch(GetPlayerBase());
    }

    void refresh() override {
        const playerBase& me = GetPlayerBase();
        showPlayer(*this, me.GetPlayerId(), me.GetPlayerName(), me.GetFaceImage(), me.unit.vipLevel);
        child<Label>("myId")->set("我的ID：" + std::to_string(me.GetPlayerId()));
        const auto outside = weChatFriendMgr::current().getWeChatInfo(me.GetPlayerId());
        child("changes")->visible = outside.nickname.empty() && outside.headfile.empty();
        child<Button>("music")->selected = GetIsMusicOn();
        child<Button>("effects")->selected = GetIsEffectOn();
        child<Button>("reminder")->selected = GetIsEnergyOn();
        child<Button>("notices")->selected = LuaUserDefault.getBoolForKey("isNofityOn", true);

        const int64_t newest = CheckNetConnected() ? std::atoll(NEW_SERVER_VERSION.c_str()) : 0;
        child<Label>("version")->set("当前版本号：2." + versionWords(device().clientVersion, SERVER_VERSION));
        child<Label>("newest")->set(newest > 0 ? "最新版本号：2." + versionWords(newest, newest) : "");
    }

private:
    static std::string versionWords(int64_t program, int64_t files) {
        return getDotNumberString(program) + "(" + getNoDotString(files) + ")";
    }

    void flipReminder() {
        flipEnergyNotice();
        refresh();
    }
};

}  // namespace

void win25_init() { openView<MapSettingsView>(); }

}  // namespace puzzle
