#include "server/fights.h"

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "items/drops.h"
#include "profile/army_record.h"
#include "runtime/repository.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "server/strength.h"

void KeptFight::registerKeys(Keys<KeptFight>& keys) {
    keys.registerKey("open", &KeptFight::open);
    keys.registerKey("about", &KeptFight::about);
    keys.registerKey("check", &KeptFight::check);
    keys.registerKey("answer", &KeptFight::answer);
}
void FightNotes::registerKeys(Keys<FightNotes>& keys) { keys.registerKey("fights", &FightNotes::byMode); }

// Returns the check value for a line-up's strength. The client computes it in the same way.
constexpr int64_t checkedStrength(int64_t strength) { return strength * 3 + 7; }

const ArmyRecord* lineUpInUse(const ServerPlayer& player, int64_t army) {
    const ArmyRecord* line = player.armies.read(army);
    return line && line->ChangedFlag == 0 ? player.armies.read(ArmyType_Normal) : line;
}

void openFight(Request& request, const std::string& mode, int64_t army, Value about) {
    const ServerPlayer& player = request.player;
    Value check;
    if (army != 0) {
        const ArmyRecord* line = lineUpInUse(player, army);
        request.need(line, ERROR_INDEX);
        Value heroes = Value::array();
        for (size_t slot = 0; slot < ARMY_PLACES; ++slot)
            if (line->CardID[slot] > 1000) heroes.push_back(line->CardID[slot]);
        check = {checkedStrength(armyStrength(player, *line)), heroes};
    }
    request.player.notes.of<FightNotes>().byMode[mode] = {.open = true, .about = std::move(about), .check = check};
    request.extra["isInCombatBuff"] = false;
}

KeptFight lastFight(const ServerPlayer& player, const std::string& mode) {
    const auto& fights = player.notes.read<FightNotes>().byMode;
    const auto found = fights.find(mode);
    return found == fights.end() ? KeptFight() : found->second;
}

Value dropTable(const std::vector<Reward>& drops) {
    Value table = Value::array();
    for (const Reward& drop : drops) table.push_back({drop.kind, drop.id, drop.count});
    return table;
}

// Returns the values that the client needs for its advice after a lost fight: the player's place among all players, as
// a fraction, and the strongest player.
static Value rankTab(Request& request) {
    const auto ranking = request.server.population.ranking(&PlayerProfile::strength, request.player);
    const double place = double(rankIn(ranking, request.player.id)) / double(ranking.size());
    const PlayerProfile& best = *ranking.front();
    auto brief = [](const CardRecord& card) { return Value{card.UUID, card.DataID, card.Quality, card.Level}; };
    Value heroes = Value::array();
    for (const CardRecord& hero : best.heroes) heroes.push_back(brief(hero));
    const Value info{best.id,       best.name, best.face, best.level, unionOf(request.server, best).name,
                     best.strength, best.vip};
    return {place, 0, {{"info", info}, {"army", {heroes, best.ensign.DataID ? brief(best.ensign) : Value()}}}};
}

void closeFight(Request& request, const std::string& mode, int checks, const FightEnd& end) {
    KeptFight& fight = request.player.notes.of<FightNotes>().byMode[mode];
    if (!fight.open) {
        request.need(!fight.answer.is_null());
        request.extra = fight.answer;
        request.repeated = true;
        return;
    }
    const KeptFight open = std::exchange(fight, {});
    const bool honest =
        checks == 0 || (integer(request.argument(checks)) == 0 && request.argument(checks + 1) == open.check);
    end(open.about, honest);
    if (field(request.extra, "finish") == false || field(request.extra, "finished") == false)
        request.extra["rankTab"] = rankTab(request);
    request.player.notes.of<FightNotes>().byMode[mode] = {.answer = request.extra};
}

std::optional<double> shortestVictory(const ServerPlayer& player, std::span<const int> monsters, int level) {
    // How much damage a line-up can deal in a second, and in the whole fight before it falls, as multiples of its
    // attack. Both are several times as much as line-ups reach with their skills.
    constexpr double MOST_A_SECOND = 20, MOST_IN_ALL = 200;
    // The dragon soul's fire also hurts every monster, however weak the heroes are.
    constexpr double FIRE_AS_ATTACK = 0.2;
    double health = 0, attack = 0, fire = 0;
    for (auto& [uuid, card] : player.cards.all()) {
        if (isEnsign(card.DataID)) {
            const int buff = Repository.Skill[Repository.Card[card.DataID]->SkillID[0]]->BuffID[0];
            fire = Repository.Stats[Repository.Buff[buff]->StatsID]->HP;
        } else if (card.marches()) attack += heroAttack(player, card);
    }
    for (int monster : monsters) {
        if (monster == 0) continue;
        health += Repository.Stats[Repository.Card[monster]->StatsID + level]->MaxHP;
        attack += fire * FIRE_AS_ATTACK;
    }
    if (attack <= 0 || health > attack * MOST_IN_ALL) return {};
    return health / (attack * MOST_A_SECOND);
}

Value rewardTriples(const Value& rewardTab) {
    static constexpr std::array<std::pair<RewardKind, DropItemType>, 6> TYPES{{{GOLD, DROP_GOLD},
                                                                               {EQUIP, DROP_EQUIPMENT},
                                                                               {GOODS, DROP_GOODS},
                                                                               {MONEY, DROP_MONEY},
                                                                               {MARCH_COIN, DROP_MARCH_COIN},
                                                                               {PVP_COIN, DROP_PVP_COIN}}};
    Value triples = Value::array();
    for (auto& [kind, type] : TYPES)
        for (const Value& reward : field(rewardTab, wordOf(kind)))
            triples.push_back({type, at(reward, 1), at(reward, 2)});
    return triples;
}
