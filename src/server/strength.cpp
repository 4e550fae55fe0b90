#include "server/strength.h"

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "heroes/stat_sum.h"
#include "items/equipment/equipment_stats.h"
#include "profile/army_record.h"
#include "server/player_profile.h"
#include "server/server.h"

const CardRecord* ensignOf(const ServerPlayer& player) {
    for (auto& [uuid, card] : player.cards.all())
        if (isEnsign(card.DataID)) return &card;
    return nullptr;
}

StatValues bonusStats(const ServerPlayer& player, const CardRecord& hero, const OwnedHeroes& owned) {
    return heroBonuses(hero, owned, [&](int64_t piece) { return player.items.read(piece); });
}

Value bonusValue(Server& server, const PlayerProfile& one, const CardRecord& hero) {
    const ServerPlayer* real = one.simulated() ? nullptr : server.player(one.id);
    return toldStats(real ? bonusStats(*real, hero, ownedHeroes(real->cards.all())) : simulatedBonuses(one, hero));
}

static StatValues wornStats(const ServerPlayer& player, const CardRecord& hero) {
    StatValues sum = bonusStats(player, hero, ownedHeroes(player.cards.all()));
    for (auto& [id, column] : player.itemGroups.all())
        if (column.CardID == hero.UUID)
            sum += columnStats(column, player.basic.read().RookieStep,
                               [&](int64_t piece) { return player.items.read(piece); });
    return sum;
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
    for (size_t slot = 0; slot < ARMY_PLACES; ++slot)
        if (const CardRecord* hero = player.cards.read(army.CardID[slot])) sum += heroStrength(player, *hero);
    return sum;
}
