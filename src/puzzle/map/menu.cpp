// The map's buttons: three for the currencies, and two columns of buttons with red points. Also the tips beside the
// buttons.
#include "engine/action.h"
#include "items/goods_queries.h"
#include "login/live_update.h"
#include "net/connection.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "puzzle/map/map_screen.h"
#include "puzzle/map/map_view.h"
#include "puzzle/map/popups.h"
#include "puzzle/mission_mgr.h"
#include "puzzle/puzzle_rewards.h"
#include "puzzle/windows/windows.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"
#include "social/mail_mgr.h"
#include "ui/display.h"
#include "ui/toast.h"

namespace puzzle {

// Calls `open` at once, or when the connection is back within five seconds.
static void whenConnected(const Then& open) {
    if (CheckNetConnected(true)) open();
    else
        replayWhenConnected(5, {[open] {
                                    if (isMapOpen()) open();
                                },
                                {}});
}

void noteTipFollowed(const char* key) {
    LuaUserDefault.setIntegerForKey(key, dayNumber(gameTime()));
    LuaUserDefault.flush();
    if (const auto map = findView<MapView>()) map->refrshAllTips();
}

static bool takeTipsTurn(const char* key) {
    if (LuaUserDefault.getIntegerForKey(key) == dayNumber(gameTime())) return false;
    LuaUserDefault.setIntegerForKey(key, 0);
    return true;
}

static const char* endlessEnergySeenKey() {
    return GetBasicInfo().unit.StaminaBuy == 0 ? "isStaminaTip" : "isStaminaBuyTip";
}

void MapView::bindMenu() {
    on("XCmenuhomepageSelector01_30", [] { win07_1_init(DIAMOND_PAGE); });
    on("XCmenuhomepageSelector01_31", [] { win07_1_init(COIN_PAGE); });
    on("XCmenuhomepageSelector01_132", [] { win27_25_init(); });
    on("XCmenuhomepageSelector27_01", [] { win27_22_init(); });
    on("XCmenuhomepageSelector27_03", [] { whenConnected([] { win05_init(); }); });
    on("XCmenuhomepageSelector27_40", XCmenuhomepageSelector27_40);
    on("XCmenuhomepageSelector27_41", [] {
        whenConnected([] {
            if (!apologizeForVip()) PuzzleWin06_init();
        });
    });
    on("XCMenu27_03", win0503_init);
    on("XCmenuhomepageSelector01_80", [this] {
        LuaUserDefault.isFirstTime(endlessEnergySeenKey());
        showEndlessEnergyNotice();
    });
    on("XCmenuhomepageSelector27_142", [] { win23_init(); });
    on("XCmenuhomepageSelector27_143", [] { Login08_init(); });
    on("XCmenuhomepageSelector27_144", win22_init);
    on("XCmenuhomepageSelector27_145", win03_init);
    on("XCmenuhomepageSelector27_147", [this] { missionTip = false, refrshAllTips(), PuzzleGui20Init(); });
    on("XCmenuhomepageSelector27_151", offerAtButton);
    on("XCmenuhomepageSelector27_152", [] { joinVip2(), apologizeForVip(); });
    on("XCmenuhomepageSelector27_153", [] {
        if (CheckNetConnected()) openActivity(ENERGY_LEVEL);
        else showTip("无法连接至服务器，请检查网络连接设置！");
    });
    on("XCmenuhomepageSelector27_155", [] {
        openActivity(ROAD_LEVEL);
        offerLimitActivity();
    });
    on("XCmenuhomepageSelector27_200", win25_init);
    on("XCMenu1808_01", [] { openGift(ONE_YUAN_GIFT); });
    on("Login15_01", Login15_01);
    on("limitedOffers", [] { limitedPacksOnSale().empty() ? gui04_6Init() : win27_22_init(LIMITED_TAB); });
}

void MapView::showPurses() {
    basicInfo& player = GetBasicInfo();
    const auto energy = player.getStamina();
    const auto endless = player.IsInInfiniteStamina(gameTime());
    child<Button>("energy")->setText(
        endless ? "无限" : std::to_string(energy.stamina) + "/" + std::to_string(player.getMaxStamina()));
    child<Label>("nextPoint")
        ->set(endless                    ? getTimeFromSeconed(*endless).clock
              : energy.secondsToFull > 0 ? minutesText(energy.secondsToNext)
                                         : "");
    child<Button>("coins")->setText(currencyText(player.unit.Money));
    child<Button>("gold")->setText(currencyText(player.unit.Gold));
    child("doubled")->visible = firstChargeDoubles();
    showEndlessEnergyNotice();
}

void MapView::showEndlessEnergyNotice() {
    child("infiniteStaminaTip")->visible = hasEndlessEnergy() && !LuaUserDefault.getBoolForKey(endlessEnergySeenKey());
}

void MapView::showButtons() {
    const int64_t level = GetMaxMap();
    const auto mission = openDailyMission();
    const bool firstOffers = !getIsGetFirstChargeGift(1) || !getIsVIP2();
    // Places the visible buttons of a column from the top down, without gaps.
    const auto column = [&](std::initializer_list<std::pair<const char*, bool>> buttons) {
        double y = 420;
        for (auto [name, shown] : buttons) {
            child(name)->visible = shown;
            child(name)->position.y = y;
            if (shown) y -= 50;
        }
    };
    column({{"starChest", true},
            {"starWar", level > ACTIVITIES[0].opensAbove},
            {"weekend", level > ACTIVITIES[1].opensAbove},
            {"offer", firstOffers ? level > 1005 : level > 1010 && isShowBuyButton()},
            {"oneYuan", level > 1010 && !isGiftBought(ONE_YUAN_GIFT)}});
    column({{"signIn", true},
            {"dailyMission", bool(mission)},
            {"rescues", GetMissionMgr().CheckRescueExist()},
            {"pass", highestPass() || level > 1005},
            {"limited", !limitedPacksOnSale().empty() || weekdayOf(gameTime()) == 0}});
    child("update")->visible = g_currNetVersion > UPDATE_SILENT;

    const int64_t tier = std::min(flagOfEvent(COOL_PUZZLE_VALUES, StarRewardCount) + 1, StarReward.size());
    child<Label>("starCount")->set(goalText(getCurrStarsNumber(), StarReward[tier].needs()));
    child("starPoint")->visible = starTierReached();
    child("signPoint")->visible = !isSignedToday();
    child("missionPoint")->visible = mission && mission->done();
    child("missionExtra")->visible = runningEvent(COOL_EVENT_DAY_EXREWARD);
    child("rescuePoint")->visible =
        std::ranges::any_of(GetMissionMgr().units, [](auto& one) { return one.second.isDone == RESCUE_DONE; });
    child("vipPoint")->visible = passRewardWaits();
    child("offerPoint")->visible = !getIsGetFirstChargeGift(1);
    if (mission) child<Label>("missionCount")->set(goalText(mission->progress, mission->target));
    const auto showCount = [this](const char* badge, int64_t count) {
        child(badge)->visible = count > 0;
        child(badge)->child<Label>("text")->set(std::min<int64_t>(count, 99));
    };
    showCount("mailCount", getAllMailCount());
    // An activity shows how many free plays are left. While a reward waits, a red point takes the place of this number,
    // because the reward ends with the week.
    for (auto [point, badge, activity] :
         {std::tuple{"starWarPoint", "starWarPlays", ACTIVITIES[0]}, {"weekendPoint", "weekendPlays", ACTIVITIES[1]}}) {
        const bool waits = activityTierReached(activity, BY_SCORE) || activityTierReached(activity, BY_COLLECTED);
        child(point)->visible = waits;
        showCount(badge, waits ? 0 : flagOfEvent(COOL_STARWAR, activity.plays));
    }
}

void MapView::refrshAllTips() {
    const NodePtr tips = child("tips");
    tips->removeChildren();
    const auto tip = [&](const char* button, const char* words) {
        const Vec2 place = toLocal(middleOf(button));
        const bool left = place.x < 160;
        if (!child(button)->visible) return;
        // A tip stands beside a button of the columns, so that it covers no other button, or above a button of the bar.
        const bool beside = place.y >= 50;
        constexpr double SIZE = .85, GAP = 22;
        const NodePtr bubble = tips->add(CreateClickTip(left, words, place));
        const double reach = GAP + SIZE * bubble->size.w / 2;
        bubble->position = place + (beside ? Vec2{left ? reach : -reach, -20} : Vec2{18, 20});
        bubble->scale = {SIZE, SIZE};
        bubble->child("tail")->visible = !beside;
        bubble->child("sideTail")->visible = beside;
        if (!hinted.insert(words).second) return;
        // Tips cover the path, so they fade out after a while.
        tips->stopActions();
        tips->opacity = 1;
        tips->run(sequence({delay(10), fadeTo(.3, 0)}));
    };
    if (getAllMailCount() == 0 && flagOfEvent(COOL_STARWAR, ACTIVITIES[0].plays) > 0) tip("starWar", "亲,有新活动");
    if (!getIsGetFirstChargeGift(1)) tip("offer", "亲,有礼包哦");
    if (friendTip) tip("friends", "亲，加个好友吧");

    // Only one of the following tips is shown. The last three are for players without enough energy to play.
    missionTip =
        missionTip || (LuaUserDefault.getBoolForKey("isPropBuy1009") && LuaUserDefault.isFirstTime("isShowMissionTip"));
    if (missionTip) return tip("rescues", "亲,有新奖励");
    if (currentEnergy() >= LEVEL_ENERGY) return;
    if (passRewardWaits() && takeTipsTurn(VIP_TIP)) tip("pass", "亲,领福利啦");
    else if (starTierReached() && takeTipsTurn(STARS_TIP)) tip("starChest", "亲,有新奖励");
    else if (!isSignedToday() && takeTipsTurn(SIGN_IN_TIP)) tip("signIn", "亲,签到有礼");
}

}  // namespace puzzle
