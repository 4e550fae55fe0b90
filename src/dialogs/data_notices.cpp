#include "dialogs/data_notices.h"

#include "host/log.h"
#include "login/login_scene.h"
#include "net/messages.h"
#include "net/player.h"
#include "runtime/device_id.h"
#include "runtime/game_clock.h"
#include "runtime/result_codes.h"
#include "ui/scene.h"
#include "ui/view.h"

namespace {
class DataConflictView : public View {
public:
    DataConflictView() : View("Hint003") {
        blockTouches();
        on("Hint001_03", [this] {
            dlog("reset");
            close();
        });
        child<Label>("text")->set("最近数据：" + std::to_string(dataNotices->stage % 1000) + "关，" +
                                  dataNotices->time);
    }
};

class OfflineNoticeView : public View {
public:
    OfflineNoticeView() : View("Hint004") {
        blockTouches();
        on("Hint001_04", [this] {
            dlog("I known~");
            close();
        });
    }
};

class WeixinPromptView : public View {
public:
    WeixinPromptView(int kind, const std::string& text) : View("Gui27.59") {
        on("Login_weixin_01", [this] { answer(true); });
        on("Login_weixin_02", [this] { answer(false); });
        for (const char* later : {"Login_weixin_03", "Login_weixin_04"}) on(later, [this] { answer({}); });
        on("Login_weixin_05", &WeixinPromptView::logOut);
        on("Login_weixin_06", &View::close);

        constexpr std::array TIMELINES{"Timelineweixin", "Timelineweixintanchang", "Timelineweixintanchang2",
                                       "Timelineweixinzhuxiao"};
        if (kind < 1 || kind > int(TIMELINES.size())) return;
        if (!text.empty()) child<Label>("text" + std::to_string(kind))->set(text);
        play(TIMELINES[size_t(kind - 1)]);
    }

private:
    void answer(std::optional<bool> given) {
        close();
        LoginWexinCallBack(given);
    }

    void logOut() {
        close();
        removeBindUUID();
        refreshButton();
    }
};
}  // namespace

bool ShowDataConflictTip() {
    if (!std::exchange(dataNotices->conflict, false)) return false;
    SceneTable["dataConflictScene"] = openView<DataConflictView>();
    return true;
}

bool ShowOfflineTip() {
    if (!std::exchange(dataNotices->offline, false)) return false;
    SceneTable["offlineScene"] = openView<OfflineNoticeView>();
    return true;
}

void ShowLoginWexin(int kind, const std::string& text) {
    SceneTable["LoginWeXinScene"] = openView<WeixinPromptView>(kind, text);
}

void P_C_ResetPlayerDataResp(int64_t, Packet& packet) {
    int64_t stage = packet.readInt();
    if (stage == ERROR_SUCCESS) {
        network_log("Reset data end...");
        return g_client.player->ResetDataEnd();
    }
    network_log("Reset data start...");
    CreatePlayerData();
    network_log("P_C_ResetPlayerDataResp reset data map:%lld...", (long long)stage);
    armDataConflictTip(stage, dateText(gameTime(), "%m/%d/%y %H:%M:%S"));
}
