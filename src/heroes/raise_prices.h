// What it costs to raise a hero, for screens and the server.
#pragma once

#include "heroes/hero_constants.h"
#include "profile/basic_record.h"
#include "quests/guide/guide_steps.h"
#include "runtime/coin.h"
#include "runtime/repository.h"

// Heroes of stars 4 to 6 have columns of their own.
constexpr size_t priceColumn(int star) { return star >= 4 ? 1 : 0; }

// Medals for `count` levels from `level` on.
inline int64_t getLevelupCost(int star, int64_t level, int64_t count) {
    int64_t medals = 0;
    for (int64_t next = level + 1; next <= level + count; ++next)
        medals += Repository.Expend[next]->MedalExpend[priceColumn(star)];
    return medals;
}

constexpr int64_t EXPERIENCE_A_MEDAL = 10;  // for pills that are used in the bag

// Idle gold for temporary levels, which a return to the city takes away.
inline coin getTempLevelupCost(int star, int64_t level, int64_t count) {
    coin price;
    for (int64_t next = level + 1; next <= level + count; ++next)
        price.addCoin(coin::create(Repository.Expend[next]->CardExpend[priceColumn(star)], 3));
    return price;
}

constexpr int SKILL_BOOK = 520002;
// Books for the stunt's next levels; 0 at the top.
inline int64_t skillBooks(int64_t level, int64_t count = 1) {
    int64_t books = 0;
    for (int64_t from = level; from < level + count; ++from) books += Repository.Expend[from]->Number[6];
    return books;
}

// The dragon soul's next level and grade cost nothing while a lesson waits for them, whichever they are: it can have
// been raised before. That grade is also sure to succeed. In the older lessons the soul begins at level 0.
constexpr bool soulLevelIsFree(const BasicRecord& player, int64_t level) {
    return level == 0 || player.RookieStep == STEP_SOUL_LEVEL;
}
constexpr int64_t EnsignMaxGrade = 20;
constexpr bool soulGradeIsFree(const BasicRecord& player) { return player.RookieStep == STEP_SOUL_ADVANCE; }

// Percent that a hero's medal level takes off the price of his next star.
constexpr int64_t starUpDiscount(int64_t level) {
    if (level > 200) return 35;
    if (level > 150) return 15 + (level - 150) / 10 * 4;
    if (level > 100) return 5 + (level - 100) / 10 * 2;
    return level >= 60 ? level / 10 - 5 : 0;
}
// Stars come in two families, 1 to 3 and 4 to 6, and no hero leaves his.
inline bool isTopStar(int64_t dataId) { return getCardStar(dataId) % 3 == 0; }
// Diamonds.
inline int64_t starUpPrice(int64_t dataId, int64_t level) {
    auto row = Repository.Star[dataId];
    const int64_t price = row && row->Gold > 0 ? row->Gold : 100;
    return price * (100 - starUpDiscount(level)) / 100;
}
