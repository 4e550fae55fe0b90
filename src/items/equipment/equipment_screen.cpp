#include "items/equipment/equipment_screen.h"

#include "battle/rules/world.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "engine/frame_room.h"
#include "heroes/card_mgr.h"
#include "home/main_scene.h"
#include "items/equipment/attribute_layer.h"
#include "items/equipment/decompose_layer.h"
#include "items/equipment/equipe_list.h"
#include "items/equipment/equipment_plans.h"
#include "items/equipment/item_mgr.h"
#include "items/equipment/strengthen_layer.h"
#include "items/item_looks.h"
#include "modes/campaign/conquest_map.h"
#include "profile/basic_info.h"
#include "quests/guide/gates.h"
#include "runtime/openers.h"
#include "ui/confirm.h"
#include "ui/toast.h"
#include "ui/view.h"
#include "ui/window_fit.h"
#include "ui/window_stack.h"

namespace {

// The tooltip of a free piece, shown over the fight. It doesn't block touches, and the next touch closes it.
class FreePieceTip : public View {
public:
    FreePieceTip(int64_t piece, std::function<void()> gone) : View("SMGui08.04"), piece(piece), gone(std::move(gone)) {
        stackAs("SMGui08Table.equipeDetail", false);
        position = {82, 226 + frameRoom().above};
        priority = MENU_PRIORITY;
        onTouch({.began = [this](const Touch&) { return close(), false; }, .everywhere = true});
    }
    void refresh() override { showEquipeDetailTip(*this, piece, 0); }

    const int64_t piece;

private:
    void closed() override { gone(); }
    std::function<void()> gone;
};

class EquipmentView : public View {
public:
    enum Mode { COLUMNS = 1, BAG };

    EquipmentView() : View("SMGui08") {
        stackAs("SMGui08", false);
        on("SMGui08_01", [this] { showTab(COLUMNS); });
        on("SMGui08_02", [this] { showTab(BAG); });
        on("SMGui08_03", [this] { mode == BAG ? showDecomposeLayer() : doAutoEquip(); });
        for (int slot = 0; slot <= EQUIP_SLOTS; ++slot)
            on("SMGui08_0" + std::to_string(5 + slot), [this, slot] { filterBy(slot); });
        on("buyPlaces", &EquipmentView::buyPlaces);
        onRow("tapSlot", [this](int row, Node& slot) { tapSlot({COLUMN_KEY + row, slot.tag}); });
        onRow("changeHero", [this](int row) { expand(expandedColumn == row ? 0 : row); });
        onRow("changeWith", [](int row, Node& entry) {
            GetItemGroupMgr().ChangeCard(COLUMN_KEY + row, COLUMN_KEY + otherColumn(row, entry.tag));
        });
        onRow("showPiece", &EquipmentView::tapFreePiece);
        fill(AutoEquipeCallBack, &EquipmentView::equipped);
        fill(ChangeCardCallBack, [this] { expand(0); });
        fill(BuyItemPackageNumCallBack, [] { showTip("装备库已扩充到" + std::to_string(places()) + "格"); });
        watch(GetItemMgr());
        watch(GetItemGroupMgr());
        watch(GetCardMgr());
        watch(GetBasicInfo(), [this] {
            if (extent() != shownExtent) refresh();
        });
    }

    void refresh() override {
        shownExtent = extent();
        selectTab("tab", mode);
        child<Button>("tab2")->setText("装备库(" + std::to_string(GetItemMgr().getCanEquipeItems().size()) + ")");
        child<Button>("action")->setText(mode == BAG ? "批量分解" : "一键装备");
        child("actionPoint")->visible = mode == COLUMNS && !buildAutoEquipPlan().empty();
        child("columns")->visible = mode == COLUMNS;
        child("bag")->visible = mode == BAG;
        if (mode == BAG) showBag();
        else showColumns();
        showBehind(*child("smithy"), *child<TableView>(mode == BAG ? "pieces" : "columns"));
        child("smithy")->visible &= mode == COLUMNS || !free.empty();
    }

    void showTab(Mode chosen) {
        mode = chosen;
        refresh();
    }

    // Returns the button of a slot; null while its row can't be seen.
    std::shared_ptr<Button> slotButton(ColumnSlot at) const {
        auto row = mode == COLUMNS ? child<TableView>("columns")->shown(int(at.column - COLUMN_KEY)) : nullptr;
        return row ? row->child<Button>("slot" + std::to_string(at.slot)) : nullptr;
    }

    void tapSlot(ColumnSlot at) {
        if (GetItemGroupMgr().pieceIn(at)) showAttributeLayer(at);
        else if (wearable.contains(at.slot)) showEquipeList(at);
    }

    void doAutoEquip() {
        if (std::ranges::none_of(GetItemGroupMgr().units, [](auto& column) { return column.second.CardID != 0; }))
            return showTip("至少绑定一个英雄");
        plan = buildAutoEquipPlan();
        if (plan.empty()) return showTip("已经是最佳配置");
        GetItemGroupMgr().AutoEquipe(plan);
    }

private:
    static int64_t places() { return GetBasicInfo().unit.ItemPackageNum; }
    // Returns the number of places in the bag, and the numbers of all equipment columns and of the usable ones. The
    // screen compares them with the earlier numbers, because the player's record also changes with every gold coin.
    static std::array<int64_t, 3> extent() {
        const auto columns = GetItemGroupMgr().GetMaxItemGroupNum();
        return {places(), columns.all, columns.usable};
    }

    void opened() override { letFightTakeTouches(false); }
    void closed() override {
        letFightTakeTouches(true);
        closeView<FreePieceTip>();
    }
    static void letFightTakeTouches(bool may) {
        if (gWorldData) gWorldData->setAllMenuEnable(may);
    }

    // ---- The heroes' columns

    void showColumns() {
        wearable = freePieces();
        showRows("columns", size_t(GetItemGroupMgr().GetMaxItemGroupNum().all), &EquipmentView::fillColumn);
    }

    void fillColumn(Node& row, int number) {
        const auto columns = GetItemGroupMgr().GetMaxItemGroupNum();
        const bool locked = number > columns.usable;
        showColumn(*row.child("column"), COLUMN_KEY + number, wearable);
        row.child("slots")->visible = !locked && number != expandedColumn;
        row.child<Label>("locked")->set(
            locked ? "通关征战第" + std::to_string(columnOpensAt(number)) + "关可开启装备栏位" : "");
        row.child("others")->visible = number == expandedColumn;
        for (int entry = 1; number == expandedColumn && entry < EQUIP_COLUMNS; ++entry) {
            const int other = otherColumn(number, entry);
            auto button = row.child("other" + std::to_string(entry));
            button->visible = other <= columns.all;
            button->child<Label>("place")->set("位置" + std::to_string(other));
            showColumnHero(*button->child<Plate>("face"), COLUMN_KEY + other);
        }
    }

    // Returns the column that an entry in the panel of `column` stands for. The panel lists all other columns.
    static int otherColumn(int column, int entry) { return entry < column ? entry : entry + 1; }

    void expand(int column) {
        expandedColumn = column;
        refresh();
    }

    void equipped() {
        playEffect("equip");
        for (auto& [piece, into] : plan)
            if (auto button = slotButton(into)) celebrate(*button->child("plate"));
    }

    // ---- The list of pieces that no hero wears

    void showBag() {
        const std::string all =
            std::to_string(GetItemMgr().getCanEquipeItems().size()) + "/" + std::to_string(places());
        child<Button>("filter1")->setText("全部" + all);
        for (int slot = 1; slot <= EQUIP_SLOTS; ++slot)
            child<Button>("filter" + std::to_string(slot + 1))
                ->setText(slotName(slot) + std::to_string(GetItemMgr().getCanEquipeItems(slot).size()));
        selectTab("filter", filter + 1);
        child("morePlaces")->visible = places() < MOST_BAG_PLACES;
        free = GetItemMgr().getCanEquipeItems(filter);
        child("none")->visible = free.empty();
        showRows("pieces", free.size(), [this](Node& cell, int number) {
            const int64_t piece = free[size_t(number - 1)];
            const auto tip = findView<FreePieceTip>();
            cell.child("chosen")->visible = tip && tip->piece == piece;
            showPiece(*cell.child<Plate>("plate"), piece);
        });
    }

    void filterBy(int slot) {
        if (std::exchange(filter, slot) != slot) child<TableView>("pieces")->scrollTo({});
        refresh();
    }

    void tapFreePiece(int cell) {
        openView<FreePieceTip>(free.at(size_t(cell - 1)), whileOpen(&View::refresh));
        refresh();
    }

    void buyPlaces() {
        if (!GetBasicInfo().hasGold(MANY_PLACES.price)) return showTip("钻石数量不足");
        ShowGoldCostTip("是否花费钻石增加" + std::to_string(MANY_PLACES.places) + "个装备库位置？", MANY_PLACES.price,
                        {}, [] { GetItemGroupMgr().BuyItemPackageNum(); });
    }

    Mode mode = COLUMNS;
    std::array<int64_t, 3> shownExtent{};
    FreePieces wearable;           // free pieces when the columns were last shown
    std::vector<Outfitting> plan;  // the changes of equipment that were last sent to the server
    int expandedColumn = 0;        // the column whose hero can be exchanged; 0 for none
    int filter = 0;                // the slot whose free pieces are listed; 0 for all
    std::vector<int64_t> free;
};

}  // namespace

NodePtr ItemLayer_init(const NodePtr& parent) { return parent->add(make<EquipmentView>()); }

bool equipmentIsOpen() { return findView<EquipmentView>() != nullptr; }

void refreshEquipmentLayer() {
    if (auto view = findView<EquipmentView>()) view->refresh();
}

void showEquipmentColumns() {
    if (auto view = findView<EquipmentView>()) view->showTab(EquipmentView::COLUMNS);
}

// Opens the window in which pieces are taken apart. It opens over the present screen if the equipment tab can't be
// opened, as in the town and at the beginning of the guide, or if a window stands over the main screen. The player
// returns to that window.
void goToDecompose() {
    const auto screen = SMGui01_Table->gameLayer.lock();
    const bool tabOpens = screen && !isCovered(*screen) && !isFightingBoss() && whyEquipmentIsShut().empty();
    if (tabOpens && openMainTab(TAB_ITEMS)) findView<EquipmentView>()->showTab(EquipmentView::BAG);
    showDecomposeLayer();
}

std::optional<EquipmentAnchor> getEquipItemMenuPoint() {
    auto view = findView<EquipmentView>();
    auto button = view ? view->slotButton(FIRST_SLOT) : nullptr;
    if (!button) return {};
    return {{button, view->whileOpen([shown = view.get()] { shown->tapSlot(FIRST_SLOT); })}};
}

std::optional<EquipmentAnchor> getAutoEquipMenuPoint() {
    auto view = findView<EquipmentView>();
    if (!view) return {};
    return {{view->child<Button>("action"), view->whileOpen(&EquipmentView::doAutoEquip)}};
}

static void offerToDecompose() {
    if (EnterTip || equipmentIsOpen()) return;
    showEnterTip("装备数量达到上限，无法继续获得装备，是否前往分解？", {}, goToDecompose, EnterTipMode_Defualt, 0,
                 MENU_PRIORITY - 2);
}

void loadEquipmentLayer() {
    equipmentIsFull = offerToDecompose;
    auto bindSlotOpener = [](const char* name, void (*open)(ColumnSlot)) {
        bindOpener(name, [open](const Words& values) {
            open({wordNumber(values, 1, FIRST_SLOT.column),
                  int(std::clamp<int64_t>(wordNumber(values, 2), 1, EQUIP_SLOTS))});
        });
    };
    bindOpener("ItemLayer_init", [](const Words&) { openMainTab(TAB_ITEMS); });
    bindOpener("showDecomposeLayer", [](const Words&) { showDecomposeLayer(); });
    bindSlotOpener("showEquipeList", showEquipeList);
    bindSlotOpener("showAttributeLayer", showAttributeLayer);
    bindSlotOpener("showSlotStrengthenLayer", showSlotStrengthenLayer);
}
