#include "app/loader.h"

#include "engine/audio.h"
#include "engine/director.h"
#include "host/desktop.h"
#include "host/device.h"
#include "host/log.h"
#include "host/updater.h"
#include "login/launcher.h"
#include "login/live_update.h"
#include "login/login_scene.h"
#include "login/version_check.h"
#include "net/channels.h"
#include "net/player.h"
#include "net/remote_config.h"
#include "runtime/client_version.h"
#include "runtime/device_id.h"
#include "runtime/user_default.h"
#include "ui/view.h"

bool LuaExecError = false;

std::function<void(const std::string&)> onLuaException;

void errorTrap(const std::exception& error) {
    constexpr const char* RULE = "----------------------------------------";
    LuaExecError = true;
    for (const char* line : {RULE, error.what(), RULE}) tlog("%s", line);
    try {
        if (onLuaException) onLuaException(error.what());
    } catch (const std::exception& again) {
        tlog("while telling of it: %s", again.what());
    }
}

void exec(const Module& module) {
    try {
        module.load();
    } catch (const std::exception& error) {
        errorTrap(std::runtime_error(std::string(module.name) + ": " + error.what()));
    }
}

void Loader::frame() {
    if (done()) return;
    if (auto step = std::ranges::find(steps, counter, &LoadStep::number); step != steps.end()) {
        for (const Module& module : step->modules) exec(module);
        counter = std::max(counter, step->until);
    }
    if (onProgress) onProgress(counter);
    ++counter;
}

// ---- The last step of loading

namespace {
class UpdateResetView : public View {
public:
    UpdateResetView() : View("Hint006") { child<Button>("exit")->onTap = ExitApp; }
};

void logDeviceFacts() {
    // The first call creates the file with the device's identifier.
    const std::string identifier = GetDeviceID2WithFile();
    dlog("GetDeviceID:%s GetDeviceID2WithFile:%s", device().id.c_str(), identifier.c_str());
    dlog("GetDeviceInfo:%s GetDeviceAirPlaneSetting:%d GetSimState:%d", device().system.c_str(), device().airplaneMode,
         device().simState);
    dlog("GetPkgName:%s GET_CHANNEL_PACKAGE:%d", GetPkgName().c_str(), GET_CHANNEL_PACKAGE());
}

void applyConfiguration() {
    applyStoredConfig();
    if (versionAnswer.is_object()) SerServerVersionTable(versionAnswer);
}

void InitLogicMode() { NewPlayer(); }

void EnterGame() {
    if (LuaUserDefault.getBoolForKey("isFirstOpenGame", true)) LuaUserDefault.setBoolForKey("isFirstOpenGame", false);
    win01b_init(true);
    setEffectVolume(GetIsEffectOn() ? 1 : 0);
    watchForUpdates();
}

// Called when the start has failed. The cause may be an update, so it is deleted, and the next start uses the installed
// files.
void giveUp() {
    DeleteDownLoadResource();
    ShowUpdateResetTip();
}

void finishStart() {
    exec({"device", logDeviceFacts});
    exec({"configuration", applyConfiguration});
    if (!LuaExecError) exec({"InitLogicMode", InitLogicMode});
    if (!LuaExecError) exec({"EnterGame", EnterGame});
    if (LuaExecError) giveUp();
}

Loader& loader() {
    static Loader loader = [] {
        std::vector<LoadStep> steps = modules();
        steps.push_back({Loader::LAST_STEP, {{"start", finishStart}}});
        return Loader(std::move(steps));
    }();
    return loader;
}

void updateLoadLuaProgress(int percent) { showLauncherText("加载配置资源中(" + std::to_string(percent) + "%)"); }
}  // namespace

void loadLua() {
    GetClientVersionAndDebugFlag();  // the version is read again, because the launcher may have installed an update
    if (LuaExecError) giveUp();
    if (loader().done()) return finishStart();
    loader().onProgress = updateLoadLuaProgress;
    // If an earlier start was interrupted, its timer still exists and continues.
    static std::optional<TimerId> timer;
    if (timer) return;
    timer = director().every(0, [] {
        loader().frame();
        if (loader().done()) director().cancel(*timer);
    });
}

void ShowUpdateResetTip() {
    if (findView<UpdateResetView>()) return;
    if (!director().scene()) director().run(make<Node>());
    director().scene()->add(make<UpdateResetView>());
}
