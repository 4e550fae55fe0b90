#include "shop/older/buy_quantity.h"

#include "dialogs/purchases.h"
#include "dialogs/tooltip.h"
#include "items/goods_queries.h"
#include "items/item_looks.h"
#include "items/package_mgr.h"
#include "shop/stock.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

struct QuantityOrder {
    int64_t itemID, buyNum;
    int coinType;
    int64_t price;
    int mode;
    Value extData;
};

class BuyQuantity : public View {
public:
    BuyQuantity(QuantityOrder asked, bool showsBalance)
        : View("QVGui20.03", "gui2003Table.gamelayer"), order(std::move(asked)) {
        on("QVMenu2003_02", &View::close);
        on("QVMenu2003_03", &BuyQuantity::buy);
        on("QVMenu2003_04", &BuyQuantity::more);
        on("QVMenu2003_05", &BuyQuantity::fewer);
        on("QVMenu2003_06", [this] { most() >= 1 ? choose(most()) : sayTooDear(); });
        checkMenuItemSelectedTableAddMenuItem(child<Button>("more"), {"special", 0, whileOpen(&BuyQuantity::more)});
        checkMenuItemSelectedTableAddMenuItem(child<Button>("fewer"), {"special", 0, whileOpen(&BuyQuantity::fewer)});
        watch(GetPackageMgr());  // pieces that were just used are told to the server when this window opens
        child("balance")->visible = showsBalance;
        order.buyNum = std::min(order.buyNum, most());
    }

    void refresh() override {
        const bool forPoints = order.mode == BUY_FOR_POINTS;
        const int64_t goods = forPoints ? Repository.Exchange[order.itemID]->GoodsID : order.itemID;
        const std::string name = forPoints ? Repository.Exchange[order.itemID]->Name : Repository.Goods[goods]->Name;
        const std::string icon = "[pic:" + getGui2003CoinTypeSpriteFrame(order.coinType) + "] ";
        // Number of pieces that were used but aren't reported to the server yet.
        const int64_t used = integer(at(at(order.extData, 2), goods));
        showGoods(*child<Plate>("plate"), goods);
        child<Label>("name")->set(name.empty() ? "购买商品名字" : name);
        child<Label>("owned")->set("拥有 " + std::to_string(heldGoods(goods) - used));
        child<Label>("count")->set(order.buyNum);
        child<Label>("total")->set("总价 " + icon + std::to_string(order.price * order.buyNum));
        child<Label>("balance")->set("现有 " + icon + std::to_string(balanceOf(order.coinType)));
    }

private:
    int64_t most() const {
        constexpr int64_t AT_ONCE = 1000;  // the server doesn't sell more than this for points in one purchase
        const int64_t affordable = balanceOf(order.coinType) / std::max<int64_t>(order.price, 1);
        return order.mode == BUY_FOR_POINTS ? std::min(affordable, AT_ONCE) : affordable;
    }

    void choose(int64_t count) { order.buyNum = count, refresh(); }
    void sayTooDear() const { showTip(order.mode == BUY_FOR_POINTS ? "积分不足" : "货币不足"); }
    void more() { order.buyNum < most() ? choose(order.buyNum + 1) : sayTooDear(); }
    void fewer() { order.buyNum > 1 ? choose(order.buyNum - 1) : showTip("数量不能小于1"); }

    void buy() {
        if (order.buyNum < 1) return showTip("购买数量不能小于1");
        if (order.mode == BUY_FOR_POINTS)
            return GetPackageMgr().buyItemInSpecialShop(order.itemID, order.buyNum, order.coinType);
        const std::string what = std::to_string(order.buyNum) + "个" + Repository.Goods[order.itemID]->Name;
        payGold(order.price * order.buyNum, "是否花费钻石购买" + what + "？", whileOpen([this] {
                    if (order.extData.is_null()) GetPackageMgr().BuyGoods(order.itemID, order.buyNum, false);
                    else GetPackageMgr().BuyGoods(order.itemID, order.buyNum, false, order.extData);
                }));
    }

    QuantityOrder order;
};

}  // namespace

void gui2003Init(int64_t item, int64_t count, int coinType, int64_t unitPrice, int mode, int timeline, Value extData) {
    openView<BuyQuantity>(QuantityOrder{item, count, coinType, unitPrice, mode, std::move(extData)}, timeline == 2);
}

void QVMenu2003_02() { closeView<BuyQuantity>(); }
