#include "shop/stock.h"

#include "dialogs/currencies.h"
#include "heroes/hero_shop.h"
#include "items/goods_queries.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "shop/prices.h"
#include "ui/display.h"
#include "ui/toast.h"

int64_t balanceOf(int currency) {
    constexpr int INSTANCE_COINS = 5, LUCKY_POINTS = 6;
    if (currency == LUCKY_POINTS) return GetBasicInfo().unit.LuckyScore;
    return currency == INSTANCE_COINS ? heldGoods(CoinGoodsID.instanceCoin) : getShopCoinNum(currency);
}

std::string inCurrency(int currency, const std::string& amount) {
    const std::string icon = getCurrencyIcon(currency);  // only expedition coins have no icon
    return (icon.empty() ? RewardTypeName(MARCH_COIN) : "[pic:" + icon + "]") + " " + amount;
}

std::string shortfallOf(int currency) {
    constexpr std::array WORDS{"金币不足",   "钻石不足",   "荣誉币不足", "远征币不足",
                               "军团币不足", "试炼币不足", "积分不足"};
    return size_t(currency) < WORDS.size() ? WORDS[size_t(currency)] : "货币不足";
}

Row<ShopRow> headRowOf(int shop) { return Repository.Shop[100000 * shop + 1001]; }
int64_t stockEventOf(int shop) { return COOL_EVENT_SHOP_1 + 1000 * (shop - 1); }
int64_t renewalIntervalOf(int shop) { return std::max(headRowOf(shop)->RefreshTime, 3600); }

int64_t paidRenewalPrice(int shop) {
    const CooldownRecord* paid =
        GetCooldownMgr().GetCoolDownInfoByID(shop == 1 ? COOL_HEROSHOP_REFRESH : COOL_REFRESH_SHOP_1 + shop - 1);
    const int64_t next = (paid ? paid->value() : 0) + 1;
    return shop == 1 ? HeroShopRefreshCost[next] : RefreshShopCost(shop, next, GetBasicInfo().unit.RoleLV);
}

bool ShopOffer::isFree() const { return isFreeRecruit(row.GoodsID); }
bool ShopOffer::isCurrent() const { return flagOfEvent(place, OFFER_ROW) == row.ID; }

void ShopOffer::showOn(Node& node) const {
    const ThingLook look = lookOf(row.GoodsID).value_or(ThingLook{});
    node.child<Plate>("plate")->show(look.picture, look.quality);
    node.child<Plate>("plate")->setCount(std::to_string(std::max(row.GoodsNumber, 1)));
    node.child<Label>("name")->set(look.name);
    node.child<Label>("price")->set(isFree() ? "[jade]免费[/]"
                                             : inCurrency(row.CurrencyTybe, std::to_string(row.Value)));
}

void ShopOffer::showInList(Node& cell) const {
    cell.child("offer")->visible = !sold;
    cell.child("soldOut")->visible = sold;
    showOn(*cell.child(sold ? "soldOut" : "offer"));
}

bool gotNewStock(const std::vector<ShopOffer>& offers) {
    const bool isNew = !std::ranges::all_of(offers, &ShopOffer::isCurrent);
    if (isNew) showTip("商店已自动刷新，无需付费");
    return isNew;
}

std::vector<ShopOffer> offersOf(int shop) {
    std::vector<ShopOffer> offers;
    for (int place = 1; place <= headRowOf(shop)->Total; ++place) {
        const CooldownRecord* event = GetCooldownMgr().GetCoolDownInfoByID(stockEventOf(shop) + place);
        if (!event) continue;
        if (auto row = Repository.Shop[event->Flag[OFFER_ROW]]; row && lookOf(row->GoodsID))
            offers.push_back({event->ID, *row, event->Flag[OFFER_SOLD] != 0});
    }
    return offers;
}
