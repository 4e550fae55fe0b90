#include "items/equipment/decompose_layer.h"

#include "dialogs/reward.h"
#include "dialogs/tooltip.h"
#include "items/equipment/column_looks.h"
#include "items/equipment/equipment_plans.h"
#include "items/item_looks.h"
#include "ui/confirm.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace {

class DecomposeCheckView : public View {
public:
    explicit DecomposeCheckView(const std::set<int64_t>& pieces) : View("SMGui08.13", "SMGui08.13") {
        on("cancel", &View::close);
        on("confirm", [pieces] { GetItemMgr().Decompose({pieces.begin(), pieces.end()}); });
        child<Label>("question")->set("分解这" + std::to_string(pieces.size()) + "件装备，可以得到：");
        const Stones yield = yieldOf(pieces);
        double x = child("gain1")->position.x - double(yield.size() - 1) * STEP / 2;
        showLines(*this, "gain", std::vector(yield.begin(), yield.end()), [&](Node& cell, auto gain) {
            const auto [goods, count] = gain;
            cell.position.x = std::exchange(x, x + STEP);
            showGoods(*cell.child<Plate>("plate"), goods, "+" + std::to_string(count));
            cell.child<Label>("gives")->set(stoneText(goods));
            addTip(cell.child<Button>("stone"), goods);
        });
    }

private:
    static constexpr double STEP = 56;
};

// The window lists free pieces. Fights add new pieces all the time, but these are never selected by themselves.
class DecomposeView : public View {
public:
    DecomposeView() : View("SMGui08.10", "SMGui08.10") {
        on("SMGui0810_01", &View::close);
        on("SMGui0808_13", &DecomposeView::ask);
        on("toggleQuality", [this](int quality) { toggle(filter.qua, quality), selectByFilter(); });
        on("toggleStar", [this](int star) { toggle(filter.star, star), selectByFilter(); });
        onRow("togglePiece", &DecomposeView::togglePiece);
        fill(DecomposeCallBack, &DecomposeView::decomposed);
        watch(GetItemMgr());
    }

    void refresh() override {
        updateInPlace(pieces, GetItemMgr().getCanEquipeItems());
        std::erase_if(chosen, [this](int64_t piece) { return !std::ranges::count(pieces, piece); });
        showChoices("quality", filter.qua);
        showChoices("star", filter.star);
        child<Label>("chosenCount")->set("已选 " + std::to_string(chosen.size()) + " 件");
        child("none")->visible = pieces.empty();
        fitTable(*child("body"), *child<TableView>("pieces"),
                 std::clamp(std::ceil(double(pieces.size()) / 7), 1., 5.5) * 42);
        showRows("pieces", pieces.size(), [this](Node& cell, int number) {
            const int64_t piece = pieces[size_t(number - 1)];
            showPiece(*cell.child<Plate>("plate"), piece);
            cell.child("chosen")->visible = chosen.contains(piece);
        });
    }

private:
    template <class T>
    static void toggle(std::set<T>& set, T one) {
        if (!set.erase(one)) set.insert(one);
    }

    void togglePiece(int cell) {
        const int64_t piece = pieces.at(size_t(cell - 1));
        if (chosen.erase(piece)) spared.insert(piece);
        else chosen.insert(piece), spared.erase(piece);
        refresh();
    }

    void showChoices(const std::string& buttons, const std::set<int>& values) {
        for (int n = 1; auto button = std::dynamic_pointer_cast<Button>(find(buttons + std::to_string(n))); ++n)
            button->selected = values.contains(n);
    }

    void selectByFilter() {
        chosen = selectDecomposeByFilter(filter);
        for (int64_t piece : spared) chosen.erase(piece);
        refresh();
    }

    void ask() {
        if (chosen.empty()) return showEnterTip("请至少选中一件要分解的装备");
        openView<DecomposeCheckView>(chosen);
    }

    void decomposed(const Value& extra) {
        closeView<DecomposeCheckView>();
        selectByFilter();
        ShowRewardTip(field(extra, "rewardTab"));
    }

    void closed() override { closeView<DecomposeCheckView>(); }

    std::vector<int64_t> pieces;
    DecomposeFilter filter;
    std::set<int64_t> chosen;
    std::set<int64_t> spared;  // pieces that the player has taken out of the selection; filters don't select them again
};

}  // namespace

void showDecomposeLayer() { openView<DecomposeView>(); }
