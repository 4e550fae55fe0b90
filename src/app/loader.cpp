#include "app/loader.h"

#include "engine/audio.h"
#include "engine/director.h"
#include "engine/fault.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "host/desktop.h"
#include "login/launcher.h"
#include "login/login_scene.h"
#include "net/player.h"
#include "runtime/client_version.h"
#include "runtime/log.h"
#include "runtime/user_default.h"
#include "ui/scene.h"

bool LuaExecError = false;

static std::vector<std::string> caught;

std::vector<std::string> takeErrors() { return std::exchange(caught, {}); }

void errorTrap(const std::exception& error) {
    LuaExecError = true;
    caught.push_back(error.what());
    tlog("%s", error.what());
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

void finishStart() {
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
    GetClientVersionAndDebugFlag();
    resetTipShown = false;
    if (loader().done()) return finishStart();
    openLauncher();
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
    tip->child<Button>("exit")->onTap = exitApp;
    if (!director().scene()) director().run(make<Node>());
    director().scene()->add(tip);
}
