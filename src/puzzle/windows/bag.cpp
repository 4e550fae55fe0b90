// The window of the player's bag, with boosters, other items and keys.
#include "items/package_mgr.h"
#include "items/prop_rules.h"
#include "profile/cooldown.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/repository.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class PropBagView : public View {
public:
    PropBagView() : View("Gui03", "packageScene") {
        on("XCmenuhomepageSelector03_01", &View::close);
        onRow("XCmenuhomepageSelector27_122", [this](int row) {
            if (size_t(row) > props.size()) return;
            const int64_t item = props[size_t(row - 1)].id;
            win17_11_init(item, propStamina(item) ? kUseItem : kExplainItem);
        });
        watch(GetPackageMgr());
    }

    void refresh() override {
        constexpr size_t COLUMNS = 4, LEAST_CELLS = 16;
        props.clear();
        for (auto& [id, held] : GetPackageMgr().units)
            if (held.Count > 0 && Repository.Item[id]) props.push_back({id, held.Count});
        showRows("cells", std::max((props.size() + COLUMNS - 1) / COLUMNS * COLUMNS, LEAST_CELLS),
                 [this](Node& cell, int row) {
                     const auto plate = cell.child<Plate>("icon");
                     plate->visible = size_t(row) <= props.size();
                     if (plate->visible) showReward(*plate, props[size_t(row - 1)]);
                 });
        child<Label>("hint")->set(props.empty() ? "背包还空着，签到和集星都能得到道具" : "点一下道具，看看它的用处");
    }

private:
    std::vector<Reward> props;
};

class BagStoreView : public View {
public:
    BagStoreView() : View("Gui03.1", "packageScene") {
        onRow("XCmenuhomepageSelector27_118", [this](int row) { win17_11_init(goods[size_t(row - 1)].ItemId); });
        watch(GetCooldownMgr());
    }

    void refresh() override {
        showRows("props", goods.size(), [this](Node& cell, int row) { showMallCell(cell, goods[size_t(row - 1)]); });
    }

private:
    const std::vector<BillingData> goods = storeRows();
};

}  // namespace

void win03_init() { openView<PropBagView>(); }
void showBagStore() { openView<BagStoreView>(); }

}  // namespace puzzle
