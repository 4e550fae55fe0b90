#include "dialogs/waiting.h"

#include "engine/director.h"
#include "heroes/hero_looks.h"
#include "host/log.h"
#include "net/connection.h"
#include "net/player.h"
#include "net/unanswered.h"
#include "profile/basic_info.h"
#include "runtime/game_clock.h"
#include "ui/layout_effects.h"
#include "ui/scene.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"
#include "ui/view.h"

namespace {
constexpr double REVEAL = .8, NO_ANSWER = 20, RELOGIN = 5, WEAK = 2.2;
constexpr int64_t WALKER = 55202401;

class WaitingView : public View {
public:
    WaitingView(const std::string& stackName, double unseenSeconds) : View("Loading003", stackName, false) {
        on("Loading003_01", [] {
            dlog("close net working manualy");
            CloseNetWorking();
        });
        // The walking figure is only created after `unseenSeconds`, because most answers arrive before that.
        after(unseenSeconds, [this] {
            child("overlay")->visible = true;
            if (auto figure = GetCardSprite(WALKER, .5)) child("walker")->add(figure)->play("Walk", true);
        });
    }
};

// Blocks touches while the client waits for the answer to a request. The overlay becomes visible only if the answer
// takes noticeable time. After 20 seconds it asks the player whether to reconnect.
class RequestWaitView : public WaitingView {
public:
    RequestWaitView() : WaitingView("ShowNetWorking", REVEAL) {
        // Asks the player again and again whether to reconnect, as long as no answer has arrived.
        every(NO_ANSWER, [this] { CloseNetWorkingOverTime(); });
    }

    void close() override {
        lostContact->remove();
        View::close();
    }

    Ref<Layout> lostContact;  // the question whether to reconnect

private:
    void CloseNetWorkingOverTime() {
        dlog("CloseNetWorkingOverTime time");
        if (lostContact) return;
        showTip02("主公，我们与服务器失去联系啦！\n点击确定重连吧！", [] { GetBasicInfo().JustCheckNet(); });
        lostContact = TwoButtonTip;
    }
};

// Blocks touches while a lost connection to the server is restored.
class ReloginView : public View {
public:
    ReloginView() : View("Loading005") {
        stayOffStack();
        blockTouches();
        after(RELOGIN, CloseReloginOverTime);
    }

private:
    static void CloseReloginOverTime() {
        dlog("CloseReloginOverTime");
        NetReconnectCallBack(isCheckNetAgainAndNetConnected);
    }
};

class WeakNetworkView : public View {
public:
    WeakNetworkView() : View("Help01") { removeNodeByActionTime(*this, WEAK); }
};

class ClockErrorView : public View {
public:
    ClockErrorView() : View("Hint008") {
        stayOffStack();
        blockTouches();
        on("OnCheckServerTime", OnCheckServerTime);
    }
};

// Shows an overlay over the running scene. There may be none, because requests are also sent before the first scene.
template <class T>
std::shared_ptr<T> overAll(const std::shared_ptr<T>& overlay) {
    if (auto scene = director().scene()) scene->add(overlay, Z_WAITING);
    return overlay;
}

template <class T>
bool stands() {
    auto overlay = findView<T>();
    return overlay && overlay->onScreen();
}
}  // namespace

std::shared_ptr<Layout> showWaiting(const std::string& name, double unseenSeconds) {
    return overAll(make<WaitingView>(name, unseenSeconds));
}

void NetReconnectCallBack(bool success) {
    g_client.status.bShowConTip = false;
    CloseReloginTip();
    if (!success) ShowStrongNetTip();
}

void ShowStrongNetTip() {
    dlog("ShowStrongNetTip");
    closeView<WeakNetworkView>();
    overAll(make<WeakNetworkView>());
}

// ---- Messages about a wrong clock on the device

void ShowTimeErrorTip() {
    constexpr Vec2 ABOVE_WINDOW{0, 56};
    if (findView<ClockErrorView>()) showTips("检测到设备时间仍不正确，请修改后继续。", WHITE, ABOVE_WINDOW);
    CloseTimeErrorTip();
    SceneTable["TimeErrorTip"] = overAll(make<ClockErrorView>());
}

void CloseTimeErrorTip() { closeView<ClockErrorView>(); }

void CheckCurrentTimeAndServerTime(int64_t serverTime) {
    constexpr int64_t ALLOWED = 3600;
    if (std::abs(gameTime() - serverTime) > ALLOWED) ShowTimeErrorTip();
    else CloseTimeErrorTip();
}

void OnCheckServerTime() {
    CheckNetCallback.fillOnce([](const Value& extra) {
        if (int64_t time = integer(field(extra, "time"))) CheckCurrentTimeAndServerTime(time);
    });
    GetBasicInfo().JustCheckNet();
}

// ---- The functions that the network code calls when it begins and ends to wait

void loadNetworkWait() {
    ShowNetWorking = [] {
        dlog("ShowNetWorking");
        unanswered.awaitNext();
        auto wait = make<RequestWaitView>();
        if (auto old = findView<RequestWaitView>()) {
            wait->lostContact = old->lostContact;  // the question whether to reconnect stays until an answer comes
            old->remove();
        }
        NetWorkingNode = overAll(wait);
    };
    CloseNetWorking = [] {
        g_client.status.bShowConTip = false;
        closeView<RequestWaitView>();
        NetWorkingNode = {};
    };
    ShowReloginTip = [] {
        dlog("ShowReloginTip");
        closeView<ReloginView>();
        overAll(make<ReloginView>());
    };
    CloseReloginTip = [] {
        if (findView<ReloginView>()) dlog("CloseReloginTip");
        closeView<ReloginView>();
    };
    StopShowCloseTip = [] {
        return stands<RequestWaitView>() || stands<ReloginView>() || stands<WeakNetworkView>() ||
               stands<ClockErrorView>();
    };
}
