// The screen of the player's equipment: the pieces in a grid, a pull-out panel that filters them, and buttons that draw
// new pieces.
#include "items/equipment/item_mgr.h"
#include "puzzle/early/early_screens.h"
#include "puzzle/early/early_views.h"
#include "puzzle/early/piece_panels.h"
#include "puzzle/tutorial/dispatcher.h"
#include "puzzle/windows/parts.h"
#include "runtime/user_default.h"
#include "ui/scene.h"

namespace puzzle {
namespace {

struct PieceFilter {
    const char *label, *missing;
    int subclass, quality;  // the filter of the list; 0 shows all pieces
};
// clang-format off
constexpr PieceFilter win10Filter[] = {
    {"显示全部",   "装备",         0,         0},
    {"显示武器",   "武器的装备",   WEAPON,    0},
    {"显示衣服",   "衣服的装备",   CLOTHES,   0},
    {"显示首饰",   "首饰的装备",   JEWELLERY, 0},
    {"显示品质SS", "品质SS的装备", 0,         5},
    {"显示品质S",  "品质S的装备",  0,         4},
    {"显示品质A",  "品质A的装备",  0,         3},
    {"显示品质B",  "品质B的装备",  0,         2},
    {"显示品质C",  "品质C的装备",  0,         1},
};
// clang-format on
constexpr int ALL_PIECES = 1;

class ItemsTipView : public View {
public:
    ItemsTipView() : View("Gui08.4", "ccbGuider") { on("XCmenuhomepageSelector08_33", &View::close); }
};

void XCmenuhomepageSelector08_31() { openView<ItemsTipView>(); }

class ItemsScreen : public EarlyScene {
public:
    ItemsScreen() : EarlyScene("Gui10", "itemsScene") {
        onRow("XCmenuhomepageSelector10_03", &ItemsScreen::openPiece);
        on("XCmenuhomepageSelector10_01", [this] { drawPiece(DRAW_BOX); });
        on("XCmenuhomepageSelector10_02", [this] { drawPiece(DRAW_GOLD); });
        on("XCmenuhomepageSelector10_09", [this] { drawPiece(DRAW_MONEY); });
        on("XCmenuhomepageSelector10_15", &ItemsScreen::slideFilter);
        on("XCmenuhomepageSelector10_16", &ItemsScreen::slideFilter);
        on("XCmenuhomepageSelector10_17", [this](int chosen) {
            showFiltered(chosen);
            slideFilter();
        });
        on("XCmenuhomepageSelector08_05", win26_init);
        watch(GetItemMgr());
        child("btnBox")->child<Label>("price")->set("[pic:Early.box]" + std::to_string(costBox));
        child("btnMoney")->child<Label>("price")->set(inCoins(ItemRandomCost.Money));
        child("btnGold")->child<Label>("price")->set(inDiamonds(ItemRandomCost.Gold));
        child("lyrTouch")->onTouch({.began = [this](const Touch&) { return slideFilter(), true; }, .everywhere = true});
        child("lyrFilter")->priority = MENU_PRIORITY;
    }

    void refresh() override {
        const Belongings his = myBelongings();
        const PieceFilter& rule = win10Filter[filter - 1];
        items.clear();
        for (int series : ItemSeriesIDs) {
            const ItemRecord* held = his.pieceOfSeries(series);
            if (!held) continue;
            const ItemRow& piece = *Repository.Item[held->DataID];
            if ((!rule.subclass || piece.Subclass == rule.subclass) && (!rule.quality || piece.Quality == rule.quality))
                items.push_back(*held);
        }
        std::ranges::sort(items, std::greater(), [](const ItemRecord& held) {
            return std::pair(newItemUIds->contains(held.UUID), held.DataID);
        });
        showBalances();
        showGrid();
        child<Label>("lblTip1")->set(std::string("当前没有") + rule.missing);
        child("nothing")->visible = items.empty();
        child<Label>("lblFilter")->set(rule.label);
        selectTab("filter", filter);
        after(0, showTipOnce);
    }

private:
    static void showTipOnce() {
        if (!IsInRookie2() && LuaUserDefault.isFirstTime("is10HaveGuided")) XCmenuhomepageSelector08_31();
    }

    void showBalances() override {
        EarlyScene::showBalances();
        const int64_t boxes = myBelongings().value(Box);
        child<Button>("lblBoxNum")->setText(std::to_string(boxes));
        child("btnBox")->visible = boxes > 0;
        child("btnMoney")->visible = boxes == 0;
    }

    void showGrid() {
        showRows("lvItems", items.size(), [this](Node& slot, int place) {
            const ItemRecord& held = items[size_t(place - 1)];
            const ItemRow& piece = *Repository.Item[held.DataID];
            showPiece(slot, piece);
            slot.child<Label>("level")->set(levelText(piece.Level));
            slot.child("worn")->visible = myBelongings().wears(held);
            slot.child("new")->visible = newItemUIds->contains(held.UUID);
        });
    }

    void showFiltered(int chosen) {
        filter = chosen;
        clearRows("lvItems");
        refresh();
    }

    void slideFilter() {
        const NodePtr cover = add(make<Node>());
        cover->blockTouches();
        child("mnuPull")->visible = false;
        play(filterOpen ? "close" : "open", [this, shown = cover.get()] {
            shown->remove();
            filterOpen = !filterOpen;
            child("mnuPull")->visible = !filterOpen;
        });
    }

    // Opens a piece's details. A piece that was new keeps its place until the list is built again.
    void openPiece(int place) {
        const int64_t UId = items[size_t(place - 1)].UUID;
        if (newItemUIds->erase(UId)) showGrid();
        openPieceDetail(UId, whileOpen(&ItemsScreen::refresh));
    }

    void drawPiece(DrawKind kind) {
        askToDraw(kind, whileOpen([this](bool isNew) { isNew ? showFiltered(ALL_PIECES) : refresh(); }));
    }

    std::vector<ItemRecord> items;  // the pieces that pass the filter: new ones first, then by falling data id
    int filter = ALL_PIECES;
    bool filterOpen = false;
};

}  // namespace

void win10_init() { showScene("itemsScene", make<ItemsScreen>()); }

}  // namespace puzzle
