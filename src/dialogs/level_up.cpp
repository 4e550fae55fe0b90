#include "dialogs/level_up.h"

#include "dialogs/hero_reveal.h"
#include "dialogs/top_bar.h"
#include "engine/effects.h"
#include "engine/label.h"
#include "engine/widgets.h"
#include "home/town/buildings.h"
#include "host/analytics.h"
#include "login/login_scene.h"
#include "profile/basic_info.h"
#include "profile/red_points.h"
#include "profile/role_level.h"
#include "runtime/device_id.h"
#include "runtime/user_default.h"
#include "ui/window_stack.h"

namespace {
Ref<Layout> levelUpWindow;

void setPair(Layout& window, const std::string& name, int64_t before, int64_t after) {
    window.child<Label>(name + "1")->set(before);
    window.child<Label>(name + "2")->set(after);
}

// The last of the features that the levels have opened.
const NewModule* openedBetween(int64_t before, int64_t now) {
    const NewModule* opened = nullptr;
    for (int64_t level = before + 1; level <= now; ++level)
        if (auto* module = newModuleAt(int(level))) opened = module;
    return opened;
}

// The level that this device knew, which the login screen shows beside the server.
int64_t exchangeStoredLevel(int64_t level) {
    const int64_t known = serverRecord(G_DeviceID, G_ServerID, "RoleLV");
    setServerRecord(G_DeviceID, G_ServerID, "RoleLV", level);
    LuaUserDefault.flush();
    return known > 0 && known < level ? known : level - 1;
}
}  // namespace

void showPlayerLvUp(int64_t hero) {
    const BasicRecord& player = GetBasicInfo().unit;
    const int64_t level = player.RoleLV, before = exchangeStoredLevel(level);
    refreshAllRedPoints();
    RefreshAllTopBarMenu();
    const std::string device = GetDeviceID3WithFile();
    setAnalyticsAccount({.id = device, .name = GetPkgName() + ":" + device, .level = level});

    int64_t granted = 0;
    for (int64_t reached = before + 1; reached <= level; ++reached) granted += RoleLvUpExpend(reached).grant;
    auto close = [hero] {
        levelUpWindow->remove();
        if (hero) ShowGettingNewCard(hero);
    };
    levelUpWindow->remove();
    auto window = openWindow("QVGui01.08", "QVGui01.08", close, false);
    levelUpWindow = window;
    setPair(*window, "level", before, level);
    setPair(*window, "stamina", std::max<int64_t>(player.Stamina - granted, 0), player.Stamina);
    setPair(*window, "most", RoleLvUpExpend(before).stamina, RoleLvUpExpend(level).stamina);

    const NewModule* opened = openedBetween(before, level);
    window->child("feature")->visible = opened;
    if (opened) {
        window->child<Sprite>("featureIcon")->show(opened->Icon);
        window->child<Label>("featureName")->set(opened->Name);
        window->child<Label>("featureNote")->set(opened->Content);
    } else {
        auto room = window->child("feature");
        stretchWindow(*window->child("body"), room->position.y, -room->size.h);
    }
    window->child<Button>("ok")->onTap = close;
    window->play("Default Timeline", [] { mGuiMgr.setIsCanClose("QVGui01.08"); });
}
