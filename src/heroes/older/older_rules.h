// What raises heroes on the older screens, and its prices, for screens and the server.
#pragma once

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"

constexpr int64_t TOP_QUALITY = 26, TOP_EXPERIENCE_LEVEL = 150, TOP_SOUL = 45;
// The first is the stunt, which the main screen raises with skill books.
constexpr int64_t topSkillLevel(int64_t slot) { return slot == 1 ? CardMaxSkillLevel : 150; }

// The next step of quality; at the top the last one.
inline Row<UpgradeRow> upgradeRow(const CardRecord& hero) {
    const int64_t place = 300000 + 1000 * Repository.Card[hero.DataID]->PosType;
    auto row = Repository.Upgrade[place + hero.Quality];
    return row ? row : Repository.Upgrade[place + 25];
}

inline int64_t experienceFor(int64_t level) {
    return std::max<int64_t>(Repository.Expend[level + 1]->CardExperience, 1);
}
// Levels by experience up to `cap`, where the bar stays full and the rest is lost. Gives the levels gained.
inline int64_t gainExperience(int64_t& level, int64_t& experience, int64_t gained, int64_t cap) {
    const int64_t before = level;
    experience += gained;
    while (experience >= experienceFor(level) && level < cap) experience -= experienceFor(level++);
    if (level >= cap) experience = std::min(experience, experienceFor(level));
    return level - before;
}

// Gold coins for a new draw of the six destiny values, by the lowest star at which the hero exists.
inline int64_t refinePrice(int64_t dataId, int64_t roleLevel) {
    for (auto [star, price, perLevel] : {std::array<int64_t, 3>{1, 5000, 500}, {2, 8000, 800}, {3, 10000, 1500}})
        if (Repository.Card[50000000 + star * 100000 + dataId % 10000]) return price + perLevel * roleLevel;
    return 10000;
}
// The special data in which the drawn values wait.
constexpr int64_t refineRecord(int64_t hero) { return hero + 10000000; }

// Five grades of nine steps.
inline Row<SoulRow> soulRow(int64_t soul) { return Repository.Soul[(soul + 8) / 9 * 10000 + (soul + 8) % 9 + 1]; }

// Universal medals for one fragment of a hero; players of the first days pay one for each.
constexpr int UNIVERSAL_MEDAL = 520003;
inline int64_t medalsPerFragment(int64_t fragment, int64_t registered) {
    if (registered < timeOf({2016, 12, 23, 15})) return 1;
    return fragment == 510001 || fragment == 510020 ? 3 : fragment == 510028 ? 2 : 1;
}
constexpr bool fragmentsOfHeroes(int64_t goods) { return goods > 510000 && goods < 511000; }

constexpr int64_t revivalPrice(int64_t revivals) { return 50 + 50 * revivals; }
