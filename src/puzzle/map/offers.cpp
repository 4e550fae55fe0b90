// Gift packs and VIP passes that the map offers: one a day that opens by itself, and those behind its two buttons.
#include "net/channels.h"
#include "puzzle/level_run.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/windows/windows.h"
#include "runtime/chance.h"
#include "runtime/device_id.h"
#include "runtime/user_default.h"
#include "ui/window_stack.h"

namespace puzzle {

static bool onCarriersChannel() { return GetChannel() != Channel_Quessel; }
static constexpr std::initializer_list<Gift> BIG_GIFTS{VIP_GIFT, SUPER_GIFT, POWER_MAGIC_GIFT};
static constexpr int64_t LAST_WITHOUT_OFFERS = 1025;

static bool isSundaysCubeDue() {
    constexpr int64_t AFTER_A_PURCHASE = 3600;
    return GetMaxMap() > LAST_WITHOUT_OFFERS && weekdayOf(gameTime()) == 0 &&
           gameTime() - LuaUserDefault.getIntegerForKey("buyWeekendGift") >= AFTER_A_PURCHASE;
}

// Shows the player an offer that they haven't asked for, at most once a day. Never covers a window that they have
// opened.
void refrshVIPgift(bool firstOfLogin) {
    constexpr int64_t LAST_WITHOUT_PASS = 1120;
    if (firstOfLogin && getIsVIP2()) return welcomeVip2();
    const bool mayBeOffered = onCarriersChannel() ? !hasEndlessEnergy() : GetMaxMap() > LAST_WITHOUT_OFFERS;
    if (mGuiMgr.size() || !mayBeOffered || !LuaUserDefault.isFirstOnDay("isOpenVIPgiftNEW", dayNumber(gameTime())))
        return;
    if (isSundaysCubeDue()) return gui04_6Init();
    if (const int64_t pack = LuaUserDefault.getIntegerForKey("packToOffer")) {  // a sign-in has put this pack on sale
        LuaUserDefault.setIntegerForKey("packToOffer", 0);
        return win18_05_init(pack);
    }
    if (anyOf(1, 10000) > 3000) return;
    if (GetMaxMap() <= LAST_WITHOUT_PASS) openFirstGiftOf(BIG_GIFTS);
    else if (!getIsVIP2()) joinVip2();
    else openFirstGiftOf({POWER_MAGIC_GIFT});
}

void offerAtButton() {
    if (!getIsGetFirstChargeGift(1)) return win08_init(1);
    if (onCarriersChannel() && GetMaxMap() <= 1010 && isShowBuyButton()) return openFirstGiftOf(BIG_GIFTS);
    std::vector<std::function<void()>> offers;
    if (!getIsVIP2()) offers.push_back(joinVip2);
    if (GetMaxMap() > 1010) offers.push_back([] { openGift(POWER_MAGIC_GIFT); });
    if (GetMaxMap() > 1010 && !isGiftBought(SUPER_GIFT)) offers.push_back(gui04_2Init);
    if (!offers.empty()) offers[size_t(anyOf(0, int64_t(offers.size()) - 1))]();
}

}  // namespace puzzle
