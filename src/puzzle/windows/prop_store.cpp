// The store, in three tabs, which sells items and packs of items.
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
        on("XCmenuhomepageSelector27_138", [this] { switchTo(PRIVILEGE_TAB); });
        on("XCmenuhomepageSelector27_116", [this] { switchTo(STORE_TAB); });
        on("XCmenuhomepageSelector27_117", [this] { switchTo(LIMITED_TAB); });
        onRow("XCmenuhomepageSelector27_118", &PropStoreView::buy);
        onRow("XCmenuhomepageSelector18_08", &PropStoreView::buy);
        onRow("XCmenuhomepageSelector18_09", [this](int row) { win18_05_init(goods[size_t(row - 1)].ItemId); });
        on("XCMenu07_01", [] { openFirstGiftOf({VIP_GIFT, SUPER_GIFT, POWER_MAGIC_GIFT}); });
        on("XCmenuhomepageSelector01_30", [] { win07_1_init(DIAMOND_PAGE); });
        watch(GetBasicInfo());
        watch(GetCooldownMgr());
    }

    void refresh() override {
        goods = tab == PRIVILEGE_TAB ? getAllBillingPackageData()
                : tab == STORE_TAB   ? storeRows()
                                     : limitedPacksOnSale();
        selectTab("tab", tab);
        child("props")->visible = tab == STORE_TAB;
        child("packs")->visible = tab != STORE_TAB;
        showRows("props", tab == STORE_TAB ? goods.size() : 0,
                 [this](Node& cell, int row) { showMallCell(cell, goods[size_t(row - 1)]); });
        showRows("packs", tab == STORE_TAB ? 0 : goods.size(), &PropStoreView::fillPack);
        child("none")->visible = goods.empty();
        child<Button>("gold")->setText(std::to_string(GetBasicInfo().unit.Gold));
        child("gifts")->visible = isShowBuyButton();
        child("sunday")->visible = weekdayOf(gameTime()) == 0;
    }

private:
    void switchTo(StoreTab chosen) {
        tab = chosen;
        clearRows("packs");
        refresh();
    }

    void fillPack(Node& node, int row) {
        const BillingData& offer = goods[size_t(row - 1)];
        const bool limited = tab == LIMITED_TAB;
        node.child<Label>("name")->set(offer.Name + (limited ? "　剩" + daysOnSale(offer.ItemId) : ""));
        showRewards(*node.child("contents"), rewardsFor(PackageConfig, offer.ItemId));
        node.child<Label>("usual")->set("原价" + std::to_string(offer.Price));
        node.child<Label>("price")->set(inCurrencyOf(offer, limited ? offer.LimitPrice : offer.DiscountPrice));
        node.child("buy")->visible = !limited;
        node.child("buyLimited")->visible = limited;
    }

    void buy(int row) {
        const int64_t item = goods[size_t(row - 1)].ItemId;
        if (getRemainLimitCount(item) == SOLD_OUT) return showTip("亲，该商品限购次数已用完，明天再来吧！");
        win17_11_init(item);
    }

    StoreTab tab;
    std::vector<BillingData> goods;
};

}  // namespace

std::vector<BillingData> storeRows() {
    std::vector<BillingData> rows = getAllBillingData();
    std::ranges::sort(rows, {}, &BillingData::Pos);
    return rows;
}

std::string daysOnSale(int64_t pack) {
    return std::to_string(std::max<int64_t>((getRemainLimitTime(pack) + ONE_DAY_SEC - 1) / ONE_DAY_SEC, 1)) + "天";
}

std::vector<BillingData> limitedPacksOnSale() {
    return getAllBillingLimitTimeDiscountPackageData(
        [](int row) { return eventSecondsLeft(joinedId(COOL_EVENT_ITEM_TIME_SALE, row)); });
}

void win27_22_init(StoreTab tab) { openView<PropStoreView>(tab); }

}  // namespace puzzle
