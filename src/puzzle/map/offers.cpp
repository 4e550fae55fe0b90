// When the map offers a gift or the second pass, and which.
#include "net/channels.h"
#include "puzzle/level_run.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/windows/windows.h"
#include "runtime/chance.h"
#include "runtime/device_id.h"
#include "runtime/user_default.h"

namespace puzzle {

static bool isSunday() { return weekdayOf(gameTime()) == 0; }

static bool onCarriersChannel() { return GetChannel() != Channel_Quessel; }
static constexpr std::initializer_list<Gift> BIG_GIFTS{VIP_GIFT, SUPER_GIFT, POWER_MAGIC_GIFT};

// A carrier's channel tries its luck once a login, the default one once a day.
static bool isOpeningOfferDue(bool firstOfLogin) {
    if (onCarriersChannel()) return firstOfLogin && !hasEndlessEnergy();
    return GetMaxMap() > 1025 && LuaUserDefault.isFirstOnDay("isOpenVIPgiftNEW", dayNumber(gameTime()));
}

void refrshVIPgift(bool firstOfLogin) {
    constexpr int64_t AFTER_A_PURCHASE = 3600;
    if (firstOfLogin && getIsVIP2()) welcomeVip2();
    if (firstOfLogin && GetMaxMap() > 1025 && isSunday() &&
        gameTime() - LuaUserDefault.getIntegerForKey("buyWeekendGift") >= AFTER_A_PURCHASE)
        gui04_6Init();

    if (!isOpeningOfferDue(firstOfLogin) || anyOf(1, 10000) > 3000) return;
    if (GetMaxMap() <= 1120) openFirstGiftOf(BIG_GIFTS);
    else if (!getIsVIP2()) joinVip2();
    else openFirstGiftOf({POWER_MAGIC_GIFT});
}

void offerAtButton() {
    if (!getIsGetFirstChargeGift(1)) return win08_init(1);
    if (onCarriersChannel() && GetMaxMap() <= 1010) {
        *popUpVip = true;
        if (isShowBuyButton()) return openFirstGiftOf(BIG_GIFTS);
    }
    std::vector<std::function<void()>> offers;
    if (!getIsVIP2()) offers.push_back(joinVip2);
    if (GetMaxMap() > 1010) offers.push_back([] { openGift(POWER_MAGIC_GIFT); });
    if (GetMaxMap() > 1010 && !isGiftBought(SUPER_GIFT)) offers.push_back(gui04_2Init);
    if (!offers.empty()) offers[size_t(anyOf(0, int64_t(offers.size()) - 1))]();
}

void offerAtWayPoint(int64_t wayPoint) {
    const bool hasLesson = wayPoint == 1010 || wayPoint == 1020 || (wayPoint == 1009 && GetMaxMap() == 1009);
    const int store = GET_CHANNEL_PACKAGE();
    const bool forbidden =
        store == CHANNEL_PACKAGE_KW || store == CHANNEL_PACKAGE_YYB || store == CHANNEL_PACKAGE_XIAOMI;
    if (hasLesson || forbidden || GetMaxMap() <= 1005) return;
    if (isShowBuyButton() && (getIsVIP2() || gameTime() % 2 == 1))
        openFirstGiftOf({VIP_GIFT, POWER_MAGIC_GIFT, SUPER_GIFT});
    else if (!getIsVIP2()) joinVip2();
}

void offerAtMall() {
    if (onCarriersChannel()) return openFirstGiftOf(BIG_GIFTS);
    if (gameTime() % 3 != 0) return;
    if (GetMaxMap() > 1050) openFirstGiftOf({SUPER_GIFT, POWER_MAGIC_GIFT});
    else if (GetMaxMap() > 1025) openFirstGiftOf({VIP_GIFT, SUPER_GIFT});
}

void offerAtLowEnergy() {
    if (currentEnergy() >= LEVEL_ENERGY || GetMaxMap() <= 1025) return;
    if (isSunday()) gui04_6Init();
    if (!isGiftBought(VIP_GIFT) && (getIsVIP2() || anyOf(1, 2) == 1)) openGift(VIP_GIFT);
    else if (!getIsVIP2()) joinVip2();
}

void offerAtVipButton() {
    joinVip2();
    if (highestPass() == 2) openFirstGiftOf({VIP_GIFT, POWER_MAGIC_GIFT});
    apologizeForVip();
}

}  // namespace puzzle
