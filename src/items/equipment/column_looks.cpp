#include "items/equipment/column_looks.h"

#include "dialogs/stat_lists.h"
#include "engine/action.h"
#include "engine/effects.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/stat_sum.h"
#include "items/equipment/equipment_plans.h"
#include "items/equipment/strengthen_layer.h"
#include "items/item_looks.h"
#include "runtime/coin.h"
#include "runtime/text.h"
#include "ui/display.h"
#include "ui/window_fit.h"

// ---- Texts about pieces and their stats

const char* slotName(int slot) { return std::array{"武器", "头盔", "铠甲", "战靴"}.at(size_t(slot - 1)); }

std::string slotTitle(ColumnSlot at) {
    return GetItemMgr().getItemRow(GetItemGroupMgr().pieceIn(at))->Name + "［" + slotName(at.slot) + "］";
}

std::string fightText(int64_t piece, int64_t level) {
    return "战力 " + std::to_string(GetItemMgr().getItemFight(piece, level));
}

std::string statText(std::string_view key, double value) {
    return isRateStat(key) ? percentText(std::round(value)) : plainNumber(std::round(value * 10) / 10);
}

std::string rangeText(const RolledStat& stat) {
    return "(" + statText(stat.key, stat.min) + "-" + statText(stat.key, stat.max) + ")";
}

std::string bonusText(int64_t piece) {
    const RolledStat bonus = GetItemMgr().getSubclassAttribute(piece);
    return "品质加成:" + bonus.name + "＋" + statText(bonus.key, bonus.val) + rangeText(bonus);
}

std::string stoneText(int64_t goods) { return "经验＋" + std::to_string(EquipExpGoodsValue(goods)); }

std::vector<StatGrowth> statGrowth(int64_t piece, int64_t from, int64_t to) {
    const int64_t stats = GetItemMgr().getItemRow(piece)->StatsID;
    const auto before = GetStatsValTab(stats + from), after = GetStatsValTab(stats + to);
    std::vector<StatGrowth> growth;
    for (size_t i = 0; i < std::min(before.size(), after.size()); ++i)
        growth.push_back({before[i].key, before[i].name, before[i].amount, after[i].amount - before[i].amount});
    return growth;
}

// ---- Columns with their hero and pieces

int64_t shownLevel(ColumnSlot at) { return GetItemGroupMgr().GetItemLv(at, queuedExperience(at)).level; }

void showSlot(Plate& plate, ColumnSlot at) {
    const int64_t piece = GetItemGroupMgr().pieceIn(at);
    showPiece(plate, piece, shownLevel(at));
    if (!piece) plate.show("SMGUI08_" + std::to_string(21 + at.slot) + ".png");
}

static const CardRecord* heroOfColumn(int64_t column) {
    return GetCardMgr().getUnit(GetItemGroupMgr().column(column).CardID);
}

void showColumnHero(Plate& plate, int64_t column) {
    const CardRecord* hero = heroOfColumn(column);
    if (hero) plate.show(Repository.Card[hero->DataID]->Picture, getCardStar(hero->DataID));
    else plate.show("glyph:person", 1);
    plate.setStars(hero ? Repository.Card[hero->DataID]->Star : 0);
}

static void showColumnOwner(Node& node, const CardRecord& hero) {
    auto card = Repository.Card[hero.DataID];
    node.child<Sprite>("job")->show(getCardTypeFrame(card->CardType));
    node.child<Label>("name")->set(card->Name);
    auto advanced = node.child("advanced");
    advanced->visible = hero.Advanced != 0;
    advanced->child<Label>("text")->set("+" + std::to_string(hero.Advanced));
    const StatValues sum = GetCardMgr().GetCardStatus(hero.UUID);
    for (int n = 1; double value : {withPct(sum.Attack, sum.AttackPct), withPct(sum.Defence, sum.DefencePct),
                                    withPct(sum.MaxHP, sum.MaxHPPct), withPct(sum.MagicDefence, sum.MagicDefencePct)})
        node.child<Label>("stat" + std::to_string(n++))->set(coin::create(coinValue(value), 3).getcoinstring());
}

void showColumn(Node& node, int64_t column, const FreePieces& free, int chosenSlot) {
    const CardRecord* hero = heroOfColumn(column);
    node.child("hero")->visible = hero;
    node.child("nobody")->visible = !hero;
    node.child("slots")->opacity = hero ? 1 : .5;
    showColumnHero(*node.child<Plate>("face"), column);
    if (hero) showColumnOwner(node, *hero);
    for (int slot = 1; slot <= EQUIP_SLOTS; ++slot) {
        auto button = node.child("slot" + std::to_string(slot));
        showSlot(*button->child<Plate>("plate"), {column, slot});
        button->child("chosen")->visible = slot == chosenSlot;
        button->child("better")->visible = betterPiece({column, slot}, free) != 0;
    }
}

// ---- The tooltip of a piece

void showEquipeDetailTip(Node& tip, int64_t piece, int64_t level) {
    auto item = GetItemMgr().getItemRow(piece);
    showPiece(*tip.child<Plate>("plate"), piece, level);
    tip.child<Label>("name")->set(item->Name);
    tip.child("worn")->visible = GetItemMgr().getItemOwnerGroup(piece).has_value();
    tip.child<Label>("aptitude")->set("资质:" + std::to_string(item->Qualifications));
    tip.child<Label>("fight")->set(fightText(piece, level));
    tip.child<Label>("bonus")->set(bonusText(piece));
    for (const char* coloured : {"name", "bonus"}) SetQuaColor(*tip.child<Label>(coloured), item->Quality);
    showLines(tip, "base", statGrowth(piece, 0, level), [](Node& line, const StatGrowth& stat) {
        line.child<Label>("text")->set(stat.name + " " + statText(stat.key, stat.value) + " [#a2d261]+" +
                                       statText(stat.key, stat.more) + "(强化)[/]");
    });
    std::vector<RolledStat> refined;
    for (auto& [row, stat] : GetItemMgr().getItemRefineStats(piece)) refined.push_back(stat);
    showLines(tip, "refined", refined, [](Node& line, const RolledStat& stat) {
        line.child<Label>("text")->set(stat.name + " " + statText(stat.key, stat.val) + " " + rangeText(stat));
    });
    auto lines = tip.child("lines");
    tip.child("ground")->size.h = lines->position.y = closeUp(*lines);
}

void celebrate(Node& plate) {
    plate.stopActions();
    plate.run(sequence({scaleTo(.08, 1.25), ease(Ease::BackOut, scaleTo(.25, 1))}));
    auto sparks = plate.add(at(make<Particles>("sparks"), {plate.size.w / 2, plate.size.h / 2}), 2);
    sparks->run(sequence({delay(1), removeSelf()}));
}
