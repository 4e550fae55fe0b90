#include "items/equipment/equipment_plans.h"

#include "items/equipment/item_mgr.h"
#include "items/package_mgr.h"

std::vector<Outfitting> buildAutoEquipPlan() {
    const itemMgr& pieces = GetItemMgr();
    auto worth = [&](int64_t piece) { return piece ? pieces.getItemWorth(piece) : -1; };
    std::map<int, std::vector<int64_t>> free;
    for (int slot = 1; slot <= EQUIP_SLOTS; ++slot) free[slot] = pieces.getCanEquipeItems(slot);

    std::vector<Outfitting> plan;
    for (int column = 1; column <= GetItemGroupMgr().GetMaxItemGroupNum().usable; ++column)
        for (auto& [slot, candidates] : free) {
            const ColumnSlot at{COLUMN_KEY + column, slot};
            const int64_t worn = GetItemGroupMgr().pieceIn(at);
            if (candidates.empty() || worth(candidates.front()) <= worth(worn)) continue;
            plan.push_back({candidates.front(), at});
            candidates.erase(candidates.begin());
            if (worn) candidates.insert(std::ranges::lower_bound(candidates, worth(worn), std::greater(), worth), worn);
        }
    return plan;
}

bool betterPieceWaits(ColumnSlot at, const std::map<int, double>& best) {
    const int64_t worn = GetItemGroupMgr().pieceIn(at);
    return best.contains(at.slot) && (!worn || GetItemMgr().getItemWorth(worn, 1) < best.at(at.slot));
}

int64_t experienceIn(const Stones& stones) {
    int64_t experience = 0;
    for (auto [goods, count] : stones) experience += EquipExpGoodsValue(goods) * count;
    return experience;
}

std::optional<Stones> planStones(int64_t experience) {
    Stones plan;
    for (int64_t goods = EQUIP_STONE_FIRST; goods <= EQUIP_STONE_LAST && experience > 0; ++goods) {
        const int64_t each = EquipExpGoodsValue(goods),
                      taken = std::min(heldGoods(goods), (experience + each - 1) / each);
        if (taken > 0) plan[goods] = taken;
        experience -= taken * each;
    }
    return experience > 0 ? std::nullopt : std::optional(plan);
}

std::set<int64_t> selectDecomposeByFilter(const DecomposeFilter& filter) {
    std::set<int64_t> chosen;
    if (filter.qua.empty() && filter.star.empty()) return chosen;
    auto passes = [](const std::set<int>& wanted, int value) { return wanted.empty() || wanted.contains(value); };
    for (int64_t piece : GetItemMgr().getCanEquipeItems()) {
        auto item = GetItemMgr().getItemRow(piece);
        if (passes(filter.qua, item->Quality) && passes(filter.star, item->Star)) chosen.insert(piece);
    }
    return chosen;
}

Stones yieldOf(const std::set<int64_t>& pieces) {
    Stones stones;
    for (int64_t piece : pieces) {
        auto item = GetItemMgr().getItemRow(piece);
        if (EquipExpGoodsValue(item->DecomposeGoodsID) > 0) stones[item->DecomposeGoodsID] += item->DecomposeNumber;
    }
    return stones;
}
