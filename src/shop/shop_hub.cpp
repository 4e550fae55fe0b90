#include "shop/shop_hub.h"

#include "dialogs/reward.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/red_points.h"
#include "shop/chests.h"
#include "shop/currency_shops.h"
#include "shop/older/points_shop.h"
#include "shop/recharge.h"
#include "ui/confirm.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

// The shop tab. Diamonds and month cards are only sold on the recharge screen.
class ShopHubView : public View {
public:
    ShopHubView() : View("SMGui06") {
        stackAs("ShopLayer", false);
        on("SMGui06_01", [this] { showTab(CHESTS); });
        on("SMGui06_03", [this] { showTab(STORES); });
        on("SMGui0602_01", [](int tab) { OtherShopLayer_init(tab); });
        on("exchangePoints", [] { gui3403Init(); });
        on("drawOne", [this](int kind) { drawFrom(kind, 1); });
        on("drawTen", [this](int kind) { drawFrom(kind, 10); });
        fill(LuckyDrawCallback, &ShopHubView::drawn);
        fill(handleBuy, [](int64_t, const Value& answer) { showTip(purchaseText(answer)); });
        watch(GetPackageMgr());
        showTab(CHESTS);
    }

    void refresh() override {
        showPrice(*child("one1"), SHOP_CHESTS[0], 1, "SMGUI06_16.png");
        showPrice(*child("ten1"), SHOP_CHESTS[0], 10, "SMGUI06_19.png");
        showPrice(*child("one2"), SHOP_CHESTS[1], 1, "SMGUI06_15.png");
        showPrice(*child("ten2"), SHOP_CHESTS[1], 10, "SMGUI06_18.png");
        child("chestPoint")->visible = GetIsShowRedPoint_Building(MainLayer_Shop);
    }

private:
    enum Tab { CHESTS = 1, STORES };

    void showTab(Tab tab) {
        selectTab("tab", tab);
        child("chests")->visible = tab == CHESTS;
        child("stores")->visible = tab == STORES;
    }

    static void showPrice(Node& button, const ShopChest& chest, int draws, const std::string& passIcon) {
        const int64_t passes = heldGoods(chest.passFor(draws));
        button.child<Label>("price")->set(passes > 0 ? "[pic:" + passIcon + "] " + std::to_string(passes) + "/1"
                                                     : "[pic:SMGUI06_17.png] " + std::to_string(chest.priceFor(draws)));
        button.child("held")->visible = passes > 0;
    }

    void drawFrom(int kind, int draws) {
        const ShopChest& chest = SHOP_CHESTS.at(size_t(kind - 1));
        const bool hasPass = heldGoods(chest.passFor(draws)) > 0;
        if (!hasPass && GetBasicInfo().unit.Gold < chest.priceFor(draws))
            return showTip(draws == 1 ? "所需钥匙或钻石不足" : "所需卷轴或钻石不足");
        auto draw = [=] { GetPackageMgr().sendLuckyDraw(kind, draws); };
        // Players rarely pay as much at once as for ten draws, so these ask first, as in the town.
        if (hasPass || draws == 1) draw();
        else ShowGoldCostTip("是否花费钻石抽十次宝箱？", chest.priceFor(draws), {}, draw);
    }

    void drawn(const Value& answer) {
        const Value& rewards = field(answer, "rewardTab");
        if (rewards.is_null()) return showTip(text(field(answer, "error"), "抽取失败，请稍后再试"));
        refresh();
        showRewardsAndNewHeroes(rewards, int(integer(field(answer, "mode"))));
    }
};

}  // namespace

NodePtr ShopLayer_init(const NodePtr& parent) { return parent->add(make<ShopHubView>()); }
