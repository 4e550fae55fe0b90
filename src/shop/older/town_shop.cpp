#include "shop/older/town_shop.h"

#include "dialogs/purchases.h"
#include "dialogs/reward.h"
#include "dialogs/reward_cells.h"
#include "dialogs/top_bar.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "heroes/readiness.h"
#include "items/goods_queries.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/vip_privileges.h"
#include "runtime/game_clock.h"
#include "shop/renewals.h"
#include "shop/stock.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

constexpr int TOWN_SHOPS = 7, SENIOR_BLACK_SHOP = 2, UNOPENED_SHOP = 6, JUNIOR_BLACK_SHOP = 7;
enum { PAID_IN_COINS, PAID_IN_DIAMONDS };

// Returns the number of the stock that a shop of the town uses. The shops of arena, union and expedition take their own
// currencies.
constexpr int stockOf(int shop) {
    constexpr std::array<int, TOWN_SHOPS + 1> STOCKS{0, 1, 2, 5, 6, 8, 0, 7};
    return STOCKS[size_t(shop)];
}

// Returns when a shop gets new stock the next time after `time`.
int64_t renewalAfter(int shop, int64_t time) {
    const bool daily = shop == SENIOR_BLACK_SHOP || shop == JUNIOR_BLACK_SHOP;
    const int64_t next = nextRenewal(time, renewalIntervalOf(stockOf(shop)));
    // The two black shops also get new stock when a game day begins.
    return daily ? std::min(next, GetTimeTran(2, time)) : next;
}

bool isAnyTownShopDue() {
    for (int shop = 1; shop <= TOWN_SHOPS; ++shop) {
        if (shop == UNOPENED_SHOP) continue;
        const CooldownRecord* stock = GetCooldownMgr().GetCoolDownInfoByID(stockEventOf(stockOf(shop)));
        if (!stock || renewalAfter(shop, stock->OccurTime) <= gameTime()) return true;
    }
    return false;
}

// Returns whether the player can pay. If not, a message says what is missing.
bool canPayInTown(int currency, int64_t price) {
    if (currency == PAID_IN_COINS) return checkMoney(price);
    if (currency == PAID_IN_DIAMONDS) return checkGold(price);
    if (balanceOf(currency) < price) showTip(shortfallOf(currency));
    return balanceOf(currency) >= price;
}

// True if the town's list of heroes gives this one for the fragments in the bag.
bool isRecruitedForFragments(int64_t hero) {
    return UpStarSatisfied(hero).ready &&
           std::ranges::count(GetCardMgr().GetAllCardsInfo({.withUnowned = true}).unowned, hero, &CardInfo::DataID);
}

class TownOffer : public View {
public:
    explicit TownOffer(const ShopOffer& offer) : View("QVGui43.02", "gui4302Table.gamelayer") {
        on("QVMenu43_21", &View::close);
        on("QVMenu43_22", [this, offer] {
            if (!offer.isFree() && !canPayInTown(offer.row.CurrencyTybe, offer.row.Value)) return;
            auto buy = whileOpen([offer] { GetPackageMgr().buyItemInShop(offer.place); });
            if (offer.isFree() || !isRecruitedForFragments(offer.row.GoodsID)) buy();
            else showEnterTip("碎片已够在武将列表中招募这名武将，仍要购买吗？", {}, buy);
        });
        fill(buyItemInShopCallback, [this](int64_t error, const Value& answer) {
            if (refused(error, {}, "错误代码")) return;
            close();
            ShowRewardTip(field(answer, "rewardTab"));
        });
        watch(GetCooldownMgr(), [this, offer] {
            if (!offer.isCurrent()) close();
        });
        offer.showOn(*this);
        child<Label>("note")->set(lookOf(offer.row.GoodsID)->note);
        child<Label>("owned")->set("拥有 " + std::to_string(heldCount(offer.row.GoodsID)));
    }
};

class ValuablesSale : public View {
public:
    explicit ValuablesSale(const std::vector<int64_t>& goods) : View("QVGui43.03", "gui4303Table.gamelayer") {
        constexpr double SLOT_WIDTH = 66;
        on("QVMenu4303_01", &View::close);
        on("QVMenu4303_03", &View::close);
        on("QVMenu4303_02", [goods] { GetPackageMgr().saleItem(goods); });
        fill(saleItemCallback, [this](int64_t error) {
            if (refused(error)) return;
            showTip("出售成功");
            close();
        });
        std::vector<Reward> held;
        int64_t total = 0;
        for (int64_t id : goods) {
            held.push_back({id, heldGoods(id)});
            total += heldGoods(id) * Repository.Goods[id]->SellPrice;
        }
        showRewardCells(*this, "valuable", held);
        child("valuables")->position.x += (3 - double(goods.size())) * SLOT_WIDTH / 2;
        child<Label>("total")->set("共可换得 " + inCurrency(PAID_IN_COINS, std::to_string(total)));
    }
};

class TownShop : public View {
public:
    explicit TownShop(int first) : View("QVGui43", "gui43Table.gamelayer"), shop(first) {
        on("leaveShop", &View::close);
        on("QVMenu43__SelectShopBtn", [this](int chosen) { shop = chosen, clearRows("offers"), refresh(); });
        on("QVMenu43_07", &TownShop::offerRenewal);
        onRow("QVMenu43_Click_CelllBtn", [this](int row) { openView<TownOffer>(offers.at(size_t(row - 1))); });
        watch(GetCooldownMgr());
        watch(GetBasicInfo());
        repeatEvery(1, &TownShop::checkShop);
    }

    void refresh() override {
        const bool senior = GetOpenVipShop2(GetBasicInfo().unit), open = shop != UNOPENED_SHOP;
        selectTab("shop", shop);
        child("shop2")->visible = senior;
        child("shop7")->visible = !senior;
        offers = open ? offersOf(stockOf(shop)) : std::vector<ShopOffer>{};
        child<Label>("why")->set(!open ? "本商店尚未开张" : offers.empty() ? "货物还在路上，请稍后再来" : "");
        showRows("offers", offers.size(), [this](Node& cell, int row) {
            const ShopOffer& offer = offers[size_t(row - 1)];
            offer.showInList(cell);
            const auto hero = Repository.Card[offer.row.GoodsID];
            cell.child("card")->visible = hero && !offer.sold;
            // Goods are shown with a plate and a name, heroes as a card.
            cell.child("plate")->visible = cell.child("name")->visible = !hero;
            if (hero) showHeroCard(*cell.child("card"), hero->ID, hero->Star, true);
            cell.child("discount")->visible = offer.row.Discount != 0 && !offer.sold;
            cell.child<Sprite>("discount")
                ->show("QVUI43_" + std::to_string(23 + std::clamp(offer.row.Discount, 1, 3)) + ".png");
        });
        const int currency = offers.empty() ? int(PAID_IN_COINS) : offers[0].row.CurrencyTybe;
        child<Label>("balance")->set(currency > PAID_IN_DIAMONDS  // the top bar already shows coins and diamonds
                                         ? inCurrency(currency, currencyText(balanceOf(currency)))
                                         : "");
        child<Label>("next")->set(
            "下次刷新 " + (open ? minutesText(calendarOf(renewalAfter(shop, gameTime())).hour * 60) : "------"));
        child<Button>("renew")->enabled = open;
    }

private:
    void closed() override {
        closeView<TownOffer>();
        closeView<ValuablesSale>();
    }

    // Asks the server for new stock if it is due. If that fails, the old stock stays until the next attempt. The offer
    // to buy the player's valuables follows once the stock is up to date.
    void checkShop() {
        constexpr int64_t RETRY_AFTER = 15;
        showPVEBasicInfor(*child("bar"), true);
        if (StopShowCloseTip()) return;
        if (!isAnyTownShopDue()) return offerSale();
        if (gameTime() < nextTry) return;
        nextTry = gameTime() + RETRY_AFTER;
        fill(autoRefreshShopCallback, [](int64_t error) { refused(error, {}, "错误代码"); });
        GetPackageMgr().autoRefreshShop();
    }

    void offerSale() {
        if (std::exchange(saleOffered, true) || GetSaleGoodsIDTable().empty()) return;
        after(0, [] { openView<ValuablesSale>(GetSaleGoodsIDTable()); });
    }

    void offerRenewal() {
        const int currency = shop <= SENIOR_BLACK_SHOP ? PAID_IN_DIAMONDS : PAID_IN_COINS;
        const int64_t price = paidRenewalPrice(stockOf(shop));
        auto renew = whileOpen([this, currency, price, renewed = shop, asked = offers] {
            if (gotNewStock(asked) || !canPayInTown(currency, price)) return;
            fill(refreshShopByShopTypeCallback, [](int64_t error) {
                if (!refused(error, {}, "错误代码")) showTip("刷新成功");
            });
            GetPackageMgr().refreshShopByShopType(stockOf(renewed));
        });
        if (currency == PAID_IN_DIAMONDS) ShowGoldCostTip("本次刷新需消耗以下钻石数量", price, {}, renew);
        else ShowMoeyCostTip("本次刷新需消耗以下金币数量", price, {}, renew);
    }

    int shop;
    std::vector<ShopOffer> offers;
    int64_t nextTry = 0;
    bool saleOffered = false;
};

}  // namespace

void gui43Init(int shop) { openView<TownShop>(shop >= 1 && shop <= TOWN_SHOPS ? shop : 1); }
