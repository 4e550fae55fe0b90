#include "server/simulated_players.h"

#include <random>

#include "heroes/hero_constants.h"
#include "heroes/stat_sum.h"
#include "items/equipment/equipment_levels.h"
#include "items/equipment/equipment_stats.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"

namespace {

// The engine's own numbers are the same with every compiler; those of the standard distributions are not, and a world
// must keep its players over builds.
class SeededDice {
public:
    SeededDice(uint64_t seed, uint64_t topic) : engine(seed * 1000003 + topic) {}
    int64_t operator()(int64_t from, int64_t to) { return from + int64_t(engine() % uint64_t(to - from + 1)); }
    size_t below(size_t count) { return size_t(engine() % count); }

private:
    std::mt19937_64 engine;
};

// The first throw of a player's own dice.
int64_t rollFace(SeededDice& roll) { return roll(1, 10); }
bool showsAWoman(int64_t face) { return face == 3 || face == 7 || face == 8 || face == 10; }

// How far somebody has come. All that he has grows with his place, evenly in the eyes of a player who climbs past him,
// and with the days, fast at first.
struct Advance {
    double part;  // of the way from the weakest to the strongest
    int64_t day;

    double gain() const { return std::log2(1 + double(day) / 7) / 4; }  // a quarter after a week, 1 after 15 weeks
    // From `first` for the weakest to `last` for the strongest of a new world.
    int64_t between(double first, double last) const {
        return int64_t(first * std::pow(last / first, part) * (1 + gain()) + std::sqrt(double(day)));
    }
};

// Heroes at their lowest star, raised by the better players.
void recruitHeroes(PlayerProfile& one, const Advance& advance, SeededDice& roll) {
    constexpr int64_t NEXT_STAR = 100000, TOP_LEVEL = 3000, FIRST_UUID = 1003;
    std::vector<int64_t> known(std::begin(NoGetCardData), std::end(NoGetCardData));
    const int count = one.place < 25 ? 2 : std::min(6, 3 + one.place / 60);
    for (int i = 0; i < count; ++i) {
        const auto chosen = known.begin() + ptrdiff_t(roll.below(known.size()));
        CardRecord hero{.UUID = FIRST_UUID + i, .DataID = *chosen, .Quality = 1, .HP = 100};
        known.erase(chosen);
        for (int star = int(advance.part * 4); star > 0 && Repository.Card[hero.DataID + NEXT_STAR]; --star)
            hero.DataID += NEXT_STAR;
        hero.Level = std::clamp<int64_t>(advance.between(1, 1500) * roll(80, 100) / 100, 1, TOP_LEVEL);
        hero.Advanced = int64_t(advance.part * 9);
        hero.SkillLv.fill(1);
        hero.SkillLv[0] = std::min<int64_t>(1 + int64_t(advance.part * 60 + advance.gain() * 4), CardMaxSkillLevel);
        one.heroes.push_back(hero);
    }
    std::ranges::stable_sort(one.heroes, {},
                             [](const CardRecord& hero) { return Repository.Card[hero.DataID]->PosType; });
}

// White pieces from place 100 on, a better colour every 80 places; within a colour the stars rise.
void equipHeroes(PlayerProfile& one, SeededDice& roll) {
    constexpr int FIRST_PLACE = 100, PLACES_A_COLOUR = 80;
    if (one.place < FIRST_PLACE) return;
    const int quality = 1 + (one.place - FIRST_PLACE) / PLACES_A_COLOUR;
    const int star = 1 + (one.place - FIRST_PLACE) % PLACES_A_COLOUR * 6 / PLACES_A_COLOUR;
    int64_t uuid = 100000000;
    for (const CardRecord& hero : one.heroes)
        for (int kind = 1; kind <= 4; ++kind) {
            ItemRecord piece{.UUID = ++uuid, .DataID = 10000100 + kind * 10000 + quality * 1000 + star};
            const auto row = Repository.Item[piece.DataID];
            piece.SubClassVal = rollBetween(row->MinStatsID, row->MaxStatsID, double(roll(0, 99)) / 100);
            one.worn[hero.UUID].push_back({piece, GetMaxUpLv(one.stage).level * roll(20, 50) / 100});
        }
}

int64_t strengthOf(const PlayerProfile& one) {
    int64_t strength = 0;
    for (const CardRecord& hero : one.heroes) {
        StatValues equipment;
        if (auto pieces = one.worn.find(hero.UUID); pieces != one.worn.end())
            for (auto& [piece, level] : pieces->second)
                equipment += CalItemStats(piece.DataID, level, piece.Refine, piece.SubClassVal);
        strength += fightStrength(hero, &one.ensign, equipment);
    }
    return strength;
}

}  // namespace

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

int64_t simulatedScore(int place, int64_t day) {
    constexpr int64_t STEP = 8;  // a win is worth 20: two wins lead past five of them
    return int64_t(double(place * STEP) * (1 + Advance{0, day}.gain() / 4));
}

// The dice are thrown in the same order on every day, so he stays who he is.
PlayerProfile simulatedPlayer(uint64_t seed, int place, int64_t day, int64_t dayBegan) {
    constexpr int64_t LAST_STAGE = 10000, PUZZLE_LEVELS = 300;
    SeededDice roll(seed, uint64_t(place));
    const Advance advance{double(place) / (SIMULATED_PLAYERS - 1), day};

    PlayerProfile one{.id = FIRST_SIMULATED_ID + place, .place = place};
    one.face = rollFace(roll);
    one.stage = std::min(advance.between(50, 5000) + roll(0, 49), LAST_STAGE);
    one.level = std::max<int64_t>(one.stage / 100, 1);
    one.vip = std::max<int64_t>(int64_t(advance.part * 12) + roll(-3, 1), 0);
    one.medals = advance.between(40, 200000);
    one.score = simulatedScore(place, day);
    one.wins = one.score / 12;
    one.losses = one.score / 25;
    const int64_t passed = int64_t(advance.part * (PUZZLE_LEVELS - 1));
    one.puzzleMap += passed;
    one.stars = passed * roll(22, 26) / 10;

    one.ensign = {.UUID = 1002, .DataID = 55000001 + int64_t(advance.part * 9), .Exp = 1, .Quality = 1};
    one.ensign.Level = 1 + int64_t(advance.part * 59);
    one.ensign.SkillLv.fill(1);
    recruitHeroes(one, advance, roll);
    equipHeroes(one, roll);
    one.strength = strengthOf(one);

    // Most come every day; every fifth one takes days off.
    const int64_t daysOff = place % 5 == 4 ? (day + place) % 4 : 0;
    one.lastSeen = dayBegan - daysOff * ONE_DAY_SEC;
    one.lastLogin = one.lastSeen - roll(60, 600);
    return one;
}
