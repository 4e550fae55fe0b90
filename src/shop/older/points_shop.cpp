#include "shop/older/points_shop.h"

#include "dialogs/reward.h"
#include "items/goods_queries.h"
#include "items/item_looks.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "runtime/repository.h"
#include "shop/older/buy_quantity.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

class PointsShop : public View {
public:
    PointsShop() : View("QVGui34.03", "gui3403Table.gamelayer") {
        for (int64_t id : Repository.Exchange.ids()) offers.push_back(*Repository.Exchange[id]);
        on("QVMenu3403_01", &View::close);
        onRow("QVMenu3404_01", &PointsShop::offer);
        fill(buyItemInSpecialShopCallback, [](int64_t error, const Value& answer) {
            QVMenu2003_02();
            if (!refused(error, {}, "错误代码")) ShowRewardTip(field(answer, "rewardTab"));
        });
        watch(GetBasicInfo());
    }

    void refresh() override {
        child<Label>("balance")->set("我的积分 " + inPoints(GetBasicInfo().unit.LuckyScore));
        showRows("offers", offers.size(), [this](Node& cell, int row) {
            const ExchangeRow& offer = offers[size_t(row - 1)];
            showGoods(*cell.child<Plate>("plate"), offer.GoodsID, std::to_string(offer.ExchangeNumber));
            cell.child<Label>("name")->set(offer.Name);
            cell.child<Label>("price")->set(inPoints(offer.DemandNumber));
        });
    }

private:
    static std::string inPoints(int64_t amount) {
        return "[pic:" + getSpecialShopCoinTypeSpriteFrame() + "] " + std::to_string(amount);
    }

    void offer(int row) {
        constexpr int LUCKY_POINTS = 6, WITH_BALANCE = 2;
        const ExchangeRow& chosen = offers[size_t(row - 1)];
        if (GetBasicInfo().unit.LuckyScore < chosen.DemandNumber) return showTip("积分不足");
        gui2003Init(chosen.ID, 1, LUCKY_POINTS, chosen.DemandNumber, BUY_FOR_POINTS, WITH_BALANCE);
    }

    std::vector<ExchangeRow> offers;
};

}  // namespace

void gui3403Init(int firstShown) {
    openView<PointsShop>()->child<TableView>("offers")->scrollToRow(2 * firstShown - 1);
}
