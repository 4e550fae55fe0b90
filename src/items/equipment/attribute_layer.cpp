#include "items/equipment/attribute_layer.h"

#include "dialogs/stat_lists.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "items/equipment/equipe_list.h"
#include "items/equipment/equipment_plans.h"
#include "items/equipment/strengthen_layer.h"
#include "items/item_looks.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "quests/guide/gates.h"
#include "runtime/user_default.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/modal.h"
#include "ui/toast.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace {

void showNameAndAptitude(Node& node, int64_t piece, const std::string& name) {
    auto item = GetItemMgr().getItemRow(piece);
    writeInQuality(*node.child<Label>("name"), name, item->Quality);
    writeInQuality(*node.child<Label>("aptitude"), "资质:" + std::to_string(item->Qualifications), item->Quality);
}

// The list of stats that refining can give.
class RefineListView : public View {
public:
    explicit RefineListView(int64_t piece) : View("SMGui08.07", "SMGui08.07") {
        showPiece(*child<Plate>("plate"), piece);
        showNameAndAptitude(*this, piece, GetItemMgr().getItemRow(piece)->Name);
        showLines(*this, "range", GetItemMgr().getItemCanRefineAllStats(piece), [](Node& line, const RolledStat& stat) {
            line.child<Label>("text")->set(stat.name + ":" + rangeText(stat));
        });
        fitLines(*child("body"));
    }

private:
    void opened() override { touchModulLayer(shared_from_this(), whileOpen(&View::close)); }
};

class AttributeView : public View {
public:
    explicit AttributeView(ColumnSlot at) : View("SMGui08.05", "SMGui08.05"), shown(at) {
        on("tapSlot", [this](int slot) { turnTo({shown.column, slot}); });
        on("SMGui0805_02", [this] { step(-1); });
        on("SMGui0805_03", [this] { step(1); });
        on("changePiece", [this] { showEquipeList(shown); });
        on("strengthen", &AttributeView::strengthen);
        on("toggleLock", &AttributeView::toggleLock);
        on("showRanges", [this] { openView<RefineListView>(piece); });
        on("refine", &AttributeView::refine);
        fill(RefineCallBack, &AttributeView::refined);
        watch(GetItemMgr());
        watch(GetItemGroupMgr());
        watch(GetPackageMgr(), &AttributeView::showPrice);
        watch(GetBasicInfo(), &AttributeView::showPrice);
    }

    void refresh() override {
        if (flashing) return;
        if (std::exchange(piece, GetItemGroupMgr().pieceIn(shown)) != piece) refineLocks.clear(), locksStay = false;
        const FreePieces free = freePieces();
        const int64_t level = shownLevel(shown);
        showColumn(*child("column"), shown.column, free, shown.slot);
        child("left")->visible = neighbour(-1).has_value();
        child("right")->visible = neighbour(1).has_value();

        auto head = child("piece");
        showSlot(*head->child<Plate>("plate"), shown);
        showNameAndAptitude(*head, piece, slotTitle(shown));
        head->child<Label>("fight")->set(fightText(piece, level));
        child("changePoint")->visible = betterPiece(shown, free) != 0;
        child("shut")->visible = !whyStrengtheningIsShut().empty();

        showLines(*this, "base", statGrowth(piece, 0, level), [](Node& line, const StatGrowth& stat) {
            line.child<Label>("name")->set(stat.name);
            line.child<Label>("value")->set(statText(stat.key, stat.value));
            line.child<Label>("more")->set("+" + statText(stat.key, stat.more) + "(强化)");
        });
        writeInQuality(*child<Label>("bonus"), bonusText(piece), GetItemMgr().getItemRow(piece)->Quality);
        showRefining();
        showSuit();
        fitLines(*child("body"));
    }

    void turnTo(ColumnSlot at) {
        if (!GetItemGroupMgr().pieceIn(at)) return showEquipeList(at);
        shown = at;
        refresh();
    }

    void strengthen() {
        if (refused(whyStrengtheningIsShut())) return;
        showSlotStrengthenLayer(shown);
    }

private:
    // Returns the first slot with a piece in the next column to the left or to the right. Skips columns without a hero
    // or without pieces.
    std::optional<ColumnSlot> neighbour(int direction) const {
        const itemGroupMgr& columns = GetItemGroupMgr();
        const int64_t last = COLUMN_KEY + columns.GetMaxItemGroupNum().usable;
        for (int64_t column = shown.column + direction; column > COLUMN_KEY && column <= last; column += direction)
            for (int slot = 1; columns.column(column).CardID && slot <= EQUIP_SLOTS; ++slot)
                if (columns.pieceIn({column, slot})) return ColumnSlot{column, slot};
        return {};
    }

    void step(int direction) {
        if (const auto next = neighbour(direction)) turnTo(*next);
    }

    // Shows a suit's bonus for a number of pieces, such as "两件：攻击+6300".
    static void showSuitBonus(Label& line, const char* pieces, int stats, bool counts) {
        std::string words = pieces;
        for (auto& stat : GetStatsValTab(stats)) words += "  " + stat.name + "+" + stat.val;
        line.set(words);
        line.colour = colourOf(counts ? "jade" : "grey");
    }

    void showSuit() {
        const auto suit = GetItemMgr().getItemSuitData(piece);
        auto section = child("suit");
        section->visible = suit.has_value();
        if (!suit) return;
        const int worn = GetItemMgr().getItemSuitSatisfiedNum(piece);
        section->child<Label>("name")->set(suit->name + " " + std::to_string(worn) + "/4");
        showSuitBonus(*section->child<Label>("bonus1"), "两件", suit->Stats1, worn >= 2 && worn < EQUIP_SLOTS);
        showSuitBonus(*section->child<Label>("bonus2"), "四件", suit->Stats2, worn == EQUIP_SLOTS);
        for (int slot = 1; slot <= EQUIP_SLOTS; ++slot) {
            auto item = Repository.Item[suit->allSuitDataID[size_t(slot - 1)]];
            const bool isWorn =
                GetItemMgr().getItemRow(GetItemGroupMgr().pieceIn({shown.column, slot}))->ID == item->ID;
            auto part = section->child("part" + std::to_string(slot));
            auto plate = part->child<Plate>("plate");
            plate->show(item->Icon, item->Quality);
            plate->opacity = isWorn ? 1 : .35;
            part->child<Label>("title")->set(item->Name);
            part->child<Label>("stars")->set(std::to_string(item->Star) + "星");
            part->child<Label>("title")->colour = colourOf(isWorn ? "jade" : "grey");
        }
    }

    // ---- Refining a piece's random stats

    int refineRows() const { return GetItemMgr().getItemCanRefineStatsNum(piece); }
    bool isLocked(int row) const { return std::ranges::count(refineLocks, row); }
    RefinePrice price() const { return refinePrice(*GetItemMgr().getItemRefine(piece), refineLocks.size()); }

    void showRefining() {
        const auto stats = GetItemMgr().getItemRefineStats(piece);
        child("refineHead")->visible = child("refinePrice")->visible = refineRows() > 0;
        child("unrefined")->visible = refineRows() > 0 && stats.empty();
        child("unrefined")->child<Label>("text")->set("尚未洗练，可洗出" + std::to_string(refineRows()) + "条随机属性");
        for (int row = 1; auto line = find("refined" + std::to_string(row)); ++row) {
            line->visible = stats.contains(row);
            if (!line->visible) continue;
            const RolledStat& stat = stats.at(row);
            line->child<Label>("name")->set(stat.name);
            line->child<Label>("value")->set(statText(stat.key, stat.val));
            line->child<Label>("range")->set(rangeText(stat));
            line->child<Sprite>("padlock")->show(isLocked(row) ? "SMGUI08_32.png" : "SMGUI08_33.png");
        }
        showPrice();
    }

    void showPrice() {
        const auto [stones, money] = price();
        const int64_t held = heldGoods(REFINE_STONE);
        showGoods(*child<Plate>("stone"), REFINE_STONE);
        child<Label>("stones")->set(std::to_string(held) + "/" + std::to_string(stones));
        child<Label>("stones")->colour = colourOf(held >= stones ? "ink" : "red");
        child<Label>("coins")->set(currencyText(money));
        child<Label>("coins")->colour = colourOf(GetBasicInfo().hasMoney(money) ? "ink" : "red");
    }

    void toggleLock(int row) {
        if (isLocked(row)) std::erase(refineLocks, row);
        else if (int(refineLocks.size()) + 1 >= refineRows()) return showTip("需要有一条属性处于非锁定状态");
        else refineLocks.push_back(row);
        showRefining();
    }

    // The name of the setting that lists the rows that this piece's last refining has kept, such as "13" for rows 1 and
    // 3. The list is stored, because a good value can take days of refining, and the player closes the window
    // meanwhile.
    std::string keptRowsKey() const { return std::to_string(piece) + "_keptRefineRows"; }

    // Asks first if a row would change that the last refining has kept, because the locks open after each refining.
    // Cancel locks these rows again. From then on the locks stay as the player sets them, and nothing asks any more.
    void refine() {
        const auto [stones, money] = price();
        if (!GetBasicInfo().hasMoney(money) || heldGoods(REFINE_STONE) < stones) return showTip("金币或洗练石不足");
        std::string unlocked = LuaUserDefault.getStringForKey(keptRowsKey());
        std::erase_if(unlocked, [this](char row) { return isLocked(row - '0'); });
        if (unlocked.empty() || locksStay) return sendRefine();
        auto lockAgain = [this, unlocked] {
            locksStay = true;
            for (char row : unlocked) toggleLock(row - '0');
        };
        showEnterTip("上次锁定的属性已解锁，这次也会改变。\n您确定要洗练吗？取消则重新锁定。", whileOpen(lockAgain),
                     whileOpen(&AttributeView::sendRefine));
    }

    void sendRefine() {
        std::string kept;
        for (int row : refineLocks) kept += std::to_string(row);
        LuaUserDefault.setStringForKey(keptRowsKey(), kept);
        LuaUserDefault.flush();
        GetItemMgr().Refine(piece, refineLocks);
    }

    // Highlights the old values of the rows that were refined, and then shows the new ones.
    void refined() {
        constexpr double SECONDS = 22. / 30;
        playEffect("refine");
        for (int row = 1; row <= refineRows(); ++row)
            if (auto flash = child("refined" + std::to_string(row))->child("flash"); !isLocked(row))
                flash->run(sequence({fadeTo(SECONDS, 1), fadeTo(.4, 0)}));
        if (!locksStay) refineLocks.clear();
        flashing = true;
        coverFor(*this, SECONDS, [this] {
            flashing = false;
            refresh();
            celebrate(*child("piece")->child("plate"));
        });
    }

    ColumnSlot shown;
    int64_t piece = 0;
    std::vector<int> refineLocks;  // locked rows, which the next refining keeps
    bool locksStay = false;        // true after the player has wanted the locks of the last refining back
    bool flashing = false;
};

}  // namespace

void showAttributeLayer(ColumnSlot at) {
    if (!GetItemGroupMgr().pieceIn(at)) showEquipeList(at);
    else if (!findView<AttributeView>()) openView<AttributeView>(at);
}

void refreshAttributeLayer(ColumnSlot at) {
    if (auto view = findView<AttributeView>()) view->turnTo(at);
}

std::optional<EquipmentAnchor> getEquipLevelupMenuPoint() {
    auto view = findView<AttributeView>();
    if (!view) return {};
    return {{view->child<Button>("strengthen"), [] { showSlotStrengthenLayer(FIRST_SLOT); }}};
}
