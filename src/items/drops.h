// Drops and packages: previews for the screens, and the real contents that the server draws.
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
    // The possible contents by type. Each id is listed once, with its total count. There is always an entry for goods,
    // which may be empty.
    std::map<int, std::vector<DropItem>> byType;
    std::vector<DropItem> flat;  // all possible contents in one list, with an entry for each line of the table
};

// Returns the possible contents of drops, sorted by `Sort`, with the smallest amounts. Some lines name a pool, from
// which one thing is drawn at random, so two previews may differ.
DropPreview GetAllItemsWithDropID(const std::vector<int64_t>& drops);

// Draws a random entry from a package of rewards, by weight. Returns null if the package is empty.
const ItemPkgRow* drawPackageLine(int64_t package, std::mt19937& random);

// Draws the contents of a drop. Each line has its own chance, pools are resolved, and amounts are random within their
// range.
std::vector<Reward> rollDrop(int64_t drop, std::mt19937& random);
// Draws one reward from a chest (packages 4001, 4002 …).
std::optional<Reward> rollChest(int64_t package, std::mt19937& random);
