// The window of one item: what it does, and buying or using it.
#include "items/goods_queries.h"
#include "items/package_mgr.h"
#include "items/prop_rules.h"
#include "net/connection.h"
#include "puzzle/carrier_payment.h"
#include "puzzle/level_run.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/demonstration.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/repository.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

// Up to this level the window doesn't offer a pack of items beside the booster. The other number is the
// diamonds in the pack that is offered to players who can't pay for a booster.
constexpr int64_t LAST_WITHOUT_PACKS = 1025, PACK_FOR_A_BOOSTER = 212;

class ItemConfirmView : public View {
public:
    // For an item that isn't sold, the window only explains what the item does.
    ItemConfirmView(int64_t item, Win1711Type mode, bool single)
        : View("Gui18.03", "win17_11"),
          item(item),
          offer(getCommonBillingDataWithID(getIDWithDataId(int(item)))),
          mode(mode == kBuyItem && (!offer || (single && !propPrice(item))) ? kExplainItem : mode),
          single(single) {
        on("XCmenuhomepageSelector17_10", &View::close);
        on("XCmenuhomepageSelector17_11", [item] {
            if (needsEnergy() && CheckNetConnected(true)) GetPackageMgr().UseItem(item, 1, 0);
        });
        on("XCmenuhomepageSelector17_12", &ItemConfirmView::buy);
        on("XCmenuhomepageSelector17_13", [this] { --count, refresh(); });
        on("XCmenuhomepageSelector17_14", [this] { ++count, refresh(); });
        on("XCMenu17_01", XCMenu17_01);
        on("pack", [item] { offerSuperPack(item); });
        watch(GetPackageMgr());
        fill(usePropCallback, &View::close);
        fill(buyItemInGameCallback, [this](int64_t paidItem) { boughtInLevel(paidItem); });
        fill(BuyItemCallBack, [this](const Value& extra) { bought(rewardsIn(field(extra, "rewardTab"))); });
        fill(buyPropCallback, [this](int64_t paidItem) {
            if (paidItem != PURCHASE_FAILED) bought({{paidItem, 1}});
        });
        if (const NodePtr demonstration = demonstrationOf(item)) child("above")->add(demonstration);
    }

    void refresh() override {
        const auto row = Repository.Item[item];
        const int64_t shown = mode != kBuyItem ? GetPackageMgr().getItemCount(item) : single ? 0 : offer->Count;
        showReward(*child<Plate>("icon"), {item, shown});
        child<Label>("title")->set(row->Name);
        child<Label>("note")->set(row->Note);
        child("buying")->visible = mode == kBuyItem;
        child("use")->visible = mode == kUseItem;
        child("explained")->visible = mode == kExplainItem;
        if (mode == kBuyItem) showPurchase();
    }

private:
    int64_t purchasesLeft() const { return single ? -1 : getRemainLimitCount(item); }
    // True if the window sells at the prices of the running level. The level can't wait for an answer from the server.
    bool soldByLevel() const { return single && !device().ios; }
    int64_t price() const {
        if (soldByLevel()) return *propPrice(item);
        return single ? offer->singlePrice() : count * (purchasesLeft() > 0 ? offer->LimitPrice : offer->DiscountPrice);
    }

    void showPurchase() {
        constexpr int64_t MOST = 255;
        const int64_t left = purchasesLeft();
        child<Label>("amount")->set(count);
        child<Label>("limit")->set(left > 0           ? "限购" + std::to_string(left) + "次"
                                   : left == SOLD_OUT ? "今日售罄"
                                                      : "");
        child<Label>("usual")->set(
            !single && price() < count * offer->Price ? "原价" + std::to_string(count * offer->Price) : "");
        for (const char* counter : {"less", "amount", "more"}) child(counter)->visible = !single;
        child<Button>("less")->enabled = count > 1;
        child<Button>("more")->enabled = !single && count < (left > 0 ? left : MOST);
        child<Button>("buy")->enabled = left != SOLD_OUT;
        child("buy")->child<Label>("price")->set(inCurrencyOf(*offer, price()));
        child("pack")->visible =
            single && GetMaxMap() > LAST_WITHOUT_PACKS && !rewardsFor(GameSuperPackage, item).empty();
    }

    void buy() {
        if (soldByLevel()) {
            if (!GetPackageMgr().buyItemInGame(item, 1, PGameData->wayPoint))
                offerDiamonds(PACK_FOR_A_BOOSTER, item, price());
            return;
        }
        if (!affords(*offer, price())) return;
        const auto send = [row = offer->ID, count = count, single = single] {
            GetPackageMgr().BuyGoods(row, count, single);
        };
        if (CheckNetConnected(true)) send();
        else replayWhenConnected(5, {whileOpen(send), {}});
    }

    // Ends a purchase during a level. The booster isn't used yet: for that, the player taps it again.
    void boughtInLevel(int64_t paidItem) {
        const auto sold = std::ranges::find(InGameItemConfig, paidItem, &InGameItem::item);
        close();
        if (sold != InGameItemConfig.end()) showTip("购买" + std::string(sold->name) + "道具成功");
        if (bringsEndlessStamina(paidItem, gameTime())) showBuyPowerMagicSuc();
    }

    void bought(const std::vector<Reward>& gains) {
        close();
        showTip("亲，购买成功咯！");
        jumpanimation({160, 240}, gains, [sunday = bringsEndlessStamina(item, gameTime())] {
            if (sunday) showBuyPowerMagicSuc();
        });
    }

    const int64_t item;
    const std::optional<BillingData> offer;
    const Win1711Type mode;
    const bool single;
    int64_t count = 1;
};

}  // namespace

void win17_11_init(int64_t item, Win1711Type mode, bool single) {
    if (Repository.Item[item]) openView<ItemConfirmView>(item, mode, single);
}

}  // namespace puzzle
