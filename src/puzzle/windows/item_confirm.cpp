// One item: what it does, and buying so many of it or using one.
#include "items/goods_queries.h"
#include "items/package_mgr.h"
#include "net/connection.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/repository.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class ItemConfirmView : public View {
public:
    ItemConfirmView(int64_t item, Win1711Type mode)
        : View("Gui18.03", "win17_11"),
          item(item),
          offer(getCommonBillingDataWithID(getIDWithDataId(int(item)))),
          mode(mode == kBuyItem && !offer ? kExplainItem : mode) {
        on("XCmenuhomepageSelector17_10", &View::close);
        on("XCmenuhomepageSelector17_11", [item] {
            if (needsEnergy()) GetPackageMgr().UseItem(item, 1, 0);
        });
        on("XCmenuhomepageSelector17_12", &ItemConfirmView::buy);
        on("XCmenuhomepageSelector17_13", [this] { --count, refresh(); });
        on("XCmenuhomepageSelector17_14", [this] { ++count, refresh(); });
        fill(usePropCallback, &View::close);
        fill(BuyItemCallBack, [this](const Value& extra) {
            close();
            showTip("亲，购买成功咯！");
            showGains(extra);
        });
    }

    void refresh() override {
        const auto row = Repository.Item[item];
        showReward(*child<Plate>("icon"),
                   {"item", item, mode == kBuyItem ? offer->Count : GetPackageMgr().getItemCount(item)});
        child<Label>("title")->set(row->Name);
        child<Label>("note")->set(row->Note);
        child("buying")->visible = mode == kBuyItem;
        child("use")->visible = mode == kUseItem;
        child("explained")->visible = mode == kExplainItem;
        if (mode != kBuyItem) return;
        constexpr int64_t MOST = 255;
        const int64_t left = getRemainLimitCount(item);
        child<Label>("amount")->set(count);
        child<Label>("limit")->set(left > 0 ? "限购" + std::to_string(left) + "次" : "");
        child<Button>("less")->enabled = count > 1;
        child<Button>("more")->enabled = count < (left > 0 ? left : MOST);
        child<Button>("buy")->enabled = left != SOLD_OUT;
        child("buy")->child<Label>("price")->set(inDiamonds(price()));
    }

private:
    int64_t price() const { return count * (getRemainLimitCount(item) > 0 ? offer->LimitPrice : offer->DiscountPrice); }

    void buy() {
        if (!affordsDiamonds(price())) return;
        const auto send = [row = offer->ID, count = count] { GetPackageMgr().BuyGoods(row, count); };
        if (CheckNetConnected(true)) send();
        else replayWhenConnected(5, {whileOpen(send), {}});
    }

    const int64_t item;
    const std::optional<BillingData> offer;
    const Win1711Type mode;
    int64_t count = 1;
};

}  // namespace

void win17_11_init(int64_t item, Win1711Type mode) {
    if (Repository.Item[item]) openView<ItemConfirmView>(item, mode);
}

}  // namespace puzzle
