#include "server/simulated_players.h"

#include <random>

#include "heroes/card_record.h"
#include "heroes/hero_bonuses.h"
#include "heroes/hero_constants.h"
#include "heroes/raise_prices.h"
#include "heroes/stat_sum.h"
#include "items/equipment/equipment_levels.h"
#include "items/equipment/equipment_stats.h"
#include "modes/campaign/campaign_keys.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "server/fortunes.h"
#include "server/player_profile.h"
#include "server/strength.h"
#include "server/timed_events.h"

namespace {

// Random numbers that are the same with every compiler, so that a world keeps its simulated players with each new
// build. The standard library's distributions don't guarantee that.
class SeededDice {
public:
    SeededDice(uint64_t seed, uint64_t topic) : engine(seed * 1000003 + topic) {}
    int64_t operator()(int64_t from, int64_t to) { return from + int64_t(engine() % uint64_t(to - from + 1)); }
    size_t below(size_t count) { return size_t(engine() % count); }

private:
    std::mt19937_64 engine;
};

// Chooses a simulated player's portrait at random. This must use the player's first random number, because
// `simulatedNames` chooses the same portrait again to find a matching name.
int64_t rollFace(SeededDice& roll) { return roll(1, 10); }
bool showsAWoman(int64_t face) { return face == 3 || face == 7 || face == 8 || face == 10; }

// The typical progress of a player who reaches a stage, as tools/balance has measured it. Simulated players have the
// same, so that they match real players who have come as far.
struct Means {
    int64_t stage, medalLevel, skillLevel, advanced, slotLevel, soulGrade, soulLevel;
    int64_t fates;    // how many of the heroes' bonuses for certain partners are active, in percent
    int64_t refined;  // how close the equipment's refined values are to the best ones, in percent
    int64_t pieceStars;
};
// clang-format off
constexpr Means MEANS[]{
    {0,     1,    1,   0,  0,   1,  1,   0,  0,   2},
    {50,    1,    1,   0,  0,   1,  1,   0,  0,   2},
    {90,    10,   5,   0,  0,   1,  4,   0,  0,   2},
    {125,   75,   10,  0,  0,   2,  12,  5,  0,   2},
    {260,   300,  19,  1,  13,  4,  27,  15, 0,   2},
    {650,   580,  39,  2,  46,  8,  48,  25, 10,  2},
    {1500,  1100, 59,  4,  99,  10, 67,  40, 30,  2},
    {3100,  1500, 83,  7,  160, 13, 95,  50, 50,  3},
    {5000,  1900, 98,  11, 190, 17, 100, 65, 70,  5},
    {10000, 2700, 100, 12, 210, 20, 100, 100, 100, 6}};
// clang-format on

int64_t meansAt(int64_t stage, int64_t Means::*what) {
    const Means* next = std::ranges::lower_bound(MEANS + 1, std::end(MEANS) - 1, stage, {}, &Means::stage);
    const Means* before = next - 1;
    return before->*what + (next->*what - before->*what) * (stage - before->stage) / (next->stage - before->stage);
}

// Returns how many medals a hero's levels have cost.
int64_t medalsSpent(int star, int64_t level) {
    static const auto SUMS = [] {
        std::array<std::vector<int64_t>, 2> sums{std::vector<int64_t>{0}, {0}};
        for (int64_t next = 1; next <= CardMaxLevel; ++next)
            for (size_t column : {0, 1})
                sums[column].push_back(sums[column].back() + Repository.Expend[next]->MedalExpend[column]);
        return sums;
    }();
    return SUMS[priceColumn(star)][size_t(std::min<int64_t>(level, CardMaxLevel))];
}

// Gives a simulated player heroes. Stronger players have heroes with more stars.
void recruitHeroes(PlayerProfile& one, SeededDice& roll) {
    constexpr int64_t NEXT_STAR = 100000, FIRST_UUID = 1003;
    constexpr int PLACES_A_HERO = 25, TOP_STAR = 6;
    std::vector<int64_t> known(std::begin(NoGetCardData), std::end(NoGetCardData));
    for (int i = 0; i < std::min(6, 2 + one.place / PLACES_A_HERO); ++i) {
        const auto chosen = known.begin() + ptrdiff_t(roll.below(known.size()));
        CardRecord hero{.UUID = FIRST_UUID + i, .DataID = *chosen, .Quality = 1, .HP = 100};
        known.erase(chosen);
        const int raised = one.place * 5 / (SIMULATED_PLAYERS - 1);
        hero.DataID += NEXT_STAR * std::min(raised, TOP_STAR - getCardStar(hero.DataID));
        hero.Level = std::clamp<int64_t>(meansAt(one.stage, &Means::medalLevel) * roll(85, 115) / 100, 1, CardMaxLevel);
        hero.Advanced = meansAt(one.stage, &Means::advanced);
        hero.SkillLv.fill(1);
        hero.SkillLv[0] = meansAt(one.stage, &Means::skillLevel);
        one.heroes.push_back(hero);
        one.medals += medalsSpent(getCardStar(hero.DataID), hero.Level);
    }
    std::ranges::stable_sort(one.heroes, {},
                             [](const CardRecord& hero) { return Repository.Card[hero.DataID]->PosType; });
}

// Rolls a piece's refined attributes. A simulated player has more luck with them on some days than on others.
void refinePiece(ItemRecord& piece, double luck) {
    const auto row = Repository.Refine[Repository.Item[piece.DataID]->RefineID];
    std::vector<int> pool;
    std::ranges::copy_if(row->RandomID, std::back_inserter(pool), [](int id) { return id != 0; });
    for (size_t slot = 0; slot < size_t(row->StatsNumber); ++slot) {
        const int id = pool[(size_t(piece.UUID) + slot) % pool.size()];
        const auto random = Repository.Random[id];
        piece.Refine[slot] = std::to_string(id) + "/" +
                             std::to_string(int64_t(rollBetween(random->MinStatsID, random->MaxStatsID, luck)));
    }
}

// Gives equipment to a simulated player's heroes. The weakest 100 players get none. Pieces of a better colour appear at
// about the stages where real players find them.
void equipHeroes(PlayerProfile& one, double form, SeededDice& roll) {
    constexpr int FIRST_PLACE = 100;
    constexpr int64_t MOST_STARS = 6;
    constexpr std::array<int64_t, 5> COLOUR_FROM{0, 150, 400, 1500, 2600};
    if (one.place < FIRST_PLACE) return;
    int64_t uuid = 100000000;
    for (const CardRecord& hero : one.heroes)
        for (int kind = 1; kind <= 4; ++kind) {
            const int64_t luck = one.stage * roll(75, 125) / 100;
            const int64_t quality = std::ranges::upper_bound(COLOUR_FROM, luck) - COLOUR_FROM.begin();
            const int64_t star = std::min<int64_t>(meansAt(one.stage, &Means::pieceStars) + roll(-1, 1), MOST_STARS);
            ItemRecord piece{.UUID = ++uuid, .DataID = 10000100 + kind * 10000 + quality * 1000 + star};
            const auto row = Repository.Item[piece.DataID];
            piece.SubClassVal = rollBetween(row->MinStatsID, row->MaxStatsID, double(roll(0, 99)) / 100);
            refinePiece(piece, double(meansAt(one.stage, &Means::refined)) / 100 * form);
            one.worn[hero.UUID].push_back({piece, meansAt(one.stage, &Means::slotLevel) * roll(90, 100) / 100});
        }
}

int64_t strengthOf(const PlayerProfile& one) {
    int64_t strength = 0;
    for (const CardRecord& hero : one.heroes) {
        StatValues equipment = simulatedBonuses(one, hero);
        std::vector<int64_t> worn;
        if (auto pieces = one.worn.find(hero.UUID); pieces != one.worn.end())
            for (auto& [piece, level] : pieces->second) {
                equipment += CalItemStats(piece.DataID, level, piece.Refine, piece.SubClassVal);
                worn.push_back(piece.DataID);
            }
        equipment += suitStats(worn);
        strength += fightStrength(hero, &one.ensign, equipment);
    }
    return strength;
}

// Returns the stars that a simulated player has won in the town's campaign. They have won all stages for which they are
// strong enough. `skill`, from 0 to 1, says how many stars they get there: two each or almost three. So only real
// players win all stars, and each further star makes them pass others.
int64_t starsInCampaign(int64_t strength, double skill) {
    int64_t won = 0;
    for (int64_t type : {1, 2})
        for (int64_t mission : missionsOf(type)) won += Repository.Mission[mission]->Fighting <= strength;
    return int64_t(double(won) * (2 + skill));
}

}  // namespace

// Returns the bonuses that a simulated player's hero gets for certain partners (fates). The further the player has
// come, the more of them are active.
StatValues simulatedBonuses(const PlayerProfile& one, const CardRecord& hero) {
    SeededDice roll(uint64_t(one.place), uint64_t(heroNumber(hero.DataID)));
    StatValues sum;
    for (int fate : Repository.Card[hero.DataID]->FateID)
        if (fate && roll(1, 100) <= meansAt(one.stage, &Means::fates))
            sum += *Repository.Stats[Repository.Fate[fate]->StatsID];
    return sum;
}

std::vector<std::string> simulatedNames(uint64_t seed) {
    SeededDice roll(seed, SIMULATED_PLAYERS);
    auto& rows = Repository.Robotnames.ids();
    auto any = [&] { return Repository.Robotnames[rows[roll.below(rows.size())]]; };
    std::vector<std::string> names;
    for (std::set<std::string> taken; names.size() < SIMULATED_PLAYERS;) {
        std::string name = any()->surname;
        SeededDice own(seed, names.size());
        name += showsAWoman(rollFace(own)) ? any()->WomenName : any()->MenName;
        if (taken.insert(name).second) names.push_back(name);
    }
    return names;
}

int64_t puzzleLevelOn(int64_t day, int place) {
    constexpr int64_t FIRST_LEVEL = 1001, PUZZLE_LEVELS = 300;
    const double part = double(place) / (SIMULATED_PLAYERS - 1), pace = 1 + std::log2(1 + double(day) / 7) / 4;
    return FIRST_LEVEL + int64_t(std::pow(part, 1 / pace) * (PUZZLE_LEVELS - 1));
}

// Makes a simulated player's profile. The random numbers are always drawn in the same order, so that a simulated player
// stays the same person from day to day.
PlayerProfile simulatedPlayer(uint64_t seed, int place, int64_t day, int64_t dayBegan) {
    SeededDice roll(seed, uint64_t(place));
    const double part = double(place) / (SIMULATED_PLAYERS - 1);

    PlayerProfile one{.id = FIRST_SIMULATED_ID + place, .place = place};
    one.face = rollFace(roll);
    // This roll's result is no longer used. Without the roll, the simulated players of older worlds would get other
    // heroes.
    roll(0, 49);
    one.stage = stageReached(seed, place, day);
    one.level = std::max<int64_t>(one.stage / 100, 1);
    one.vip = std::max<int64_t>(int64_t(part * 12) + roll(-3, 1), 0);
    const int64_t passed = puzzleLevelOn(day, place) - one.puzzleMap;
    one.puzzleMap += passed;
    one.stars = passed * roll(22, 26) / 10;

    one.ensign = {.UUID = ENSIGN_UUID, .Quality = 1};
    one.ensign.chosenSkill() = 1;
    one.ensign.DataID = EnsignStartDataID + meansAt(one.stage, &Means::soulGrade);
    one.ensign.Level = meansAt(one.stage, &Means::soulLevel);
    one.ensign.SkillLv.fill(1);
    recruitHeroes(one, roll);
    equipHeroes(one, .6 + .4 * luckOf(seed, place, LUCK_WITH_PIECES, day), roll);
    one.strength = one.topStrength = strengthOf(one);
    one.campaignStars = starsInCampaign(one.strength, luckOf(seed, place, LUCK_OF_LIFE, 3));

    // Most simulated players seem to log in every day. Every fifth one takes days off.
    const int64_t daysOff = place % 5 == 4 ? (day + place) % 4 : 0;
    one.lastSeen = dayBegan - daysOff * ONE_DAY_SEC;
    one.lastLogin = one.lastSeen - roll(60, 600);
    return one;
}
