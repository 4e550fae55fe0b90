// Registers the match-3 mode's windows at startup, so that tours and tests can open them by name. Also registers the
// handler that shows an achievement's reward.
#include "dialogs/reward.h"
#include "net/replies.h"
#include "profile/basic_info.h"
#include "puzzle/level_run.h"
#include "puzzle/windows/top_bar.h"
#include "puzzle/windows/windows.h"
#include "runtime/openers.h"

namespace puzzle {

// Windows that need no values share one table; the others get their own opener, which reads its
// words by position, counted from 1, and mostly has a default for a missing one.
void loadWindows() {
    // The table holds plain function pointers. A function with parameters, even defaulted ones,
    // doesn't convert to void (*)(), so its call is wrapped in a lambda without captures, which
    // does.
    const std::pair<const char*, void (*)()> plain[] = {
        {"win27_25_init", [] { win27_25_init(); }},
        {"win03_init", win03_init},
        {"PuzzleGui04_1Init", [] { openGift(VIP_GIFT); }},
        {"gui04_2Init", gui04_2Init},
        {"gui04_3Init", [] { openGift(ONE_YUAN_GIFT); }},
        {"gui04_5Init", [] { openGift(POWER_MAGIC_GIFT); }},
        {"gui04_6Init", gui04_6Init},
        {"showBagStore", showBagStore},
        {"startPowerTopBar", showPowerTopBar},
        {"showLimitActivityReady", showLimitActivityReady},
        {"joinVip2", joinVip2},
        {"win05_init", [] { win05_init(); }},
        {"win0503_init", win0503_init},
        {"PuzzleWin06_init", PuzzleWin06_init},
        {"win23_init", [] { win23_init(); }},
        {"PuzzleGui20Init", [] { PuzzleGui20Init(); }},
        {"showLastWeekActResult", showLastWeekActResult},
        {"win25_init", win25_init},
        {"win22_init", win22_init},
    };
    // The pointer is copied into the handler, because the table is gone once this function
    // returns. Words passed to these openers are ignored.
    for (auto [name, open] : plain) bindOpener(name, [open = open](const Words&) { open(); });
    // Any first number other than DIAMOND_PAGE opens the coin page, so an odd value can't select a
    // page that doesn't exist.
    bindOpener("win07_1_init", [](const Words& values) {
        win07_1_init(wordNumber(values, 1) == DIAMOND_PAGE ? DIAMOND_PAGE : COIN_PAGE, wordNumber(values, 2));
    });
    // The number is clamped before the cast, so that 0 opens tab 1 and 9 opens tab 3.
    bindOpener("win27_22_init", [](const Words& values) {
        win27_22_init(StoreTab(std::clamp<int64_t>(wordNumber(values, 1, STORE_TAB), 1, 3)));
    });
    // The clamp relies on kBuyItem being the lowest mode and kUseItem the highest. Any third
    // number but 0 counts as true for single.
    bindOpener("win17_11_init", [](const Words& values) {
        const auto mode = Win1711Type(std::clamp<int64_t>(wordNumber(values, 2), kBuyItem, kUseItem));
        win17_11_init(wordNumber(values, 1, 110000003), mode, wordNumber(values, 3));
    });
    bindOpener("offerDiamonds", [](const Words&) { offerDiamonds(212, 110000003, 43); });
    bindOpener("win08_init", [](const Words& values) { win08_init(wordNumber(values, 1, 1)); });
    bindOpener("showLimitActivityRank", [](const Words& values) { showLimitActivityRank(wordNumber(values, 1, 1)); });
    bindOpener("showExchangeResult",
               [](const Words& values) { showExchangeResult(wordNumber(values, 1, 20), wordNumber(values, 2, 8888)); });
    // The record from before the reply may be null, and without its Money and Gold there is
    // nothing to pass to the tip, so it is tested along with the error.
    basicInfo::registerNotify("GetachieveAward", [](int64_t error, const Value&, const BasicRecord* before) {
        if (!refused(error) && before) ShowEconTip(before->Money, before->Gold);
    });
    bindOpener("offerSuperPack", [](const Words& values) { offerSuperPack(wordNumber(values, 1, 110000003)); });
}

}  // namespace puzzle
