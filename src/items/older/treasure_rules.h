// The prices of treasures in use, for client and server. Level and grade belong to the place, not to the treasure.
#pragma once

#include "items/older/piece_rules.h"
#include "profile/cooldown_record.h"
#include "profile/event_flags.h"

constexpr int64_t TOP_TREASURE_LEVEL = 100, MOST_TREASURE_PLACES = 6;
constexpr int64_t NO_TREASURE_PLACE = 1;  // the result code if a player doesn't have the place

// True if the place needs a new grade before its next level, which is the case at each tenth level.
inline bool treasureNeedsGrade(const CooldownRecord& place) {
    const int64_t level = place.Flag[TREASURE_LEVEL];
    return level % 10 == 0 && place.Flag[TREASURE_GRADE] < level / 10;
}

inline bool treasureAtTop(const CooldownRecord& place) {
    return place.Flag[TREASURE_LEVEL] >= TOP_TREASURE_LEVEL && !treasureNeedsGrade(place);
}

// The price for improving a place for treasures: of its next grade if one is needed, else of its next level.
inline ForgePrice treasurePrice(const CooldownRecord& place) {
    if (treasureNeedsGrade(place)) {
        auto row = Repository.Expend[place.Flag[TREASURE_GRADE]];
        return {row->Money[3], {{row->GoodsID[5], row->Number[5]}}};
    }
    auto row = Repository.Expend[place.Flag[TREASURE_LEVEL]];
    ForgePrice price{row->Money[2], {}};
    for (size_t i = 2; i <= 4; ++i) price.materials.push_back({row->GoodsID[i], row->Number[i]});
    return price;
}
