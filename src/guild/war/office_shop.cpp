// The shop for players who have an office, which is a rank in the country war. Its stock never changes and never runs
// out.
#include "dialogs/reward.h"
#include "dialogs/tooltip.h"
#include "guild/war/war_rules.h"
#include "guild/war/war_windows.h"
#include "items/item_looks.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "runtime/repository.h"
#include "runtime/result_codes.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"

namespace {

// A purchase takes two steps. offerGoods asks the player and then starts it, and bought handles
// the answer, which is also when the balance changes on the screen. Offers are numbered from 1,
// and warShopRow turns such a number into a row of the table `Shop`.
class OfficeShop : public WarWindow {
public:
    OfficeShop() : WarWindow("SMGui52.02") {
        on("SMGui5202_01", &View::close);
        addTip(child<Button>("balance"), GOLD);
        onRow("SMGui5203_01", &OfficeShop::offerGoods);
        fill(buyItemInShopCallback, &OfficeShop::bought);
        watch(GetBasicInfo());
    }

    void refresh() override {
        child<Button>("balance")->setText(currencyText(GetBasicInfo().unit.Gold));
        // The number of offers is the `Total` in the row of offer 1, so that row has to exist.
        showRows("offers", size_t(Repository.Shop[warShopRow(1)]->Total), &OfficeShop::fillOffer);
    }

private:
    void fillOffer(Node& node, int offer) {
        const auto row = Repository.Shop[warShopRow(offer)];
        showGoods(*node.child<Plate>("icon"), row->GoodsID, std::to_string(row->GoodsNumber));
        addTip(node.child<Button>("tip"), row->GoodsID);
        node.child<Label>("name")->set(Repository.Goods[row->GoodsID]->Name);
        node.child<Label>("price")->set("[pic:SMCommon03_01.png]" + std::to_string(row->Value));
    }

    void offerGoods(int offer) {
        const auto row = Repository.Shop[warShopRow(offer)];
        // The price is copied into the question's handler, so the check uses the number that the
        // player has read.
        const int64_t price = row->Value;
        showTip02("你确定花费" + std::to_string(price) + "钻石购买" + Repository.Goods[row->GoodsID]->Name + "吗？",
                  [=] {
                      // The gold is read again here, because it can change while the question is
                      // open. Gold equal to the price is enough.
                      if (GetBasicInfo().unit.Gold < price) showTip("钻石不足");
                      else GetPackageMgr().buyItemInShop(warShopRow(offer));
                  });
    }

    void bought(int64_t error, const Value& answer) {
        // After a refusal, neither the balance nor a reward is shown.
        if (refused(error, {{ERROR_NOTENOUGH_GOLD, "钻石不足"}}, "错误代码：")) return;
        refresh();
        ShowRewardTip(field(answer, "rewardTab"));
    }
};

}  // namespace

void CountryWarOfficeLayerShop_init(Node& parent) { parent.add(make<OfficeShop>()); }
