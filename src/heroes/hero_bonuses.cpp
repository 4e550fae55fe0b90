#include "heroes/hero_bonuses.h"

#include "heroes/card_record.h"
#include "heroes/older/older_rules.h"
#include "items/equipment/item_group_record.h"
#include "items/equipment/item_record.h"
#include "items/older/piece_rules.h"
#include "items/older/suit_steps.h"

std::vector<int> refinementRows(const CardRecord& hero) {
    std::vector<int> rows;
    if (hero.Quality > 1) rows.push_back(int(Repository.Card[hero.DataID]->QualityID + hero.Quality));
    if (hero.Soul > 0) rows.push_back(soulRow(hero.Soul)->StatsID);
    return rows;
}

StatValues suitStats(const std::vector<int64_t>& pieces) {
    std::map<int, int> worn;
    for (int64_t piece : pieces) ++worn[Repository.Item[piece]->SuitID];
    StatValues sum;
    for (auto [id, count] : worn)
        if (auto suit = Repository.Suit[id]; suit && count >= 2)
            sum += *Repository.Stats[count == EQUIP_SLOTS ? suit->StatsID2 : suit->StatsID1];
    return sum;
}

OwnedHeroes ownedHeroes(const std::map<int64_t, CardRecord>& cards) {
    OwnedHeroes owned;
    for (auto& [uuid, card] : cards)
        if (!isEnsign(card.DataID)) owned.set(size_t(heroNumber(card.DataID)));
    return owned;
}

// The bonuses from fates. A fate is fulfilled if the player has all the heroes that it names, marching or resting, with
// any number of stars.
static StatValues fateStats(const CardRecord& hero, const OwnedHeroes& owned) {
    StatValues sum;
    for (int id : Repository.Card[hero.DataID]->FateID)
        if (auto fate = Repository.Fate[id]; fate && std::ranges::all_of(fate->CardID, [&](int partner) {
                                                 return partner == 0 || owned[size_t(heroNumber(partner))];
                                             }))
            sum += *Repository.Stats[fate->StatsID];
    return sum;
}

// The bonuses from the town's equipment. Three or six pieces with the same suit level add a bonus.
static StatValues forgedStats(const CardRecord& hero, const std::function<const ItemRecord*(int64_t)>& piece) {
    const int job = Repository.Card[hero.DataID]->CardType;
    StatValues sum;
    SuitLevels names{};
    for (size_t slot = 0; slot < hero.ItemID.size(); ++slot)
        if (const ItemRecord* worn = hero.ItemID[slot] ? piece(hero.ItemID[slot]) : nullptr) {
            sum += baseStatsOf(*worn, job);
            // Without a piece's id, `CalItemStats` only counts the extra attributes.
            sum += CalItemStats(0, 0, worn->Refine, 0);
            names[slot] = int(worn->SuitLV);
        }
    const auto steps = CardIntensifyStatsID(job);
    for (size_t step = 0; step < size_t(getCardMaxSuitLv(names)); ++step) sum += *Repository.Stats[steps[step]];
    return sum;
}

StatValues heroBonuses(const CardRecord& hero, const OwnedHeroes& owned,
                       const std::function<const ItemRecord*(int64_t)>& piece) {
    StatValues sum = fateStats(hero, owned);
    sum += forgedStats(hero, piece);
    return sum;
}

Value toldStats(const StatValues& stats) {
    Value told = Value::object();
    for (auto& stat : STATS)
        if (stats.*stat.value != 0) told[stat.name] = stats.*stat.value;
    return told;
}

StatValues readStats(const Value& told) {
    StatValues stats;
    for (auto& stat : STATS) stats.*stat.value = number(field(told, stat.name));
    return stats;
}
