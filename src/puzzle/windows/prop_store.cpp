// The store of props and packs, in three tabs.
#include "items/goods_queries.h"
#include "items/package_mgr.h"
#include "profile/cooldown.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class PropStoreView : public View {
public:
    explicit PropStoreView(StoreTab tab) : View("Gui18", "propStoreScene"), tab(tab) {
        on("XCmenuhomepageSelector27_115", &View::close);
        on("XCmenuhomepageSelector27_116", [this](int chosen) {
            this->tab = StoreTab(chosen);
            clearRows("packs");
            refresh();
        });
        onRow("XCmenuhomepageSelector27_118", &PropStoreView::buy);
        on("XCMenu07_01", [] { openFirstGiftOf({VIP_GIFT, SUPER_GIFT, POWER_MAGIC_GIFT}); });
        on("XCmenuhomepageSelector01_30", [] { win07_1_init(DIAMOND_PAGE); });
        watch(GetBasicInfo());
        watch(GetCooldownMgr());
    }

    void refresh() override {
        goods = tab == PRIVILEGE_TAB ? getAllBillingPackageData()
                : tab == STORE_TAB   ? getAllBillingData()
                                     : limitedPacksOnSale();
        if (tab == STORE_TAB) std::ranges::sort(goods, {}, &BillingData::Pos);
        selectTab("tab", tab);
        child("props")->visible = tab == STORE_TAB;
        child("packs")->visible = tab != STORE_TAB;
        showRows("props", tab == STORE_TAB ? goods.size() : 0, &PropStoreView::fillProp);
        showRows("packs", tab == STORE_TAB ? 0 : goods.size(), &PropStoreView::fillPack);
        child("none")->visible = goods.empty();
        child<Button>("diamonds")->setText(std::to_string(GetBasicInfo().unit.Gold));
        child("gifts")->visible = isShowBuyButton();
        child("sunday")->visible = weekdayOf(gameTime()) == 0;
    }

private:
    void fillProp(Node& cell, int row) {
        const BillingData& offer = goods[size_t(row - 1)];
        const int64_t left = getRemainLimitCount(offer.ItemId);
        showReward(*cell.child<Plate>("icon"), {"item", offer.ItemId, offer.Count});
        cell.child("icon")->grey = left == SOLD_OUT;
        cell.child<Label>("name")->set(offer.Name);
        cell.child<Label>("price")->set(
            left == SOLD_OUT ? "今日售罄" : inDiamonds(left > 0 ? offer.LimitPrice : offer.DiscountPrice));
        cell.child("limited")->visible = left > 0;
        cell.child("hot")->visible = offer.HotSale;
    }

    void fillPack(Node& node, int row) {
        const BillingData& offer = goods[size_t(row - 1)];
        const int64_t days = std::max<int64_t>((getRemainLimitTime(offer.ItemId) + ONE_DAY_SEC - 1) / ONE_DAY_SEC, 1);
        node.child<Label>("name")->set(offer.Name + (tab == LIMITED_TAB ? "　剩" + std::to_string(days) + "天" : ""));
        showRewards(*node.child("contents"), rewardsFor(PackageConfig, offer.ItemId));
        node.child<Label>("usual")->set("原价" + std::to_string(offer.Price));
        node.child<Label>("price")->set(inDiamonds(tab == LIMITED_TAB ? offer.LimitPrice : offer.DiscountPrice));
    }

    void buy(int row) {
        const int64_t item = goods[size_t(row - 1)].ItemId;
        if (tab == LIMITED_TAB) return win18_05_init(item);
        if (getRemainLimitCount(item) == SOLD_OUT) return showTip("亲，该商品限购次数已用完，明天再来吧！");
        win17_11_init(item);
    }

    StoreTab tab;
    std::vector<BillingData> goods;
};

}  // namespace

std::vector<BillingData> limitedPacksOnSale() {
    return getAllBillingLimitTimeDiscountPackageData(
        [](int row) { return eventSecondsLeft(joinedId(COOL_EVENT_ITEM_TIME_SALE, row)); });
}

void win27_22_init(StoreTab tab) { openView<PropStoreView>(tab); }

}  // namespace puzzle
