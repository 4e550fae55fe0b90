// The rules for raising heroes on the town's screens, for client and server.
#pragma once

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"

constexpr int64_t TOP_QUALITY = 26, TOP_EXPERIENCE_LEVEL = 150, TOP_SOUL = 45;
// The highest level of a skill. Slot 1 is the stunt, which the main screen raises with skill books.
constexpr int64_t topSkillLevel(int64_t slot) { return slot == 1 ? CardMaxSkillLevel : 150; }
// True if the skill in this slot can rise. Its level can't exceed the hero's.
inline bool skillCanRise(const CardRecord& hero, int64_t slot) {
    return slot <= getCardStar(hero.DataID) &&
           hero.SkillLv.at(size_t(slot - 1)) < std::min(hero.Level, topSkillLevel(slot));
}

// The row of the next step of quality; the last row at the highest quality.
inline Row<UpgradeRow> upgradeRow(const CardRecord& hero) {
    const int64_t place = 300000 + 1000 * Repository.Card[hero.DataID]->PosType;
    auto row = Repository.Upgrade[place + hero.Quality];
    return row ? row : Repository.Upgrade[place + 25];
}

// The row of the hero's next star; no row if the hero has the most stars. Its first material is the hero's fragment.
inline Row<StarRow> nextStarRow(const CardRecord& hero) { return Repository.Star[hero.DataID + 100000]; }

inline int64_t experienceFor(int64_t level) {
    return std::max<int64_t>(Repository.Expend[level + 1]->CardExperience, 1);
}
// Adds experience, which raises the level up to `cap`. At that level the bar stays full and further experience is lost.
// Returns the number of levels gained.
inline int64_t gainExperience(int64_t& level, int64_t& experience, int64_t gained, int64_t cap) {
    const int64_t before = level;
    experience += gained;
    while (experience >= experienceFor(level) && level < cap) experience -= experienceFor(level++);
    if (level >= cap) experience = std::min(experience, experienceFor(level));
    return level - before;
}

// True if a hero can't gain experience: the player's level allows no higher one, and the bar is full.
inline bool isFullyGrown(int64_t level, int64_t experience, int64_t roleLevel) {
    const int64_t cap = std::min(roleLevel, TOP_EXPERIENCE_LEVEL);
    return level > cap || (level == cap && experience >= experienceFor(cap));
}

// The price in gold coins for new destiny values. It depends on the lowest number of stars that the hero can have.
inline int64_t refinePrice(int64_t dataId, int64_t roleLevel) {
    for (auto [star, price, perLevel] : {std::array<int64_t, 3>{1, 5000, 500}, {2, 8000, 800}, {3, 10000, 1500}})
        if (Repository.Card[50000000 + star * 100000 + dataId % 10000]) return price + perLevel * roleLevel;
    return 10000;
}
// The id of the record that stores a hero's new destiny values until the player accepts or rejects them.
constexpr int64_t refineRecord(int64_t hero) { return hero + 10000000; }

// The table row for the next step of a hero's soul. A soul has five grades with nine steps each.
inline Row<SoulRow> soulRow(int64_t soul) { return Repository.Soul[(soul + 8) / 9 * 10000 + (soul + 8) % 9 + 1]; }

// How many universal medals one fragment of a hero costs. Players who registered in the first days always pay one.
constexpr int UNIVERSAL_MEDAL = 520003;
inline int64_t medalsPerFragment(int64_t fragment, int64_t registered) {
    if (registered < timeOf({2016, 12, 23, 15})) return 1;
    return fragment == 510001 || fragment == 510020 ? 3 : fragment == 510028 ? 2 : 1;
}
constexpr bool fragmentsOfHeroes(int64_t goods) { return goods > 510000 && goods < 511000; }

constexpr int64_t revivalPrice(int64_t revivals) { return 50 + 50 * revivals; }
