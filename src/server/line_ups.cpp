#include "server/line_ups.h"

#include "heroes/hero_constants.h"
#include "runtime/repository.h"
#include "server/strength.h"

constexpr size_t PLACES = 6;

std::vector<const CardRecord*> heroesOf(const ServerPlayer& player) {
    std::vector<const CardRecord*> heroes;
    for (auto& [uuid, card] : player.cards.all())
        if (!isEnsign(card.DataID)) heroes.push_back(&card);
    return heroes;
}

int64_t marchingHeroes(const ServerPlayer& player) {
    return std::ranges::count_if(heroesOf(player), [](auto* hero) { return hero->isWork == 0; });
}

bool canMarch(const ServerPlayer& player, int64_t dataId) {
    if (marchingHeroes(player) >= std::min<int64_t>(player.basic.read().MaxWorkCard, PLACES)) return false;
    return std::ranges::none_of(heroesOf(player),
                                [&](auto* hero) { return hero->isWork == 0 && sameHero(hero->DataID, dataId); });
}

void insertHero(const ServerPlayer& player, ArmyRecord& army, int64_t hero) {
    auto row = [&](int64_t uuid) {
        const CardRecord* card = player.cards.read(uuid);
        return card ? Repository.Card[card->DataID]->PosType : INT_MAX;
    };
    auto end = army.CardID.begin() + PLACES;
    auto place =
        std::find_if(army.CardID.begin(), end, [&](int64_t other) { return other == 0 || row(other) > row(hero); });
    if (place == end) return;
    std::move_backward(place, end - 1, end);
    *place = hero;
}

void removeHero(ArmyRecord& army, int64_t hero) {
    auto end = army.CardID.begin() + PLACES;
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

void renewStrengths(ServerPlayer& player) {
    if (!player.cards.touched() && !player.armies.touched() && !player.items.touched() && !player.itemGroups.touched())
        return;
    std::map<int64_t, int64_t> strengths;
    std::vector<int64_t> best;
    int64_t all = 0;
    for (const CardRecord* hero : heroesOf(player)) {
        best.push_back(strengths[hero->UUID] = heroStrength(player, *hero));
        all += best.back();
    }
    std::ranges::sort(best, std::greater());
    best.resize(std::min({best.size(), PLACES, size_t(player.basic.read().MaxWorkCard)}));

    auto set = [&](int64_t army, int64_t strength) {
        const ArmyRecord* record = player.armies.read(army);
        if (record && record->fightStrenth != strength) player.armies[army].fightStrenth = strength;
    };
    for (auto& [index, army] : player.armies.all()) {
        // Heroes who were given up for another one's advancement leave their places.
        for (int64_t hero : std::array(army.CardID))
            if (hero && !player.cards.has(hero)) {
                removeHero(player.armies[index], hero);
                std::ranges::replace(player.armies[index].CardID, hero, 0);
            }
        int64_t sum = 0;  // heroes behind the first six only wait
        for (size_t slot = 0; slot < PLACES; ++slot) sum += army.CardID[slot] ? strengths[army.CardID[slot]] : 0;
        if (index < ArmyType_AllCardsStrength || index > ArmyType_TopStrength) set(index, sum);
    }
    set(ArmyType_AllCardsStrength, all);
    set(ArmyType_TopStrength, std::accumulate(best.begin(), best.end(), int64_t(0)));
}
