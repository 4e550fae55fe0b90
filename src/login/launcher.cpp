#include "login/launcher.h"

#include "app/loader.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/game_name.h"
#include "host/desktop.h"
#include "host/device.h"
#include "host/log.h"
#include "login/live_update.h"
#include "login/resource_update.h"
#include "login/update_tip.h"
#include "login/version_check.h"
#include "net/channels.h"
#include "runtime/client_version.h"
#include "runtime/device_id.h"
#include "runtime/screen_adapt.h"
#include "runtime/user_default.h"
#include "ui/view.h"

namespace {
std::string sizeText(int64_t bytes, int64_t unitOf) {
    char text[32];
    bool mega = unitOf > 1048576;
    std::snprintf(text, sizeof text, "%.2f%s", double(bytes) / (mega ? 1048576 : 1024), mega ? "MB" : "KB");
    return text;
}

// ---- What the launcher shows in each status

struct Parts {
    bool update = false, failure = false, noNet = false, progress = false, versions = false, tips = false,
         waiting = false;
};

Parts partsForStatus(int status) {
    bool offered = loginData.isNeedUpdate, silent = loginData.versionWarn == 1;
    switch (status) {
        case NETWORK_CHECKED:
            return {.noNet = loginData.isNoNet};
        case OFFER_UPDATE:
            return {.update = offered, .progress = offered, .versions = offered};
        case DOWNLOAD_UPDATE:
            return {.progress = !silent, .versions = !silent, .tips = silent};
        case UPDATE_DONE:
            return {.progress = !silent, .versions = !silent, .tips = true};
        case VERSION_FAILED:
        case MAINTENANCE:
            return {.failure = true};
        case NEW_APP_NEEDED:
            return {.update = true, .versions = true};
        case WAIT_FOR_NETWORK:
            return {.tips = true, .waiting = true};
        default:
            return {.tips = true};
    }
}

void showUpdatePanel(Layout& layer) {
    bool newApp = loginData.status == NEW_APP_NEEDED;
    layer.child("size")->visible = !newApp;
    layer.child<Label>("sizeText")->set(sizeText(loginData.needSize, loginData.needSize));
    if (newApp) layer.child<Sprite>("picture")->show("QVUI76_10.png");
    static const std::string NEW_APP = "    主公们《" + gameName() +
                                       "》进行了非常重要的版本优化，需要更新版本才能进入游戏。\n\n"
                                       "点击更新，自动跳转更新页面。更新后您的角色数据无任何变化，请放心更新！";
    layer.child<Label>("content")->set(newApp && loginData.updateContent.empty() ? NEW_APP : loginData.updateContent);
}

class LauncherView : public View {
public:
    LauncherView() : View("Login_01.01") {
        blockTouches();
        stayOffStack();  // the return key does nothing here, because the launcher opens the login scene by itself
        child<Button>("updateNow")->onTap = update;
        child<Button>("reconnect")->onTap = whileOpen(&LauncherView::reconnect);
        child<Button>("solution")->onTap = whileOpen(&LauncherView::showSolutionLayer);
        for (const char* exit : {"exit1", "exit2"}) child<Button>(exit)->onTap = ExitApp;
    }

    void showStatus() {
        const Parts parts = partsForStatus(loginData.status);
        child("update")->visible = parts.update;
        child("failure")->visible = parts.failure;
        child("noNet")->visible = parts.noNet;
        child("progress")->visible = parts.progress;
        child("versions")->visible = parts.versions;
        child("tips")->visible = parts.tips;
        child("waiting")->visible = parts.waiting;
        child<Label>("newVersion")->set("最新版本号：" + loginData.newVersion);
        child<Label>("oldVersion")->set("当前版本号：" + loginData.oldVersion);
        if (parts.update) showUpdatePanel(*this);
        showProgress();

        if (loginData.status == MAINTENANCE)
            child<Label>("failureText")
                ->set(loginTable.strMaintaining.empty() ? "目前服务器维护中，请稍后再试" : loginTable.strMaintaining);
        if (loginData.status == WAIT_FOR_NETWORK) showText("检测网络中...");
        if (parts.noNet && device().ios) {
            child("solution")->visible = true;
            child("reconnect")->position.x = child("solution")->parent()->size.w - child("solution")->position.x;
            if (++timesWithoutNetwork >= 2) showSolutionLayer();
        }
    }

    void showProgress() {
        const int64_t have = loginData.haveSize, need = loginData.needSize;
        child<Progress>("bar")->part = need == 0 ? 1 : double(have) / double(need);
        child<Label>("progressInfo")->set(sizeText(have, need) + "/" + sizeText(need, need));
        if (loginData.versionWarn == 1 && loginData.status == DOWNLOAD_UPDATE)
            showText("配置文件加载中" + std::string(size_t(warnStep++ % 20 / 5), '.'));
    }

    void showText(const std::string& line) {
        child("tips")->visible = true;
        child<Label>("tipsText")->set(line);
    }

private:
    void opened() override {
        loginData.oldVersion = GetClientVersion().text;
        dlog("version %s, channel %d, device %s", loginData.oldVersion.c_str(), GET_CHANNEL_PACKAGE(),
             login_GetDeviceID3WithFile().c_str());
        if (isCanDirectLogin) after(0.3, loadLua);
        else loginSetp(loginData.status);
    }

    void showSolutionLayer() {
        auto help = add(loadLayout("Login_01.05", "help"));
        help->child<Button>("close")->onTap = [help = help.get()] { help->remove(); };
    }

    void reconnect() {
        stopLauncher(WAIT_FOR_NETWORK);
        after(3, [] { loginSetp(CHECK_NETWORK); });
    }

    static void update() {
        if (loginData.status == NEW_APP_NEEDED) {
            openStorePage();
        } else if (loginData.isNeedUpdate) {
            loginSetp(DOWNLOAD_UPDATE);
        }
    }

    int timesWithoutNetwork = 0, warnStep = 0;
};

// ---- The launcher's steps

void showLauncherStatus() {
    if (auto view = findView<LauncherView>()) view->showStatus();
}

void load() {
    if (auto view = findView<LauncherView>()) view->after(0, loadLua);
}

void networkResult(bool missing) {
    loginData.status = NETWORK_CHECKED;
    loginData.isNoNet = missing;
    showLauncherStatus();
    if (!missing) loginSetp(CHECK_VERSION);
}

void loginInit() {
    auto scene = director().scene();
    scene->removeChildren();
    loginTable.gamelayer = scene->add(make<LauncherView>());
    sceneNewReplaceAdpat(*scene);
}

void suggest(Node& scene) {
    scene.removeChildren();
    auto layer = loadLayout("Loading_01");
    loginTable.SuggestLayer = layer;
    scene.add(layer, 10);
    sceneNewReplaceAdpat(scene);
    layer->play("Timeline1");
    scene.after(3, loginInit);
}
}  // namespace

void login_EnterGame() {
    GetClientVersionAndDebugFlag();
    stopWatchingForUpdates();
    loginData = {};
    loginTable = {};
    haveShowUpdateTip = false;
    computeScreenAdapt();
    auto scene = make<Node>();
    auto first = loadLayout("Login_14");
    scene->add(first);
    sceneNewReplaceAdpat(*scene);
    director().run(scene);
    first->play("open");
    setEffectVolume(GetIsEffectOn() ? 1 : 0);
    scene->after(0, [scene = scene.get()] { suggest(*scene); });
}

std::string login_GetDeviceID3WithFile() {
    GetDeviceID2WithFile();  // stores the device's first identifier, and notes if the identifier has changed
    return GetDeviceID3WithFile();
}

void loginSetp(int status) {
    loginData.status = status;
    showLauncherStatus();
    if (status == CHECK_NETWORK) networkResult(device().network == "NONE");
    else if (status == CHECK_VERSION) checkVersion();
    else if (status == DOWNLOAD_UPDATE) ChooseToDownloadFile();
    else if (status == UPDATE_DONE) {
        showLauncherText("加载配置资源中...");
        load();
    }
}

void stopLauncher(LauncherStatus status) {
    loginData.status = status;
    showLauncherStatus();
}

void showUpdateInfo(bool offered, const std::string& newVersion, int64_t size) {
    loginData.status = OFFER_UPDATE;
    loginData.isNeedUpdate = offered;
    loginData.newVersion = newVersion;
    loginData.needSize = size;
    loginData.updateContent =
        offered && !loginTable.updateContent.empty()
            ? loginTable.updateContent
            : "1、优化游戏稳定性\n2、修复游戏反馈的BUG\n点击更新，自动下载更新资源，建议在WIFI环境下更新！！！";
    showLauncherStatus();
    if (!offered) load();
}

void updateProgress() {
    if (auto view = findView<LauncherView>()) view->showProgress();
}

void showLauncherText(const std::string& text) {
    if (auto view = findView<LauncherView>()) view->showText(text);
}
