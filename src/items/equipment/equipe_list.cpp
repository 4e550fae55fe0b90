#include "items/equipment/equipe_list.h"

#include "engine/audio.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "items/equipment/attribute_layer.h"
#include "items/equipment/item_group_mgr.h"
#include "items/equipment/strengthen_layer.h"
#include "items/item_looks.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace {

class EquipeListView : public View {
public:
    explicit EquipeListView(ColumnSlot target) : View("SMGui08.11", "SMGui08.11"), target(target) {
        on("tapWorn", [this] {
            wornTip = !wornTip;
            refresh();
        });
        onRow("tapPiece", &EquipeListView::tapPiece);
        onRow("equip", &EquipeListView::equip);
        fill(EquipeCallBack, &EquipeListView::equipped);
        watch(GetItemMgr());
    }

    // Updates the list of pieces that the player can put into the slot. If the slot already has a piece, the list
    // includes the pieces in other columns.
    void refresh() override {
        auto offered =
            worn() ? GetItemMgr().getAllItemsWithType(target.slot) : GetItemMgr().getCanEquipeItems(target.slot);
        std::erase(offered, worn());
        updateInPlace(pieces, offered);
        showHead();
        child("none")->visible = pieces.empty();
        fitTable(*child("body"), *child<TableView>("pieces"), std::clamp(double(pieces.size()), 1., 4.4) * 47);
        showRows("pieces", pieces.size(), &EquipeListView::fillPiece);
        showTipOf("tappedTip", tapped);
        showTipOf("wornTip", wornTip ? worn() : 0);
        child("tappedTip")->position.x = worn() ? 3 : 82;
    }

    void equip(int row) { GetItemGroupMgr().Equipe(target, pieces.at(size_t(row - 1))); }

private:
    int64_t worn() const { return GetItemGroupMgr().pieceIn(target); }

    static std::string heroName(int64_t uuid) {
        const CardRecord* hero = GetCardMgr().getUnit(uuid);
        return hero ? Repository.Card[hero->DataID]->Name : "";
    }

    void describe(Node& node, int64_t piece, const char* aptitude) {
        auto item = GetItemMgr().getItemRow(piece);
        writeInQuality(*node.child<Label>("name"), item->Name, item->Quality);
        writeInQuality(*node.child<Label>("aptitude"), aptitude + std::to_string(item->Qualifications), item->Quality);
        node.child<Label>("fight")->set(fightText(piece, shownLevel(target)));
    }

    void showHead() {
        auto head = child("top");
        showSlot(*head->child<Plate>("plate"), target);
        head->child<Label>("hero")->set(heroName(GetItemGroupMgr().column(target.column).CardID));
        head->child<Label>("slotLevel")->set("强化等级:" + std::to_string(shownLevel(target)));
        if (worn()) return describe(*head, worn(), "资质：");
        head->child<Label>("name")->set(slotName(target.slot));
        head->child<Label>("aptitude")->set("尚未装备");
    }

    void fillPiece(Node& row, int number) {
        const int64_t piece = pieces[size_t(number - 1)], level = shownLevel(target);
        const std::string holder = heroName(GetItemMgr().getItemOnwerCard(piece));
        showPiece(*row.child<Plate>("plate"), piece, level);
        describe(row, piece, "资质");
        row.child<Button>("row")->selected = piece == tapped;
        if (worn())
            row.child<Label>("fight")->set("战力 [grey]" + std::to_string(GetItemMgr().getItemFight(worn(), level)) +
                                           " →[/] " + std::to_string(GetItemMgr().getItemFight(piece, level)));
        row.child<Label>("holder")->set(holder);
        row.child("better")->visible =
            holder.empty() && GetItemMgr().getItemWorth(piece, level) > GetItemMgr().getItemWorth(worn(), level);
    }

    // Both tooltips show the stats at this slot's level, so that players can compare them.
    void showTipOf(const char* tip, int64_t piece) {
        child(tip)->visible = piece;
        if (piece) showEquipeDetailTip(*child(tip), piece, shownLevel(target));
    }

    void tapPiece(int row) {
        const int64_t piece = pieces.at(size_t(row - 1));
        tapped = tapped == piece ? 0 : piece;
        wornTip = tapped;
        refresh();
    }

    void equipped() {
        playEffect("equip");
        close();
        refreshAttributeLayer(target);
        refreshStrengthenLayer(target);
    }

    const ColumnSlot target;
    std::vector<int64_t> pieces;
    int64_t tapped = 0;  // the piece whose tooltip is open
    bool wornTip = false;
};

}  // namespace

void showEquipeList(ColumnSlot at) { openView<EquipeListView>(at); }

std::optional<EquipmentAnchor> getChangeEquipmentMenuPoint() {
    auto view = findView<EquipeListView>();
    auto row = view ? view->child<TableView>("pieces")->shown(1) : nullptr;
    if (!row) return {};
    return {{row->child<Button>("equip"), view->whileOpen([list = view.get()] { list->equip(1); })}};
}
