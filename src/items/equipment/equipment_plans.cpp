#include "items/equipment/equipment_plans.h"

#include "items/equipment/item_mgr.h"
#include "items/package_mgr.h"

FreePieces freePieces() {
    FreePieces free;
    for (int slot = 1; slot <= EQUIP_SLOTS; ++slot)
        if (auto pieces = GetItemMgr().getCanEquipeItems(slot); !pieces.empty()) free[slot] = std::move(pieces);
    return free;
}

int64_t betterPiece(ColumnSlot at, const FreePieces& free) {
    const auto candidates = free.find(at.slot);
    if (candidates == free.end() || candidates->second.empty()) return 0;
    const int64_t worn = GetItemGroupMgr().pieceIn(at), level = GetItemGroupMgr().GetItemLv(at).level;
    auto worth = [level](int64_t piece) { return GetItemMgr().getItemWorth(piece, level); };
    const int64_t best = std::ranges::max(candidates->second, {}, worth);
    return !worn || worth(worn) < worth(best) ? best : 0;
}

std::vector<Outfitting> buildAutoEquipPlan() {
    FreePieces free = freePieces();
    std::vector<Outfitting> plan;
    for (int column = 1; column <= GetItemGroupMgr().GetMaxItemGroupNum().usable; ++column)
        for (auto& [slot, candidates] : free) {
            const ColumnSlot at{COLUMN_KEY + column, slot};
            const int64_t better = betterPiece(at, free);
            if (!better) continue;
            plan.push_back({better, at});
            std::erase(candidates, better);
            if (const int64_t worn = GetItemGroupMgr().pieceIn(at)) candidates.push_back(worn);
        }
    return plan;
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
