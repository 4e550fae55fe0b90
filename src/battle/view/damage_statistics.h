// The window that compares the damage of each kind of fighter on both sides.
#pragma once

#include "battle/rules/world.h"

struct DamageColumn {
    struct Row {
        int DataID;
        int64_t Demage;
        bool operator==(const Row&) const = default;
    };
    std::vector<Row> rows;  // sorted by damage, the highest first; fighters of one kind share a row
    int64_t TotalDemage = 0;
};
DamageColumn damageColumn(const GameScene& world, int side);

void gui26Init(const GameScene& world);
