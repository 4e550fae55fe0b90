// The two shops in the hubs: the discount shop, which takes diamonds, and the festival's shop, which takes festival
// coins.
#include "dialogs/currencies.h"
#include "dialogs/purchases.h"
#include "dialogs/reward_cells.h"
#include "items/goods_queries.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "quests/welfare.h"
#include "runtime/game_clock.h"
#include "shop/activities/activity_tabs.h"
#include "shop/activities/activity_view.h"
#include "shop/older/event_shops.h"
#include "ui/display.h"
#include "ui/toast.h"

namespace {

class DiscountShopPanel : public ActivityView {
public:
    DiscountShopPanel() : ActivityView("QVGui71.10") {
        on("QVMenu7110_01", [](int index) {
            const DiscountOffer& offer = *discountOffer(index);
            const int64_t price = isFree(offer) ? 0 : forPurchase(offer.numCurrPrice, stepOf(offer));
            payGold(price, "是否花费钻石购买" + lookOf(offer.propID)->name + "？",
                    [index] { GetPackageMgr().buyItemInDiscountShop(index); });
        });
        fill(buyItemInDiscountShopCallback, &DiscountShopPanel::answered);
        showBanner("pack.5", "特惠商城", "每天头一份最便宜，5点恢复折扣");
        repeatEvery(1, [this] {
            for (int row = 1; row <= int(offers.size()); ++row)
                if (const NodePtr cell = child<TableView>("offers")->shown(row)) showOffer(*cell, row);
        });
    }

    void refresh() override {
        offers.clear();
        for (const DiscountOffer& offer : DiscountShopData)
            if (offer.openLv <= GetRoleLV()) offers.push_back(&offer);
        std::ranges::stable_sort(offers, {}, &DiscountOffer::flag);
        child<Label>("why")->set(offers.empty() ? "主公9级后开张" : "");
        showRows("offers", offers.size(), &DiscountShopPanel::showOffer);
    }

private:
    static int64_t stepOf(const DiscountOffer& offer) { return GetDiscountShopBuyCountByIndex(offer.index).next; }
    static bool isFree(const DiscountOffer& offer) {
        return !offer.freeNum.empty() && !hasActivityEvent(COOL_DISCOUNT_SHOP_FREE + offer.index);
    }

    void showOffer(Node& cell, int row) {
        constexpr int LIMITED = 2, SATURDAY = 6, SUNDAY = 7;
        const DiscountOffer& offer = *offers[size_t(row - 1)];
        auto now = [&](const std::vector<int>& steps) { return forPurchase(steps, stepOf(offer)); };
        const bool free = isFree(offer);
        showRewardCell(cell.child<Button>("goods"), {offer.propID, now(free ? offer.freeNum : offer.num)});
        cell.child("limited")->visible = offer.cdType == LIMITED;
        cell.child("weekend")->visible = free && GetTodayIsOpen({SATURDAY, SUNDAY});
        cell.child("discount")->visible = !free && now(offer.numDiscount) < 10;
        cell.child("discount")->child<Label>("text")->set(std::to_string(now(offer.numDiscount)) + "折");
        cell.child<Label>("former")->set(free ? "每日赠送" : "原价" + std::to_string(now(offer.numOriginalPrice)));
        const CooldownRecord* used = GetCooldownMgr().GetCoolDownInfoByID(COOL_DISCOUNT_SHOP_FREE + offer.index);
        cell.child<Label>("wait")->set(used ? minutesText((used->EndTime - gameTime()) / 60) + "后免费领取" : "");
        auto button = cell.child<Button>("buy");
        button->tag = offer.index;
        button->style = free ? "button.jade" : "button.red";
        button->label()->rich = true;
        button->setText(free ? "免费" : "[pic:SMCommon03_01.png]" + std::to_string(now(offer.numCurrPrice)));
    }

    std::vector<const DiscountOffer*> offers;
};

class FestivalShopPanel : public ActivityView {
public:
    FestivalShopPanel() : ActivityView("QVGui71.21") {
        on("QVMenu7121_01", [](int row) {
            if (GetFestShopBuyCountByIndex(row).left <= 0) showTip("主公，今日购买次数已经全部用完");
            else if (heldGoods(FestShopCostGoodsID) < priceOf(row)) showTip("材料不足");
            else GetPackageMgr().buyItemInFestShop(row);
        });
        fill(buyItemInFestShopCallback, &FestivalShopPanel::answered);
        watch(GetPackageMgr());
        showBanner("emblem.lanterns", "节日商店", "节日币来自节日登录和节日狂欢");
    }

    void refresh() override {
        showStatus("拥有 " + inFestivalCoins(heldGoods(FestShopCostGoodsID)));
        rows.clear();
        for (int row = 1; GetGui7120IsShow_FestShop() && row <= int(FestShopData.size()); ++row)
            if (offerOf(row).openLv <= GetRoleLV()) rows.push_back(row);
        child<Label>("why")->set(rows.empty() ? "活动已结束" : "");
        std::ranges::stable_sort(rows, {}, [](int row) { return offerOf(row).flag; });
        showRows("offers", rows.size(), [this](Node& cell, int place) { showOffer(cell, rows[size_t(place - 1)]); });
    }

private:
    static const FestOffer& offerOf(int row) { return FestShopData.at(size_t(row - 1)); }
    static int64_t priceOf(int row) {
        return forPurchase(offerOf(row).numCurrPrice, GetFestShopBuyCountByIndex(row).next);
    }

    static void showOffer(Node& cell, int row) {
        const FestOffer& offer = offerOf(row);
        const int64_t left = GetFestShopBuyCountByIndex(row).left;
        showRewardCell(cell.child<Button>("goods"), offer.sold);
        cell.child<Label>("limit")->set("限购" + setOff(left) + "次");
        auto button = cell.child<Button>("buy");
        button->tag = row;
        button->enabled = left > 0;
        button->label()->rich = true;
        button->setText(inFestivalCoins(priceOf(row)));
    }

    std::vector<int> rows;
};

}  // namespace

ActivityPanel discountShopPanel() { return make<DiscountShopPanel>(); }
ActivityPanel festivalShopPanel() { return make<FestivalShopPanel>(); }
