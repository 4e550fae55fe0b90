#include "home/town/street.h"

#include "engine/audio.h"
#include "engine/effects.h"
#include "engine/label.h"
#include "engine/sprite.h"
#include "guild/union/union_scene.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/older/development.h"
#include "heroes/readiness.h"
#include "heroes/soul_layer.h"
#include "home/town/buildings.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/town_screen.h"
#include "home/town/walkers.h"
#include "items/older/enhance_screen.h"
#include "login/server_values.h"
#include "modes/arena/leaderboards.h"
#include "modes/arena/older/arena_panels.h"
#include "modes/arena/rank_arena_screen.h"
#include "modes/challenges/older/activity_trials.h"
#include "modes/challenges/older/endless_tower.h"
#include "modes/challenges/older/expedition.h"
#include "net/channels.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/red_points.h"
#include "profile/vip_privileges.h"
#include "quests/guide/gates.h"
#include "quests/older/lessons.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"
#include "shop/older/chest_draw.h"
#include "shop/older/town_shop.h"
#include "social/older/mailbox.h"
#include "ui/confirm.h"
#include "ui/layout_effects.h"
#include "ui/toast.h"

namespace {

bool isLit(int building) { return whyBuildingIsShut(building).empty(); }

// True if the building gets a red point, because the player can do something in it now.
bool hasRedPoint(int building) {
    switch (building) {
        case Building_ZBQG:
            return std::ranges::any_of(GetCardMgr().units, [](auto& hero) {
                return CheckIsCard(hero.second.DataID) && GetIsHaveItemCanShowRedPointByCardUUID(hero.first);
            });
        case Building_DJT:
            return GetIsShowRedPoint_DJT();
        case Building_LHQH:
            return UpEnsignSatisfied() && townRaisesSoul();
        case Building_JJC:
            return scoreRewardIsDue();
        case Building_YX:
            return GetIsShowRedPoint_YX();
        case Building_SLT:
            return GetIsShowRedPoint_SLT();
        case Building_DXC:
            return GetDungeon().GetNumOfDungeonFighting() > 0;
        default:
            return false;
    }
}

void openBuilding(int building) {
    // clang-format off
    switch (building) {
        case Building_ZBQG: return gui09Init(0, gui30Data->cardUUID);
        case Building_JT:   return unionScene_init();
        case Building_DJT:  return gui34Init();
        case Building_SD:   return gui43Init();
        case Building_LHQH: return gui50Init();
        case Building_JJC:  return gui42Init();
        case Building_YX:   return gui48Init();
        case Building_SLT:  return gui4104Init();
        case Building_YZ:   return gui45Init();
        case Building_WJZT: return gui46Init();
        case Building_DXC:  return quickMoveToDungeon();
        case Building_Rank: return gui49Init();
    }
    // clang-format on
}

}  // namespace

StreetView::StreetView() : View("QVMapbg") {
    for (int building = Building_ZBQG; building < Building_Rank; ++building)
        on((building < 10 ? "QVMapbg_0" : "QVMapbg_") + std::to_string(building), &StreetView::enter);
    on("QVMenu01_22", &StreetView::enter);
    child("road")->add(make<Walkers>());
    child<ScrollView>("pan")->bounce = false;
    child<ScrollView>("pan")->onScroll = [this] { followPan(); };
    repeatEvery(1, [this] { refresh(), announceOpened(); });
    MoveMainSceneMap(DefualtMainSceneMapRate);
}

void StreetView::refresh() {
    auto member = [this](const char* what, int building) { return child(what + std::to_string(building)); };
    for (int building = Building_ZBQG; building <= Building_Rank; ++building) {
        const BuildingRow& row = BuildingData(building);
        auto house = member("building", building);
        house->child<Sprite>("house")->show(isLit(building) ? row.light : row.dark);
        house->child("life")->visible = isLit(building);
        member("waits", building)->visible = isLit(building) && hasRedPoint(building);
        house->child("lock")->visible = house->child("need")->visible = !isLit(building);
        house->child<Label>("need")->set(building == Building_WDH ? "敬请期待" : row.openTips);
        house->child<Label>("sign")->colour = colourOf(isLit(building) ? "sun" : "ash");
    }
    member("building", Building_Rank)->visible = serverValues.G_OpenRank == 1;
    member("building", Building_WDH)->visible = GET_CHANNEL_PACKAGE() != CHANNEL_ANDROID_AUDIT;
    member("double", Building_YZ)->visible =
        isLit(Building_YZ) && GetMarchOpenDouble(GetBasicInfo().unit, serverValues.G_ExtData, gameTime());
    member("double", Building_DJT)->visible =
        isLit(Building_DJT) && !GetCooldownMgr().GetCoolDownInfoByID(COOL_LUCKY_GOLDTEN_FIRST);
    member("double", Building_SLT)->visible = isLit(Building_SLT) && GetInstanceOpenDouble(GetBasicInfo().unit);
    member("double", Building_WJZT)->visible = isLit(Building_WJZT) && GetTowerOpenDouble(GetBasicInfo().unit);
}

// Announces buildings that have opened since the player's last visit.
void StreetView::announceOpened() {
    if (!visible || mGuiMgr.size() > 1) return;
    const bool isFirstVisit = LuaUserDefault.isFirstTime("TownStreet");
    for (int building = Building_ZBQG; building <= Building_Rank; ++building) {
        if (!isLit(building) || !LuaUserDefault.isFirstTime("TownOpen" + std::to_string(building))) continue;
        if (isFirstVisit || !*BuildingData(building).news) continue;
        constexpr double SECONDS = 1.2;
        constexpr Vec2 BELOW_NEWS{0, -44};
        if (!lessonIsLeading()) bringIntoSight(building);
        auto light = child("building" + std::to_string(building))->add(at(loadLayout("FormationEffect"), {50, 20}, {}));
        light->play("Timeline1");
        removeNodeByActionTime(*light, SECONDS);
        playEffect("level_up");
        showTips2(BuildingData(building).news, 1, {}, BELOW_NEWS);
    }
}

void StreetView::enter(int building) {
    RunRookieAtferMn();
    if (!refused(whyBuildingIsShut(building))) openBuilding(building);
}

void StreetView::MoveMainSceneMap(double fraction, bool animated) {
    auto pan = child<ScrollView>("pan");
    const double range = pan->content()->size.w * pan->zoom() - pan->size.w;
    pan->scrollTo({range * (1 - std::clamp(fraction, -1., 1.)) / 2, 0}, animated);
    followPan();
}

void StreetView::bringIntoSight(int building) {
    auto pan = child<ScrollView>("pan");
    const double x = pan->content()->toLocal(middleOf("building" + std::to_string(building))).x * pan->zoom();
    MoveMainSceneMap(1 - 2 * (x - pan->size.w / 2) / (pan->content()->size.w * pan->zoom() - pan->size.w));
}

void StreetView::followPan() {
    constexpr double FOREGROUND_PACE = 1.25, LANDSCAPE_HEIGHT = 250;
    const double way = child<ScrollView>("pan")->offset().x;
    auto distance = child<Landscape>("distance");
    distance->distance = way * LANDSCAPE_HEIGHT / distance->size.h;
    child("foreground")->position.x = -way * FOREGROUND_PACE;
}
