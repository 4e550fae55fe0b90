#include "app/loader.h"

#include "engine/audio.h"
#include "engine/director.h"
#include "engine/fault.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "host/desktop.h"
#include "host/device.h"
#include "login/launcher.h"
#include "login/login_scene.h"
#include "net/channels.h"
#include "net/player.h"
#include "runtime/client_version.h"
#include "runtime/device_id.h"
#include "runtime/log.h"
#include "runtime/remote_config.h"
#include "runtime/user_default.h"
#include "ui/scene.h"

bool LuaExecError = false;

std::function<void(const std::string&)> onLuaException;

void errorTrap(const std::exception& error) {
    LuaExecError = true;
    tlog("%s", error.what());
    try {
        if (onLuaException) onLuaException(error.what());
    } catch (const std::exception& again) {
        tlog("while telling of it: %s", again.what());
    }
}

void Loader::frame() {
    if (done()) return;
    for (auto& step : steps) {
        if (step.number != counter) continue;
        for (auto& module : step.modules) {
            try {
                module.load();
            } catch (const std::exception& error) {
                tlog("while loading %s", module.name);
                errorTrap(error);
            }
        }
        counter = std::max(counter, step.until);
        break;
    }
    if (counter == 100) finish();
    if (onProgress) onProgress(counter);
    ++counter;
}

namespace {
bool resetTipShown = false;

void EnterGame() {
    if (LuaUserDefault.getBoolForKey("isFirstOpenGame", true)) LuaUserDefault.setBoolForKey("isFirstOpenGame", false);
    switchScene("loadScene", [](Node&) { win01b_init(true); });
    setEffectVolume(GetIsEffectOn() ? 1 : 0);
}

void logDeviceFacts() {
    dlog("device:%s identifier:%s system:%s airplane:%d sim:%d", device().id.c_str(), GetDeviceID2WithFile().c_str(),
         device().system.c_str(), device().airplaneMode, device().simState);
    dlog("package:%s channel:%d", GetPkgName().c_str(), GET_CHANNEL_PACKAGE());
}

void finishStart() {
    logDeviceFacts();
    applyStoredConfig();
    if (LuaExecError) return ShowUpdateResetTip();
    NewPlayer();
    EnterGame();
}

Loader& loader() {
    static Loader loader(modules(), finishStart);
    return loader;
}
}  // namespace

void startLoading() {
    resetTipShown = false;
    if (loader().done()) return finishStart();
    if (LuaExecError) ShowUpdateResetTip();
    loader().onProgress = [](int percent) { showLauncherText("加载配置资源中(" + std::to_string(percent) + "%)"); };
    auto timer = std::make_shared<TimerId>();
    *timer = director().every(0, [timer] {
        loader().frame();
        if (loader().done()) director().cancel(*timer);
    });
}

void ShowUpdateResetTip() {
    if (std::exchange(resetTipShown, true)) return;
    auto tip = loadLayout("Hint006");
    tip->child<Button>("exit")->onTap = ExitApp;
    if (!director().scene()) director().run(make<Node>());
    director().scene()->add(tip);
}
