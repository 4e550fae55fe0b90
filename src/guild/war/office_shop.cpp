// The shop of the country war's offices.
#include "dialogs/reward.h"
#include "dialogs/tooltip.h"
#include "guild/war/country_war_requests.h"
#include "guild/war/war_news.h"
#include "guild/war/war_windows.h"
#include "items/item_looks.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"

namespace {

class OfficeShop : public WarWindow {
public:
    OfficeShop() : WarWindow("SMGui52.02") {
        on("SMGui5202_01", &View::close);
        on("SMGui5202_02", &OfficeShop::offerRefresh);
        onRow("SMGui5203_01", &OfficeShop::offerGoods);
        fill(buyCountryWarGoodsCallback, [this](const Value& extra) {
            warNews->take(extra), refresh();
            ShowRewardTip(field(extra, "rewardTab"));
        });
        fill(refreshCountryWarShopCallback, [this](const Value& extra) {
            warNews->take(extra), refresh();
            showTip("刷新成功");
        });
        repeatEvery(1, [this] {
            if (gameTime() >= nextRefresh) refresh();
        });
    }

    void refresh() override {
        if (gameTime() >= warNews->soldUntil) warNews->soldOffers.clear();
        nextRefresh = nextWarShopRefresh(gameTime());
        child<Label>("next")->set("下次刷新时间:" + clockText(calendarOf(nextRefresh).hour * 3600));
        child<Button>("balance")->setText(currencyText(GetBasicInfo().unit.Gold));
        showRows("offers", size_t(Repository.Shop[warShopRow(1)]->Total), &OfficeShop::fillOffer);
    }

private:
    void fillOffer(Node& node, int offer) {
        const auto row = Repository.Shop[warShopRow(offer)];
        const bool sold = warNews->soldOffers.contains(offer);
        showGoods(*node.child<Plate>("icon"), row->GoodsID, std::to_string(row->GoodsNumber));
        addTip(node.child<Button>("tip"), row->GoodsID);
        node.child<Label>("name")->set(Repository.Goods[row->GoodsID]->Name);
        node.child<Label>("price")->set("[pic:SMCommon03_01.png]" + std::to_string(row->Value));
        node.child<Button>("buy")->setText(sold ? "已售罄" : "购买");
        node.child<Button>("buy")->enabled = !sold;
    }

    static void askFor(int64_t diamonds, const std::string& question, std::function<void()> send) {
        showTip02(question, [=] {
            if (GetBasicInfo().unit.Gold < diamonds) showTip("钻石不足");
            else send();
        });
    }

    void offerGoods(int offer) {
        const auto row = Repository.Shop[warShopRow(offer)];
        askFor(row->Value,
               "你确定花费" + std::to_string(row->Value) + "钻石购买" + Repository.Goods[row->GoodsID]->Name + "吗？",
               [offer] { buyCountryWarGoods(offer); });
    }

    void offerRefresh() {
        if (warNews->soldOffers.empty()) showTip("货物齐全，无需刷新");
        else askFor(WAR_SHOP_REFRESH_PRICE, "本次刷新需消耗233钻石", refreshCountryWarShop);
    }

    int64_t nextRefresh = 0;
};

}  // namespace

void CountryWarOfficeLayerShop_init(Node& parent) { parent.add(make<OfficeShop>()); }
