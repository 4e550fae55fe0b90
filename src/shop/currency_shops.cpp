#include "shop/currency_shops.h"

#include "dialogs/reward.h"
#include "dialogs/tooltip.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "runtime/result_codes.h"
#include "shop/prices.h"
#include "shop/renewals.h"
#include "shop/stock.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

// ---- The shops' stock of goods

struct ShopTab {
    int shop, currency;  // the shop, and the currency whose balance is shown
    RewardKind coins;    // the shop's currency as a RewardKind
    const char* handler;
};
constexpr std::array<ShopTab, 5> SHOP_TABS{{{3, 1, GOLD, "SMGui20_02"},
                                            {4, 1, GOLD, "SMGui20_03"},
                                            {5, 2, PVP_COIN, "SMGui20_04"},
                                            {6, 4, UNION_POINT, "SMGui20_05"},
                                            {7, 5, INSTANCE_COIN, "SMGui20_07"}}};

// True if a shop needs new stock. A shop without a record has never had any.
bool isRenewalDue(const ShopTab& tab) {
    const CooldownRecord* stock = GetCooldownMgr().GetCoolDownInfoByID(stockEventOf(tab.shop));
    return !stock || stock->OccurTime < lastRenewal(gameTime(), renewalIntervalOf(tab.shop));
}

// ---- The screens of the shops

class ShopOfferView : public View {
public:
    explicit ShopOfferView(const ShopOffer& offer) : View("SMGui20.02", "SMGui20.02"), offer(offer) {
        on("SMGui2002_01", &ShopOfferView::buy);
        fill(buyItemInShopCallback, &ShopOfferView::bought);
        // All shops get new stock together, whichever of them has asked for it. The button would then buy the goods
        // that have taken this place.
        watch(GetCooldownMgr(), [this] {
            if (!this->offer.isCurrent()) close();
        });
        offer.showOn(*this);
        child<Label>("note")->set(Repository.Goods[offer.row.GoodsID]->Note);
        child<Label>("owned")->set("拥有 " + std::to_string(heldGoods(offer.row.GoodsID)));
        touch->ended = [this](const Touch& finger) {
            if (!child("body")->boundsInScene().contains(finger.at)) close();
        };
    }

private:
    void buy() {
        if (balanceOf(offer.row.CurrencyTybe) < offer.row.Value) return showTip(shortfallOf(offer.row.CurrencyTybe));
        GetPackageMgr().buyItemInShop(offer.place);
    }

    void bought(int64_t error, const Value& answer) {
        if (refused(error, SHOP_REFUSALS, "错误代码")) return;
        close();
        ShowRewardTip(field(answer, "rewardTab"));
    }

    const ShopOffer offer;
};

class CurrencyShopsView : public View {
public:
    explicit CurrencyShopsView(int first) : View("SMGui20", "SMGui20"), tab(first) {
        on("SMGui20_01", &View::close);
        for (int n = 1; n <= int(SHOP_TABS.size()); ++n) on(SHOP_TABS[size_t(n - 1)].handler, [this, n] { choose(n); });
        on("SMGui20_06", &CurrencyShopsView::offerRenewal);
        onRow("SMGui2001_01", [this](int row) { openView<ShopOfferView>(offers.at(size_t(row - 1))); });
        watch(GetCooldownMgr());
        watch(GetBasicInfo(), &CurrencyShopsView::showBalance);
        watch(GetPackageMgr(), &CurrencyShopsView::showBalance);
        repeatEvery(1, &CurrencyShopsView::checkOtherShop);
    }

    void refresh() override {
        selectTab("tab", tab);
        child<Label>("title")->set(ShopInfo(shop()));
        addTip(child<Button>("purse"), SHOP_TABS[size_t(tab - 1)].coins);
        offers = offersOf(shop());
        child("none")->visible = offers.empty();
        showRows("offers", offers.size(), [this](Node& cell, int row) { offers[size_t(row - 1)].showInList(cell); });
        const int64_t next = nextRenewal(gameTime(), renewalIntervalOf(shop()));
        child<Label>("next")->set("下次刷新时间:" + clockText(calendarOf(next).hour * 3600));
        showBalance();
    }

private:
    int shop() const { return SHOP_TABS[size_t(tab - 1)].shop; }
    void closed() override { closeView<ShopOfferView>(); }

    void choose(int chosen) {
        tab = chosen;
        clearRows("offers");
        refresh();
    }

    void showBalance() {
        const int currency = SHOP_TABS[size_t(tab - 1)].currency;
        child<Label>("balance")->set(inCurrency(currency, currencyText(balanceOf(currency), 100000)));
    }

    // Asks the server for new stock if it is due. If that fails, the old stock stays until the next attempt. The hero
    // shop uses the same callbacks, so they are set again for each request.
    void checkOtherShop() {
        constexpr int64_t RETRY_AFTER = 15;  // the seconds until a failed request for new stock is repeated
        if (StopShowCloseTip() || gameTime() < nextTry || std::ranges::none_of(SHOP_TABS, isRenewalDue)) return;
        nextTry = gameTime() + RETRY_AFTER;
        fill(autoRefreshShopCallback, [this](int64_t error) {
            if (!refused(error, {}, "错误代码")) refresh();
        });
        GetPackageMgr().autoRefreshShop();
    }

    int64_t renewalCost() const { return paidRenewalPrice(shop()); }

    void offerRenewal() {
        showEnterTip("本次刷新需消耗" + std::to_string(renewalCost()) + "金币", {}, whileOpen([this, asked = offers] {
                         if (!gotNewStock(asked)) renew();
                     }));
    }

    void renew() {
        if (GetBasicInfo().unit.Money < renewalCost()) return showTip("金币不足");
        fill(refreshShopByShopTypeCallback, [this](int64_t error) {
            if (refused(error, {{ERROR_NOTENOUGH_MONEY, "金币不足"}}, "错误代码")) return;
            showTip("刷新成功");
            play("renewed");
        });
        GetPackageMgr().refreshShopByShopType(shop());
    }

    int tab;
    std::vector<ShopOffer> offers;
    int64_t nextTry = 0;
};

}  // namespace

void OtherShopLayer_init(int tab) {
    constexpr int HONOUR_TAB = 3;
    openView<CurrencyShopsView>(tab >= 1 && tab <= int(SHOP_TABS.size()) ? tab : HONOUR_TAB);
}

void closeOtherShopLayer() { closeView<CurrencyShopsView>(); }
