#include "dialogs/level_up.h"

#include "dialogs/hero_reveal.h"
#include "engine/audio.h"
#include "engine/effects.h"
#include "home/town/buildings.h"
#include "home/town/town.h"
#include "host/analytics.h"
#include "login/login_scene.h"
#include "profile/basic_info.h"
#include "profile/role_level.h"
#include "runtime/device_id.h"
#include "runtime/user_default.h"
#include "ui/view.h"

namespace {
// Returns the last feature that opened between the two levels.
const NewModule* openedBetween(int64_t before, int64_t now) {
    const NewModule* opened = nullptr;
    for (int64_t level = before + 1; level <= now; ++level)
        if (auto* module = newModuleAt(int(level))) opened = module;
    return opened;
}

// Stores the player's level on this device, where the login screen reads it. Returns the level that was stored before.
int64_t exchangeStoredLevel(int64_t level) {
    const int64_t known = serverRecord(G_DeviceID, G_ServerID, "RoleLV");
    setServerRecord(G_DeviceID, G_ServerID, "RoleLV", level);
    LuaUserDefault.flush();
    return known > 0 && known < level ? known : level - 1;
}

class LevelUpView : public View {
public:
    LevelUpView(int64_t before, int64_t hero, std::function<void()> closed)
        : View("QVGui01.08", "QVGui01.08", false), hero(hero), closed(std::move(closed)) {
        child<Button>("ok")->onTap = whileOpen(&View::close);
        const BasicRecord& player = GetBasicInfo().unit;
        const int64_t level = player.RoleLV;
        int64_t granted = 0;
        for (int64_t reached = before + 1; reached <= level; ++reached) granted += RoleLvUpExpend(reached).grant;
        showPair("level", before, level);
        showPair("stamina", std::max<int64_t>(player.Stamina - granted, 0), player.Stamina);
        showPair("most", RoleLvUpExpend(before).stamina, RoleLvUpExpend(level).stamina);
        // Stamina and the features that open with levels only matter in the town.
        const bool inTown = gui01_Table->isHome;
        if (!inTown) hideRoom("forTown");
        const NewModule* feature = inTown ? openedBetween(before, level) : nullptr;
        feature ? showFeature(*feature) : hideRoom("feature");
        play("Default Timeline", [] { mGuiMgr.setIsCanClose("QVGui01.08"); });
    }

    void close() override {
        const auto next = std::move(closed);
        View::close();
        if (hero) ShowGettingNewCard(hero);
        if (next) next();
    }

private:
    void opened() override { playEffect("new_level"); }

    void showPair(const std::string& member, int64_t before, int64_t now) {
        child<Label>(member + "1")->set(before);
        child<Label>(member + "2")->set(now);
    }

    void showFeature(const NewModule& feature) {
        child<Sprite>("featureIcon")->show(feature.Icon);
        child<Label>("featureName")->set(feature.Name);
        child<Label>("featureNote")->set(feature.Content);
    }

    void hideRoom(const std::string& member) {
        auto room = child(member);
        room->visible = false;
        stretchWindow(*child("body"), room->position.y, -room->size.h);
    }

    int64_t hero;
    std::function<void()> closed;
};
}  // namespace

void noteRoleLevel() { exchangeStoredLevel(GetBasicInfo().unit.RoleLV); }

void showPlayerLvUp(int64_t hero, std::function<void()> closed) {
    const int64_t level = GetBasicInfo().unit.RoleLV, before = exchangeStoredLevel(level);
    const std::string device = GetDeviceID3WithFile();
    setAnalyticsAccount({.id = device, .name = GetPkgName() + ":" + device, .level = level});
    openView<LevelUpView>(before, hero, std::move(closed));
}
