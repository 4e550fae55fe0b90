// Drops and packages: what a screen shows beforehand, and what the server gives.
#pragma once

#include <random>

#include "runtime/repository.h"
#include "runtime/reward_table.h"

enum DropItemType {
    DROP_HERO = 1,
    DROP_EQUIPMENT,
    DROP_GOODS,
    DROP_MONEY,
    DROP_GOLD,
    DROP_PACKAGE,
    DROP_MARCH_COIN,
    DROP_PVP_COIN = 9
};

struct DropItem {
    int type = 0, id = 0, count = 0;
    bool operator==(const DropItem&) const = default;
};
Reward rewardOf(const DropItem& item);

struct DropPreview {
    std::map<int, std::vector<DropItem>> byType;  // each id once, counts summed; goods are always there, empty or not
    std::vector<DropItem> flat;                   // line by line
};

// What the drops can give, by their lines' `Sort`, in their smallest amounts. A line that names a pool shows one thing
// of it, drawn at random, so two previews may differ.
DropPreview GetAllItemsWithDropID(const std::vector<int64_t>& drops);

// One line of a package, drawn by its weight; none from an empty one.
const ItemPkgRow* drawPackageLine(int64_t package, std::mt19937& random);

// What the drop really gives: every line with its own chance, pools resolved, amounts drawn evenly.
std::vector<Reward> rollDrop(int64_t drop, std::mt19937& random);
// One prize of a chest (packages 4001, 4002 …).
std::optional<Reward> rollChest(int64_t package, std::mt19937& random);
