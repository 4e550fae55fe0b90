#include "profile/settings_screens.h"

#include "dialogs/sound_switches.h"
#include "engine/director.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "home/town/dungeon_mgr.h"
#include "login/login_scene.h"
#include "login/server_values.h"
#include "net/channels.h"
#include "profile/basic_info.h"
#include "profile/name_dialogs.h"
#include "profile/player_base.h"
#include "profile/role_level.h"
#include "quests/older/lesson_marks.h"
#include "runtime/client_version.h"
#include "runtime/game_clock.h"
#include "runtime/openers.h"
#include "runtime/repository.h"
#include "runtime/screen_adapt.h"
#include "runtime/text.h"
#include "runtime/user_default.h"
#include "ui/display.h"
#include "ui/film.h"
#include "ui/view.h"

namespace {
// ---- The profile

void showDungeons(Layout& layer) {
    for (int n = 1; n <= 6; ++n) {
        const std::string row = std::to_string(n);
        const DungeonRecord* dungeon = GetDungeon().getUnit(1000 + n);
        layer.child("dungeon" + row)->visible = dungeon;
        if (!dungeon) continue;
        auto data = Repository.Dungeon[dungeon->DungeonID];
        layer.child<Label>("dungeonName" + row)->set("(" + row + ")" + data->Name + ":");
        layer.child<Sprite>("chart" + row)->show(GetCardChartFlag(data->Chart));
        layer.child<Label>("damage" + row)->set("每秒伤害" + std::to_string(GetDungeon().damageIn(1000 + n)));
    }
}

void showStamina(Layout& layer) {
    const auto [stamina, toFull, toNext] = GetBasicInfo().getStamina();
    layer.child<Label>("nextStamina")->set("下点体力恢复时间:" + getTimeFromSeconed(toNext).clock);
    layer.child<Label>("fullStamina")->set("全部体力恢复时间:" + getTimeFromSeconed(toFull).clock);
}

void showProfile(Layout& layer) {
    const BasicRecord& player = GetBasicInfo().unit;
    layer.child<Label>("name")->set(GetPlayerBase().GetPlayerName());
    layer.child<Label>("id")->set("ID:" + std::to_string(GetPlayerBase().GetPlayerId()));
    layer.child<Label>("level")->set("Lv." + std::to_string(player.RoleLV));
    layer.child<Label>("allStrength")
        ->set("总战力 " + getCommaNumberString(GetAllCardsFightStrenthDirect(ArmyType_AllCardsStrength)));
    layer.child<Label>("topStrength")
        ->set("最高战力 " + getCommaNumberString(GetAllCardsFightStrenthDirect(ArmyType_TopStrength)));
    // Only players who began in the town rise with experience. For others the bar would stay full for ever.
    const bool rises = player.RoleLV < ROLE_LEVEL_MAX, inTown = growsInTown(player);
    const int64_t needed = RoleLvUpExpend(player.RoleLV + 1).experience;
    layer.child<Label>("experience")
        ->set(!rises   ? "EXP:--"
              : inTown ? "EXP:" + goalText(player.RoleEXP, needed)
                       : "行军回城时升级，每100关1级");
    layer.child("bar")->visible = inTown || !rises;
    layer.child<Progress>("bar")->part = rises ? std::min(1., double(player.RoleEXP) / double(needed)) : 1;
    SetAvatar(*layer.child<Sprite>("face"));
    layer.child("redeem")->visible = serverValues.G_OpenRank == 1;
    showDungeons(layer);
    showStamina(layer);
}

// ---- Parts that the profile and the small settings window share

void showSwitches(Layout& layer) {
    layer.child<Button>("music")->selected = GetIsMusicOn();
    layer.child<Button>("effects")->selected = GetIsEffectOn();
}

class ProfileView : public View {
public:
    ProfileView() : View("QVGui35", "gui35Table.gamelayer") {
        on("QVMenu35_01", &View::close);
        on("QVMenu35_02", [this] { mode = INFO, refresh(); });
        on("QVMenu35_03", [this] { mode = SETTINGS, refresh(); });
        on("QVMenu35_04", openAvatarDialog);
        on("QVMenu35_05", CreatePlayerTip);
        on("QVMenu35_07", [this] { flipMusic(), refresh(); });
        on("QVMenu35_08", [this] { flipEffects(), refresh(); });
        on("QVMenu35_09", &ProfileView::flipEnergy);
        on("QVMenu35_12", [] { playeCGAnimation("animCG1.mp4"); });
        on("QVMenu35_13", leaveForLogin);
        on("QVMenu35_14", gui3504Init);
        repeatEvery(0, [this] { showStamina(*this); });
        AdaptGameLayer(*this);
    }

    void refresh() override {
        child("info")->visible = mode == INFO;
        child("settings")->visible = mode == SETTINGS;
        selectTab("tab", mode);
        showProfile(*this);
        showSwitches(*this);
        child<Button>("energy")->selected = GetIsEnergyOn();
        child<Label>("version")->set("版本号：" + GetClientVersion().text);
        child("contact")->visible = GET_CHANNEL_PACKAGE() != CHANNEL_ANDROID_AUDIT;
    }

private:
    void flipEnergy() {
        flipEnergyNotice();
        refresh();
    }

    enum Tab { INFO = 1, SETTINGS } mode = INFO;
};

class SettingsView : public View {
public:
    SettingsView() : View("SMGui35") {
        blockTouches();
        on("SMGui35_01", &View::close);
        on("SMGui35_04", leaveForLogin);
        on("SMGui35_05", &View::close);
        on("SMGui35_06", [this] { flipMusic(), refresh(); });
        on("SMGui35_07", [this] { flipEffects(), refresh(); });
    }

    void refresh() override { showSwitches(*this); }
};
}  // namespace

void gui35Init() { openView<ProfileView>(); }

void refreshInfoScreen() {
    if (auto view = findView<ProfileView>()) view->refresh();
}

NodePtr SettingLayer_init(const NodePtr& parent) { return parent->add(make<SettingsView>(), 10); }

void loadSettingsScreens() {
    bindOpener("gui35Init", [](const Words&) { gui35Init(); });
    bindOpener("SettingLayer_init", [](const Words&) { SettingLayer_init(director().scene()); });
}
