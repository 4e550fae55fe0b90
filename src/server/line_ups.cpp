#include "server/line_ups.h"

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "heroes/stat_sum.h"
#include "items/equipment/item_group_record.h"
#include "items/equipment/item_record.h"
#include "profile/army_record.h"
#include "runtime/repository.h"
#include "server/strength.h"

std::vector<const CardRecord*> heroesOf(const ServerPlayer& player) {
    std::vector<const CardRecord*> heroes;
    for (auto& [uuid, card] : player.cards.all())
        if (!isEnsign(card.DataID)) heroes.push_back(&card);
    return heroes;
}

int64_t marchingHeroes(const ServerPlayer& player) {
    return std::ranges::count_if(heroesOf(player), [](auto* hero) { return hero->marches(); });
}

bool canMarch(const ServerPlayer& player, int64_t dataId) {
    if (marchingHeroes(player) >= std::min<int64_t>(player.basic.read().MaxWorkCard, ARMY_PLACES)) return false;
    return std::ranges::none_of(heroesOf(player),
                                [&](auto* hero) { return hero->marches() && sameHero(hero->DataID, dataId); });
}

void insertHero(const ServerPlayer& player, ArmyRecord& army, int64_t hero) {
    auto row = [&](int64_t uuid) {
        const CardRecord* card = player.cards.read(uuid);
        return card ? Repository.Card[card->DataID]->PosType : INT_MAX;
    };
    auto end = army.CardID.begin() + ARMY_PLACES;
    auto place =
        std::find_if(army.CardID.begin(), end, [&](int64_t other) { return other == 0 || row(other) > row(hero); });
    if (place == end) return;
    std::move_backward(place, end - 1, end);
    *place = hero;
}

void removeHero(ArmyRecord& army, int64_t hero) {
    auto end = army.CardID.begin() + ARMY_PLACES;
    auto place = std::find(army.CardID.begin(), end, hero);
    if (place == end) return;
    std::move(place + 1, end, place);
    end[-1] = 0;
}

void joinMarch(ServerPlayer& player, CardRecord& hero) {
    hero.isWork = 0;
    insertHero(player, player.armies[ArmyType_Normal], hero.UUID);
    for (auto& [id, column] : player.itemGroups.all())
        if (column.CardID == 0) {
            player.itemGroups[id].CardID = hero.UUID;
            break;
        }
}

void leaveMarch(ServerPlayer& player, CardRecord& hero) {
    hero.isWork = 1;
    removeHero(player.armies[ArmyType_Normal], hero.UUID);
    for (auto& [id, column] : player.itemGroups.all())
        if (column.CardID == hero.UUID) player.itemGroups[id].CardID = 0;
}

// Returns each hero's strength without the equipment in the `ItemGroupRecord`s. Only changed heroes are computed again,
// because there may be a thousand. If a hero has come or gone, all are computed again, because heroes get bonuses for
// certain partners (fates). If a piece of equipment has changed, the heroes who wear equipment of the town are computed
// again.
static const auto& bareStrengths(ServerPlayer& player) {
    static_assert(std::has_unique_object_representations_v<CardRecord>);
    auto& [knownEnsign, known] = player.reckoned;
    const CardRecord* ensign = ensignOf(player);
    const auto ensignNow = ensign ? std::pair(ensign->DataID, ensign->Level) : std::pair<int64_t, int64_t>();
    if (std::exchange(knownEnsign, ensignNow) != ensignNow) known.clear();
    const std::vector<const CardRecord*> heroes = heroesOf(player);
    if (!std::ranges::equal(
            known, heroes, {}, [](auto& one) { return one.first.UUID; }, &CardRecord::UUID))
        known.clear();
    if (player.items.touched()) std::erase_if(known, [](auto& one) { return one.first.ItemID[0] != 0; });
    const OwnedHeroes owned = ownedHeroes(player.cards.all());
    auto place = known.begin();
    for (auto& [uuid, hero] : player.cards.all()) {
        if (isEnsign(hero.DataID)) continue;
        while (place != known.end() && place->first.UUID < uuid) place = known.erase(place);
        if (place == known.end() || place->first.UUID > uuid) place = known.emplace(place);
        if (std::memcmp(&place->first, &hero, sizeof hero) != 0)
            *place = {hero, fightStrength(hero, ensign, bonusStats(player, hero, owned))};
        ++place;
    }
    known.erase(place, known.end());
    return known;
}

// The first call computes the strengths of all heroes, because the saved strengths may come from a build with other
// tables.
void renewStrengths(ServerPlayer& player) {
    if (!player.reckoned.heroes.empty() && !player.cards.touched() && !player.armies.touched() &&
        !player.items.touched() && !player.itemGroups.touched())
        return;
    std::vector<int64_t> wearers, best;
    for (auto& [id, column] : player.itemGroups.all()) wearers.push_back(column.CardID);
    const auto& heroes = bareStrengths(player);
    for (auto& [hero, bare] : heroes)
        best.push_back(std::ranges::count(wearers, hero.UUID) ? heroStrength(player, hero) : bare);
    auto strengthOf = [&](int64_t uuid) {
        auto found = std::ranges::lower_bound(heroes, uuid, {}, [](auto& known) { return known.first.UUID; });
        return found != heroes.end() && found->first.UUID == uuid ? best[size_t(found - heroes.begin())] : 0;
    };

    auto set = [&](int64_t army, int64_t strength) {
        const ArmyRecord* record = player.armies.read(army);
        if (record && record->fightStrenth != strength) player.armies[army].fightStrenth = strength;
    };
    for (auto& [index, army] : player.armies.all()) {
        // Removes heroes from the line-up whom the player has given up to advance another hero.
        for (int64_t hero : std::array(army.CardID))
            if (hero && !player.cards.has(hero)) {
                removeHero(player.armies[index], hero);
                std::ranges::replace(player.armies[index].CardID, hero, 0);
            }
        int64_t sum = 0;  // only the first six heroes fight, so the others don't count
        for (size_t slot = 0; slot < ARMY_PLACES; ++slot) sum += strengthOf(army.CardID[slot]);
        if (holdsHeroes(index)) set(index, sum);
    }
    set(ArmyType_AllCardsStrength, std::accumulate(best.begin(), best.end(), int64_t(0)));
    const auto sixth = best.begin() + std::min(std::ssize(best), int64_t(ARMY_PLACES));
    std::partial_sort(best.begin(), sixth, best.end(), std::greater());
    set(ArmyType_TopStrength, std::accumulate(best.begin(), sixth, int64_t(0)));
}
