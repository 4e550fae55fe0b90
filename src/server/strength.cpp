#include "server/strength.h"

#include "heroes/hero_constants.h"
#include "heroes/stat_sum.h"
#include "items/equipment/equipment_stats.h"

const CardRecord* ensignOf(const ServerPlayer& player) {
    for (auto& [uuid, card] : player.cards.all())
        if (isEnsign(card.DataID)) return &card;
    return nullptr;
}

static StatValues wornStats(const ServerPlayer& player, const CardRecord& hero) {
    for (auto& [id, column] : player.itemGroups.all())
        if (column.CardID == hero.UUID)
            return columnStats(column, player.basic.read().RookieStep,
                               [&](int64_t piece) { return player.items.read(piece); });
    return {};
}

double heroAttack(const ServerPlayer& player, const CardRecord& hero) {
    const StatValues sum = heroStats(hero, ensignOf(player), wornStats(player, hero));
    return std::max(withPct(sum.Attack, sum.AttackPct), withPct(sum.Magic, sum.MagicPct));
}

int64_t heroStrength(const ServerPlayer& player, const CardRecord& hero) {
    return fightStrength(hero, ensignOf(player), wornStats(player, hero));
}

int64_t armyStrength(const ServerPlayer& player, const ArmyRecord& army) {
    int64_t sum = 0;
    for (size_t slot = 0; slot < 6; ++slot)
        if (const CardRecord* hero = player.cards.read(army.CardID[slot])) sum += heroStrength(player, *hero);
    return sum;
}
