// The small store for a player who lacks a currency. It sells coins, or the one pack of diamonds that is enough.
#include "items/package_mgr.h"
#include "net/connection.h"
#include "puzzle/carrier_payment.h"
#include "puzzle/level_run.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/device_id.h"
#include "shop/carrier_products.h"
#include "shop/recharge_table.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

constexpr int COIN_OFFER = 2;

// The row of `GoldTable` with the smallest pack that is enough. Only the default channel sells 126 diamonds. The named
// pack is never doubled, so it isn't offered while another one would be: that one brings more diamonds for the money.
int packFor(int64_t cost) {
    constexpr int NAMED_PACK = 7;
    const int times = firstChargeDoubles() ? 2 : 1;
    if (times == 1 && cost == GoldTable[NAMED_PACK - 1].amount) return NAMED_PACK;
    int row = GetChannel() == Channel_Quessel ? 4 : 3;
    while (row > 1 && GoldTable[size_t(row - 1)].amount * times < cost) --row;
    return row;
}

class CurrencyStoreView : public View {
public:
    CurrencyStoreView(StorePage page, int64_t cost, std::function<void()> paid, AutoBuy autoBuy)
        : View("Gui07.1", "goStoreScene"), page(page), pack(packFor(cost)), autoBuy(autoBuy) {
        on("XCmenuhomepageSelector07_10", &CurrencyStoreView::buy);
        on("XCmenuhomepageSelector07_11", &View::close);
        fill(storeBuyCallback, [this, paid](const Value& extra) {
            close();
            for (const Reward& gain : rewardsIn(field(extra, "rewardTab")))
                showTip((gain.kind == GOLD ? "蓝钻+" : "金币+") + std::to_string(gain.count));
            if (paid) paid();
            else showGains(extra);
        });
        watch(GetBasicInfo());
    }

    void refresh() override {
        const bool coins = page == COIN_PAGE;
        const bool doubled = !coins && pack <= DOUBLED_PACKS && firstChargeDoubles();
        const CurrencyPack& offer = coins ? MoneyTable[COIN_OFFER - 1] : GoldTable[size_t(pack - 1)];
        child<Label>("title")->set(coins ? "购买金币" : "购买蓝钻");
        child<Sprite>("heap")->show(coins ? "Map.coins" : "Map.diamonds");
        child<Label>("amount")->set(std::to_string(offer.amount) + (doubled ? "×2" : "") + (coins ? "金币" : "蓝钻"));
        child("buy")->child<Label>("price")->set(coins ? inDiamonds(offer.cost) : priceOfProduct(productOfPack(pack)));
        child("doubled")->visible = doubled;
        child("autoBuy")->visible = autoBuy.item != 0;
        child("held")->visible = autoBuy.item == 0;
        const int64_t diamonds = GetBasicInfo().unit.Gold;
        child<Label>("held")->set("现有" + inDiamonds(diamonds));
        if (autoBuy.item == 0) return;
        const int64_t bought = offer.amount * (doubled ? 2 : 1);
        showReward(*child<Plate>("item"), {autoBuy.item, 0});
        child<Label>("left")->set("随即购买，之后还剩" + inDiamonds(diamonds + bought - autoBuy.price));
    }

private:
    void buy() {
        if (page == DIAMOND_PAGE) return buyTheDiamond(productOfPack(pack));
        if (!GetBasicInfo().hasGold(MoneyTable[COIN_OFFER - 1].cost)) return showTip("蓝钻不足！");
        if (CheckNetConnected(true)) sendStoreBuyRequest(STORE_MONEY, COIN_OFFER);
    }

    const StorePage page;
    const int pack;
    const AutoBuy autoBuy;
};

}  // namespace

void win07_1_init(StorePage page, int64_t cost, std::function<void()> paid, AutoBuy autoBuy) {
    openView<CurrencyStoreView>(page, cost, paid, autoBuy);
}

void offerDiamonds(int64_t amount, int64_t item, int64_t price) {
    const auto buyItem = [item] { GetPackageMgr().buyItemInGame(item, 1, PGameData->wayPoint); };
    win07_1_init(DIAMOND_PAGE, amount, item ? buyItem : std::function<void()>(), {item, price});
}

}  // namespace puzzle
