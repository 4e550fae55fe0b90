#include "server/strangers.h"

#include <random>

#include "heroes/hero_constants.h"
#include "heroes/stat_sum.h"
#include "runtime/repository.h"

// A win is worth 20: two wins lead past five of them.
static constexpr int64_t SCORE_STEP = 8;

int Strangers::nearest(int64_t score) const {
    return int(std::clamp<int64_t>((score + SCORE_STEP / 2) / SCORE_STEP, 0, COUNT - 1));
}
int Strangers::above(int64_t score) const { return COUNT - 1 - int(std::min<int64_t>(score / SCORE_STEP, COUNT - 1)); }

const Stranger* Strangers::withId(int64_t id) {
    return id >= FIRST_ID && id < FIRST_ID + COUNT ? &(*this)[int(id - FIRST_ID)] : nullptr;
}

// All that he has grows with his place, evenly in the eyes of a player who climbs past him.
const Stranger& Strangers::operator[](int place) {
    auto [found, isNew] = made.try_emplace(std::clamp(place, 0, COUNT - 1));
    Stranger& one = found->second;
    if (!isNew) return one;
    place = found->first;
    std::mt19937 random(uint32_t(seed * 7919 + uint64_t(place)));
    auto roll = [&](int from, int to) { return std::uniform_int_distribution<>(from, to)(random); };
    const double part = double(place) / (COUNT - 1);
    auto growing = [&](double top) { return int64_t(std::pow(top, part)); };

    one.id = FIRST_ID + place;
    one.place = place;
    auto& names = Repository.Robotnames.ids();
    auto any = [&] { return Repository.Robotnames[names[size_t(roll(0, int(names.size()) - 1))]]; };
    const std::string surname = any()->surname;
    one.name = surname + (roll(0, 1) ? any()->MenName : any()->WomenName);
    one.face = roll(1, 10);
    one.stage = 50 * growing(100) + roll(0, 49);
    one.level = std::clamp<int64_t>(one.stage / 100, 1, 100);
    one.vip = std::clamp<int64_t>(int64_t(part * 12) + roll(-3, 1), 0, 14);
    one.score = place * SCORE_STEP;
    one.medals = 40 * growing(5000);

    // Heroes at their lowest star, raised by the better players.
    std::vector<int64_t> known;
    for (int64_t id : NoGetCardData) known.push_back(id);
    std::shuffle(known.begin(), known.end(), random);
    const size_t count = place < 25 ? 2 : size_t(std::min(6, 3 + place / 60));
    for (size_t i = 0; i < count; ++i) {
        CardRecord hero;
        hero.UUID = 1001 + int64_t(i);
        hero.DataID = known[i];
        for (int star = int(part * 4); star > 0 && Repository.Card[hero.DataID + 100000]; --star) hero.DataID += 100000;
        hero.Level = std::max<int64_t>(growing(1500) * roll(80, 100) / 100, 1);
        hero.Quality = 1;
        hero.Advanced = int64_t(part * 9);
        hero.SkillLv.fill(1);
        hero.SkillLv[0] = 1 + int64_t(part * 60);
        hero.HP = 100;
        one.heroes.push_back(hero);
        one.strength += fightStrength(hero, nullptr, {});
    }
    std::ranges::stable_sort(one.heroes, {},
                             [](const CardRecord& hero) { return Repository.Card[hero.DataID]->PosType; });
    return one;
}
