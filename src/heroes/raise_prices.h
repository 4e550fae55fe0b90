// The prices for raising heroes, for client and server.
#pragma once

#include "heroes/hero_constants.h"
#include "profile/basic_record.h"
#include "quests/guide/guide_steps.h"
#include "runtime/coin.h"
#include "runtime/repository.h"

// The column of the price tables for a hero's number of stars. Heroes with 4 to 6 stars have their own column.
constexpr size_t priceColumn(int star) { return star >= 4 ? 1 : 0; }

// The price in medals for `count` levels, beginning at `level`.
inline int64_t getLevelupCost(int star, int64_t level, int64_t count) {
    int64_t medals = 0;
    for (int64_t next = level + 1; next <= level + count; ++next)
        medals += Repository.Expend[next]->MedalExpend[priceColumn(star)];
    return medals;
}

constexpr int64_t NO_SUCH_HERO = 2;         // the result code if a player buys levels for a hero whom they don't have
constexpr int64_t EXPERIENCE_A_MEDAL = 10;  // experience per medal, for pills that are used in the bag

// The price in idle gold for temporary levels, which heroes lose at a return to the city.
inline coin getTempLevelupCost(int star, int64_t level, int64_t count) {
    coin price;
    for (int64_t next = level + 1; next <= level + count; ++next)
        price.addCoin(coin::create(Repository.Expend[next]->CardExpend[priceColumn(star)], 3));
    return price;
}

constexpr int SKILL_BOOK = 520002;
// The number of books for the stunt's next levels; 0 at the highest level.
inline int64_t skillBooks(int64_t level, int64_t count = 1) {
    int64_t books = 0;
    for (int64_t from = level; from < level + count; ++from) books += Repository.Expend[from]->Number[6];
    return books;
}

// The next level and the next grade of the dragon soul are free while a guide task waits for them. That applies to any
// level or grade, because the player may have raised the dragon soul before. Such a grade also can't fail. For players
// of the town's lessons, the dragon soul begins at level 0, and the first level is free.
constexpr bool soulLevelIsFree(const BasicRecord& player, int64_t level) {
    return level == 0 || player.RookieStep == STEP_SOUL_LEVEL;
}
constexpr int64_t EnsignMaxGrade = 20;
constexpr bool soulGradeIsFree(const BasicRecord& player) { return player.RookieStep == STEP_SOUL_ADVANCE; }

// The discount on a hero's next star in percent, by medal level.
constexpr int64_t starUpDiscount(int64_t level) {
    if (level > 200) return 35;
    if (level > 150) return 15 + (level - 150) / 10 * 4;
    if (level > 100) return 5 + (level - 100) / 10 * 2;
    return level >= 60 ? level / 10 - 5 : 0;
}
// True for the highest star of a family. The families are 1 to 3 and 4 to 6 stars, and a hero stays in one of them.
inline bool isTopStar(int64_t dataId) { return getCardStar(dataId) % 3 == 0; }
constexpr int64_t TOP_STAR_REACHED = 1;  // the result code if such a hero can't get another star
// The price of the next star in diamonds.
inline int64_t starUpPrice(int64_t dataId, int64_t level) {
    auto row = Repository.Star[dataId];
    const int64_t price = row && row->Gold > 0 ? row->Gold : 100;
    return price * (100 - starUpDiscount(level)) / 100;
}
