#include "items/drops.h"

#include "runtime/chance.h"

Reward rewardOf(const DropItem& item) {
    switch (item.type) {
        case DROP_MONEY:
            return {MONEY, item.count};
        case DROP_GOLD:
            return {GOLD, item.count};
        case DROP_MARCH_COIN:
            return {MARCH_COIN, item.count};
        case DROP_PVP_COIN:
            return {PVP_COIN, item.count};
        case DROP_EQUIPMENT:
            // The reward names its kind, because the ids of the town's equipment overlap with those of the match-3
            // mode's props.
            return {EQUIP, item.id, item.count};
    }
    return {item.id, item.count};
}

const ItemPkgRow* drawPackageLine(int64_t package, std::mt19937& random) {
    auto pool = Repository.ItemPkg[package];
    if (pool->totalRate <= 0) return nullptr;
    double pick = std::uniform_real_distribution<>(0, pool->totalRate)(random);
    const ItemPkgRow* last = nullptr;
    for (const ItemPkgRow& line : pool->rows) {
        if (line.ItemRate <= 0) continue;
        last = &line;
        if ((pick -= line.ItemRate) < 0) break;
    }
    return last;
}

DropPreview GetAllItemsWithDropID(const std::vector<int64_t>& drops) {
    DropPreview preview;
    preview.byType[DROP_GOODS];
    for (int64_t drop : drops) {
        auto package = Repository.ItemPkg[Repository.Drop[drop]->ItemPkgID];
        std::vector<const ItemPkgRow*> lines;
        for (const ItemPkgRow& line : package->rows)
            if (line.Sort != -1) lines.push_back(&line);
        std::stable_sort(lines.begin(), lines.end(), [](auto* a, auto* b) { return a->Sort < b->Sort; });
        for (const ItemPkgRow* line : lines) {
            if (line->ItemType == DROP_PACKAGE) line = drawPackageLine(line->ItemID, clientChance);
            if (!line) continue;
            DropItem item{line->ItemType, line->ItemID, line->MinCount};
            preview.flat.push_back(item);
            auto& same = preview.byType[item.type];
            auto found =
                std::find_if(same.begin(), same.end(), [&](const DropItem& other) { return other.id == item.id; });
            if (found == same.end()) same.push_back(item);
            else found->count += item.count;
        }
    }
    return preview;
}

static std::optional<Reward> rollLine(const ItemPkgRow* line, std::mt19937& random) {
    if (line && line->ItemType == DROP_PACKAGE) line = drawPackageLine(line->ItemID, random);
    if (!line) return {};
    int count = std::uniform_int_distribution<>(line->MinCount, std::max(line->MinCount, line->MaxCount))(random);
    const Reward reward = rewardOf({line->ItemType, line->ItemID, count});
    return reward.kind == NOTHING ? std::nullopt : std::optional(reward);
}

std::vector<Reward> rollDrop(int64_t drop, std::mt19937& random) {
    std::vector<Reward> rewards;
    for (const ItemPkgRow& line : Repository.ItemPkg[Repository.Drop[drop]->ItemPkgID]->rows) {
        double chance = line.ItemRate == 0 ? 100 : line.ItemRate;
        if (std::uniform_real_distribution<>(0, 100)(random) >= chance) continue;
        if (auto reward = rollLine(&line, random)) rewards.push_back(std::move(*reward));
    }
    return rewards;
}

std::optional<Reward> rollChest(int64_t package, std::mt19937& random) {
    return rollLine(drawPackageLine(package, random), random);
}
