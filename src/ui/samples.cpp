#include "ui/windows.h"

#include "engine/director.h"
#include "runtime/openers.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/loading.h"
#include "ui/network_wait.h"
#include "ui/purchases.h"
#include "ui/strength_change.h"
#include "ui/theme_window.h"
#include "ui/toast.h"
#include "ui/tooltip.h"
#include "ui/top_bar.h"
#include "ui/two_button_tip.h"

namespace {
void openEnterTip(const Words& values) {
    const auto mode = EnterTipMode(wordNumber(values, 1));
    const std::string text = word(values, 2, "是否花费钻石立即完成升级？");
    const std::string second = mode == EnterTipMode_DIY ? word(values, 3, "本次操作无法撤销") : "";
    showEnterTip({text, second}, {}, {}, mode, wordNumber(values, 3, 123456789));
}
}  // namespace

void bindWindowOpeners() {
    bindOpener("ThemeWindow", [](const Words&) { openThemeWindow(); });
    bindOpener("showTip", [](const Words& v) { showTip(word(v, 1, "钻石不足"), word(v, 2, "cy")); });
    bindOpener("showTips2", [](const Words& v) { showTips2(word(v, 1, "x40500"), int(wordNumber(v, 2, 1))); });
    bindOpener("ShowGetTip", [](const Words&) { ShowGetTip({160, 240}, 500, 20, {520001, 520002}); });
    bindOpener("ShowEconTip", [](const Words&) { ShowEconTip(-500, 0); });
    bindOpener("CreateClickTip", [](const Words& v) {
        director().scene()->add(CreateClickTip(wordNumber(v, 1, 1) != 0, word(v, 2, "亲,有新活动"), {160, 240}));
    });
    bindOpener("showEnterTip", openEnterTip);
    bindOpener("ShowJustTip", [](const Words& v) { ShowJustTip(word(v, 1, "服务器将在五分钟后维护，请主公提前做好准备。")); });
    bindOpener("ShowNoMoneyTip", [](const Words& v) { ShowNoMoneyTip(wordNumber(v, 1, 987654321)); });
    bindOpener("ShowNoGoldTip", [](const Words& v) { ShowNoGoldTip(wordNumber(v, 1, 987654321)); });
    bindOpener("showCutTimeTip", [](const Words& v) { showCutTimeTip(int(wordNumber(v, 1, 1004))); });
    bindOpener("ShowVipTip", [](const Words& v) { ShowVipTip(int(wordNumber(v, 1, 7)), word(v, 2)); });
    bindOpener("ShowBuyMoneyTip", [](const Words&) { ShowBuyMoneyTip(); });
    bindOpener("ShowBuyStaminaTip", [](const Words&) { ShowBuyStaminaTip(); });
    bindOpener("ShowBuySkillPointTip", [](const Words&) { ShowBuySkillPointTip(); });
    bindOpener("showTip02", [](const Words& v) { showTip02(word(v, 1, "确定要退出军团吗？")); });
    bindOpener("ShowFightChangeTip", [](const Words& v) { ShowFightChangeTip(wordNumber(v, 1, 128460), wordNumber(v, 2, 987654321)); });
    bindOpener("showCommonRewardTips", [](const Words& v) { showCommonRewardTips({}, wordNumber(v, 1, 520001), wordNumber(v, 2, 3)); });
    bindOpener("loadingScene_init", [](const Words& v) {
        loadingScene_init([percent = std::make_shared<double>(0)] { return *percent += .5; }, director().scene(), int(wordNumber(v, 1)));
    });
    bindOpener("loadingScene_init2", [](const Words& v) {
        loadingScene_init2(int(wordNumber(v, 1, 1)), [percent = std::make_shared<double>(0)] { return *percent += .5; });
    });
    bindOpener("gui0109Init", [](const Words& v) {
        auto button = director().scene()->add(at(make<Button>("button.red", "按住", Size{60, 24}), {double(wordNumber(v, 3, 160)), double(wordNumber(v, 4, 240))}));
        checkMenuItemSelectedTableAddMenuItem(button, {word(v, 1, "Goods"), wordNumber(v, 2, 520001)});
    });
    bindOpener("showPVEBasicInfor", [](const Words&) {
        auto bar = director().scene()->add(at(loadLayout("TopBar"), {0, 426}, {0, 0}));
        showPVEBasicInfor(*bar, true);
    });
    bindOpener("ShowNetWorking", [](const Words&) { ShowNetWorking(); });
    bindOpener("CloseNetWorking", [](const Words&) { CloseNetWorking(); });
    bindOpener("ShowReloginTip", [](const Words&) { ShowReloginTip(); });
    bindOpener("ShowStrongNetTip", [](const Words&) { ShowStrongNetTip(); });
    bindOpener("ShowTimeErrorTip", [](const Words&) { ShowTimeErrorTip(); });
}
