#include "profile/settings_screens.h"

#include "battle/view/battle_loading.h"
#include "dialogs/sound_switches.h"
#include "engine/director.h"
#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "home/town/dungeon_mgr.h"
#include "login/login.h"
#include "login/login_scene.h"
#include "net/channels.h"
#include "profile/basic_info.h"
#include "profile/name_dialogs.h"
#include "profile/player_base.h"
#include "profile/role_level.h"
#include "runtime/client_version.h"
#include "runtime/declared.h"
#include "runtime/game_clock.h"
#include "runtime/openers.h"
#include "runtime/repository.h"
#include "runtime/screen_adapt.h"
#include "runtime/text.h"
#include "runtime/user_default.h"
#include "ui/film.h"
#include "ui/window_stack.h"

namespace {
enum Tab { INFO = 1, SETTINGS };
struct InfoScreen {
    int mode = INFO;
    Ref<Layout> gamelayer;
};
Declared<InfoScreen> gui35Table;
Ref<Layout> popup;

// ---- The profile

int64_t damageOf(const DungeonRecord& dungeon) {
    int64_t damage = 0;
    for (int64_t hero : dungeon.CardID)
        if (const CardRecord* card = GetCardMgr().getUnit(hero))
            damage += card->ChartValue[size_t(GetCardChart(hero)) - 1];
    return damage;
}

void showDungeons(Layout& layer) {
    for (int n = 1; n <= 6; ++n) {
        const std::string row = std::to_string(n);
        const DungeonRecord* dungeon = GetDungeon().getUnit(1000 + n);
        layer.child("dungeon" + row)->visible = dungeon;
        if (!dungeon) continue;
        auto data = Repository.Dungeon[dungeon->DungeonID];
        layer.child<Label>("dungeonName" + row)->set("(" + row + ")" + data->Name + ":");
        layer.child<Sprite>("chart" + row)->show(GetCardChartFlag(data->Chart));
        layer.child<Label>("damage" + row)->set("每秒伤害" + std::to_string(damageOf(*dungeon)));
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
    const int64_t needed = player.RoleLV < ROLE_LEVEL_MAX ? RoleLvUpExpend(player.RoleLV + 1).experience : 1;
    layer.child<Label>("experience")->set("EXP:" + std::to_string(player.RoleEXP) + "/" + std::to_string(needed));
    layer.child<Progress>("bar")->part =
        player.RoleLV < ROLE_LEVEL_MAX ? std::min(1., double(player.RoleEXP) / double(needed)) : 1;
    SetAvatar(*layer.child<Sprite>("face"));
    layer.child("redeem")->visible = serverValues.G_OpenRank == 1;
    showDungeons(layer);
    showStamina(layer);
}

void showSwitches(Layout& layer) {
    layer.child<Button>("music")->selected = GetIsMusicOn();
    layer.child<Button>("effects")->selected = GetIsEffectOn();
}

void refresh() {
    auto layer = gui35Table->gamelayer.lock();
    if (!layer) return;
    const bool info = gui35Table->mode == INFO;
    layer->child("info")->visible = info;
    layer->child("settings")->visible = !info;
    layer->child<Button>("tab1")->selected = info;
    layer->child<Button>("tab2")->selected = !info;
    showProfile(*layer);
    showSwitches(*layer);
    layer->child<Button>("energy")->selected = GetIsEnergyOn();
    layer->child<Label>("version")->set("版本号：" + GetClientVersion().text);
    layer->child("contact")->visible = GET_CHANNEL_PACKAGE() != CHANNEL_ANDROID_AUDIT;
}

void chooseTab(Tab tab) {
    gui35Table->mode = tab;
    refresh();
}

// Both windows have these two; each shows what has come of it.
void flipAndShow(void (*flip)()) {
    flip();
    refresh();
    if (auto layer = popup.lock()) showSwitches(*layer);
}

void flipEnergy(Node&) {
    LuaUserDefault.setBoolForKey("isEnergyOn", !GetIsEnergyOn());
    LuaUserDefault.flush();
    refresh();
    GetBasicInfo().refreshStaminaAlarmNotify();
}
}  // namespace

void gui35Init() {
    gui35Table->mode = INFO;
    auto layer = openWindow("QVGui35", "gui35Table.gamelayer");
    gui35Table->gamelayer = layer;
    AdaptGameLayer(*layer);
    refresh();
    layer->every(0, [layer = layer.get()] { showStamina(*layer); });
}

void refreshInfoScreen() { refresh(); }

NodePtr SettingLayer_init(const NodePtr& parent) {
    auto layer = loadLayout("SMGui35");
    layer->blockTouches();
    popup = layer;
    showSwitches(*layer);
    return parent->add(layer, 10);
}

void loadSettingsScreens() {
    auto toLogin = [](Node&) {
        GameScene_end();
        backToLoginScene();
    };
    bindHandler("QVMenu01_17", [](Node&) { gui35Init(); });  // the player's portrait
    bindHandler("QVMenu35_01", [](Node&) { gui35Table->gamelayer->remove(); });
    bindHandler("QVMenu35_02", [](Node&) { chooseTab(INFO); });
    bindHandler("QVMenu35_03", [](Node&) { chooseTab(SETTINGS); });
    bindHandler("QVMenu35_04", [](Node&) { openAvatarDialog(); });
    bindHandler("QVMenu35_05", [](Node&) { CreatePlayerTip(); });
    bindHandler("QVMenu35_09", flipEnergy);
    bindHandler("QVMenu35_12", [](Node&) { playeCGAnimation("animCG1.mp4"); });
    bindHandler("QVMenu35_13", toLogin);
    bindHandler("QVMenu35_14", [](Node&) { gui3504Init(); });
    bindHandler("SMGui35_04", toLogin);
    for (const char* music : {"QVMenu35_07", "SMGui35_06"}) bindHandler(music, [](Node&) { flipAndShow(flipMusic); });
    for (const char* effects : {"QVMenu35_08", "SMGui35_07"})
        bindHandler(effects, [](Node&) { flipAndShow(flipEffects); });
    for (const char* close : {"SMGui35_01", "SMGui35_05"}) bindHandler(close, [](Node&) { popup->remove(); });
    bindOpener("gui35Init", [](const Words&) { gui35Init(); });
    bindOpener("SettingLayer_init", [](const Words&) { SettingLayer_init(director().scene()); });
}
