#include "app/samples.h"

#include "app/theme_window.h"
#include "dialogs/data_notices.h"
#include "dialogs/exit_dialog.h"
#include "dialogs/feedback.h"
#include "dialogs/get_way.h"
#include "dialogs/hero_reveal.h"
#include "dialogs/level_up.h"
#include "dialogs/loading.h"
#include "dialogs/offline_reward.h"
#include "dialogs/purchases.h"
#include "dialogs/reward.h"
#include "dialogs/rules.h"
#include "dialogs/share.h"
#include "dialogs/strength_change.h"
#include "dialogs/waiting.h"
#include "engine/director.h"
#include "heroes/card_mgr.h"
#include "host/clock.h"
#include "runtime/game_clock.h"
#include "runtime/openers.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/film.h"
#include "ui/layout_effects.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"
#include "ui/window_stack.h"

namespace {
// Returns a function that simulates slow loading, to show the loading screen. Each call takes longer than a frame
// allows.
std::function<double()> slowWork() {
    return [percent = 0.]() mutable {
        hostClock.advance(.01);
        return percent += .5;
    };
}

void openEnterTip(const Words& values) {
    const auto mode = EnterTipMode(wordNumber(values, 1));
    const std::string text = word(values, 2, "是否花费钻石立即完成升级？");
    const std::string second = mode == EnterTipMode_DIY ? word(values, 3, "本次操作无法撤销") : "";
    showEnterTip({text, second}, {}, {}, mode, wordNumber(values, 3, 123456789));
}

// Opens the list of rewards. The arguments are the number of rewards and the style; 0 rewards show a lost fight.
void openRewards(const Words& values) {
    const int64_t count = wordNumber(values, 1, 7);
    if (count == 0) return showBattleRewardLayerHorizon({}, false, Value::array({1, 2, 3}));
    constexpr std::array<int64_t, 8> HEROES{50300001, 50300004, 50200012, 50400025,
                                            50100010, 50300007, 50200024, 50500012};
    Value rewards = {{"money", {{0, 987654321}}}, {"gold", {{0, 50}}}, {"coin", {{0, "12a,345"}}}};
    if (count > 7) rewards["gold"][0][1] = 12345678;
    if (count < 3) rewards.erase("coin"), rewards.erase("gold");
    for (int64_t i = 0; i < count - 3; ++i) {
        if (i % 3 == 0) rewards["card"].push_back({HEROES[size_t(i / 3) % HEROES.size()], 0, 1});
        else if (i % 3 == 1) rewards["goods"].push_back({520001 + i / 3, i * i * i + 1});
        else rewards["equip"].push_back({i % 2 ? 10024102 : 10044102, 1});
    }
    showBattleRewardLayerHorizon({}, {}, rewards, {}, int(wordNumber(values, 2)));
}
}  // namespace

void bindWindowOpeners() {
    bindOpener("ThemeWindow", [](const Words&) { openThemeWindow(); });
    bindOpener("showTip", [](const Words& v) { showTip(word(v, 1, "钻石不足"), word(v, 2, "cy")); });
    bindOpener("showTips2", [](const Words& v) {
        for (int multiple = 1; multiple <= 3; ++multiple) showTips2(word(v, 1, "x40500"), multiple);
    });
    bindOpener("ShowGetTip", [](const Words&) { ShowGetTip({160, 240}, 500, 20, {10024102, 10044102}); });
    bindOpener("ShowEconTip", [](const Words&) { ShowEconTip(-500, 0); });
    bindOpener("showEnterTip", openEnterTip);
    bindOpener("ShowJustTip",
               [](const Words& v) { ShowJustTip(word(v, 1, "服务器将在五分钟后维护，请主公提前做好准备。")); });
    bindOpener("ShowNoMoneyTip", [](const Words& v) { ShowNoMoneyTip(wordNumber(v, 1, 987654321)); });
    bindOpener("ShowNoGoldTip", [](const Words& v) { ShowNoGoldTip(wordNumber(v, 1, 987654321)); });
    bindOpener("showCutTimeTip", [](const Words& v) { showCutTimeTip(int(wordNumber(v, 1, 1004))); });
    bindOpener("ShowVipTip", [](const Words& v) { ShowVipTip(int(wordNumber(v, 1, 7)), word(v, 2)); });
    bindOpener("ShowBuyMoneyTip", [](const Words&) { ShowBuyMoneyTip(); });
    bindOpener("ShowBuyStaminaTip", [](const Words&) { ShowBuyStaminaTip(); });
    bindOpener("ShowBuySkillPointTip", [](const Words&) { ShowBuySkillPointTip(); });
    bindOpener("showBattleRewardLayerHorizon", [](const Words& v) { openRewards(v); });
    bindOpener("showCardGetInHonorShop", [](const Words&) {
        const auto heroes = GetCardMgr().GetAllCardsInfo().owned;
        if (!heroes.empty()) showCardGetInHonorShop(director().scene(), true, heroes[0].UUID, 1, 0);
    });
    bindOpener("ShowGettingNewCard",
               [](const Words& v) { ShowGettingNewCard(wordNumber(v, 1, 50500012), wordNumber(v, 2)); });
    bindOpener("showOfflineRewardTip", [](const Words& v) {
        const Value goods{{500001, 12}, {520001, 1}, {520002, 3},  {520005, 5},
                          {520015, 7},  {510001, 1}, {510004, 12}, {510024, 2}};
        showOfflineRewardTip({}, {{"lastLogoutTime", gameTime() - wordNumber(v, 1, 93784)},
                                  {"addedMap", 37},
                                  {"rewardCoin", "12b,345,678"},
                                  {"addedMoney", 987654321},
                                  {"tooHard", wordNumber(v, 2)},
                                  {"outOfTime", wordNumber(v, 3) != 0},
                                  {"rewardTab", {{"equip", {{10024102, 1}, {10044102, 2}}}, {"goods", goods}}}});
    });
    bindOpener("ShowDataConflictTip", [](const Words&) {
        armDataConflictTip(1015, "05/15/24 12:00:00");
        ShowDataConflictTip();
    });
    bindOpener("ShowOfflineTip", [](const Words&) {
        armOfflineTip();
        ShowOfflineTip();
    });
    bindOpener("ShowLoginWexin", [](const Words& v) { ShowLoginWexin(int(wordNumber(v, 1, 1)), word(v, 2)); });
    bindOpener("ShowRuleTip", [](const Words& v) { ShowRuleTip(int(wordNumber(v, 1, 1))); });
    bindOpener("ShowGetWay", [](const Words& v) { ShowGetWay(wordNumber(v, 1, 500003), wordNumber(v, 2, 987654321)); });
    bindOpener("showPlayerLvUp", [](const Words& v) { showPlayerLvUp(wordNumber(v, 1)); });
    bindOpener("ShowBugFeedback", [](const Words& v) { ShowBugFeedback(wordNumber(v, 1) != 0); });
    bindOpener("shareWeiXin", [](const Words&) { shareWeiXin({}, 2); });
    bindOpener("CloseGameTip", [](const Words&) { CloseGameTip(); });
    bindOpener("playeCGAnimation", [](const Words& v) { playeCGAnimation(word(v, 1, "animCG1.mp4")); });
    bindOpener("showTip02", [](const Words& v) { showTip02(word(v, 1, "确定要退出军团吗？")); });
    bindOpener("ShowFightChangeTip",
               [](const Words& v) { ShowFightChangeTip(wordNumber(v, 1, 128460), wordNumber(v, 2, 987654321)); });
    bindOpener("showCommonRewardTips",
               [](const Words& v) { showCommonRewardTips({}, wordNumber(v, 1, 520001), wordNumber(v, 2, 3)); });
    bindOpener("loadingScene_init",
               [](const Words& v) { loadingScene_init(slowWork(), director().scene(), int(wordNumber(v, 1))); });
    bindOpener("loadingScene_init2", [](const Words& v) { loadingScene_init2(int(wordNumber(v, 1, 1)), slowWork()); });
    bindOpener("ShowNetWorking", [](const Words&) { ShowNetWorking(); });
    bindOpener("CloseNetWorking", [](const Words&) { CloseNetWorking(); });
    bindOpener("ShowReloginTip", [](const Words&) { ShowReloginTip(); });
    bindOpener("ShowStrongNetTip", [](const Words&) { ShowStrongNetTip(); });
    bindOpener("ShowTimeErrorTip", [](const Words&) { ShowTimeErrorTip(); });
}
