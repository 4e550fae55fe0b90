// Lets two line-ups fight, to balance heroes and enemies. Prints the results of many fights, or shows one fight:
//   duel 1,5,12 23,64,67       heroes by their numbers, or any figures by their ids; "5:3" means three of number 5
//   duel 1,5,12 stage:300      against a stage, or boss:7, trial:100003, tower:20, march:4, mission:100203
//   duel ranks                 lets random teams of all heroes fight, and ranks the heroes by what they add to a team
//   duel 1,5,12 23,64 window   shows the fight; pictures:FOLDER saves 16 pictures, step=3 tenths of a second apart,
//                              or frames=2 sixtieths, from=3 seconds after the beginning
//   duel 44 23,8 skill window  the same, but only the first hero acts, and casts their stunt again and again
//   duel war [staged] window   the armies of the country war; staged: they form lines first
//   duel index                 which figures show each skill mode and each kind of buff
// Options: star=4 temp=0 medal=1 skill=1 advanced=0 runs=20 size=5 seed=1
//          role=25 is the player's level, which the enemies of march:4 follow
//          ensign=GRADE gives the first side a dragon soul that acts whenever it can. It attacks and defends in turn;
//          casts=1 or casts=2 limits it to one of the two. wide=1 uses the wide formation. states=1 writes each
//          figure's state and buffs at its feet
#include <SDL.h>

#include <iostream>
#include <random>

#include "battle/rules/damage.h"
#include "battle/sides.h"
#include "battle/view/battle_view.h"
#include "battle/view/hero_bar.h"
#include "engine/director.h"
#include "engine/fault.h"
#include "engine/label.h"
#include "engine/painter.h"
#include "engine/sprite.h"
#include "modes/campaign/stage_run.h"
#include "modes/challenges/march_mgr.h"
#include "runtime/repository.h"

namespace {

struct Options {
    std::map<std::string, int> values{{"star", 4},     {"temp", 0},  {"medal", 1},  {"skill", 1},
                                      {"advanced", 0}, {"runs", 20}, {"size", 5},   {"seed", 1},
                                      {"from", 3},     {"step", 3},  {"frames", 0}, {"ensign", 0},
                                      {"casts", 0},    {"wide", 0},  {"states", 0}, {"role", 25}};
    int operator[](const char* name) const { return values.at(name); }
};

// A hero's id at a star, or at the hero's lowest star if that is higher. 0 if there is no such hero.
int heroId(int number, int star) {
    for (int s = star; s <= 6; ++s)
        if (int id = 50000000 + s * 100000 + number; Repository.Card[id]) return id;
    return 0;
}

CardEntry entryOf(int dataId, int64_t uuid, const Options& options) {
    CardEntry entry{.UUID = uuid, .DataID = dataId};
    if (dataId / 1000000 != 50) return entry;
    entry.Level = options["medal"], entry.TempLevel = options["temp"], entry.Advanced = options["advanced"];
    entry.SkillLv.fill(options["skill"]);
    return entry;
}

struct Opponents {
    // `missionId` is the number of the stage, or the row in the table of the fight's mode.
    int combatType = CombatTypeArena, missionId = 0, camp = 0;
    std::vector<int> figures;
};

template <class List>
void take(Opponents& side, const List& list, size_t from = 0, size_t to = 100) {
    for (size_t i = from; i < std::min(to, list.size()); ++i)
        if (list[i]) side.figures.push_back(list[i]);
}

// Reads one side of a duel, such as "1,5,23:2" or "stage:300".
std::optional<Opponents> readSide(const std::string& text, const Options& options) {
    Opponents side;
    const size_t colon = std::min(text.find(':'), text.size());
    const std::string kind = text.substr(0, colon);
    const int number = colon < text.size() ? std::atoi(text.c_str() + colon + 1) : 0;
    if (kind == "stage") {
        side = {CombatTypeMap, number, 56002001};
        take(side, stageMission(number)->Monster);
    } else if (kind == "boss") {
        side = {CombatTypeDekaron, 100000 + number};
        take(side, Repository.Dekaron[side.missionId]->MonsterID);
    } else if (kind == "trial") {
        side = {CombatTypeInstance, number};
        take(side, Repository.Instance[number]->MonsterID);
    } else if (kind == "tower") {
        side = {CombatTypeTower, 100000 + number};
        take(side, Repository.Tower[side.missionId]->CardID);
    } else if (kind == "march") {
        side = {CombatTypeMarch, 100000 + number};
        take(side, Repository.March[side.missionId]->EnemyId);
    } else if (kind == "mission") {
        side = {CombatTypeInstance, number};
        take(side, Repository.Mission[number]->Monster, 20);
    } else {
        std::istringstream list(text);
        for (std::string word; std::getline(list, word, ',');) {
            const int id = std::atoi(word.c_str()),
                      times = word.find(':') < word.size() ? std::atoi(word.c_str() + word.find(':') + 1) : 1;
            const int figure = id < 1000 ? heroId(id, options["star"]) : id;
            if (!Repository.Card[figure]) return {};
            side.figures.insert(side.figures.end(), size_t(times), figure);
            // In an arena fight, monsters would have no stats.
            if (figure / 1000000 != 50) side.combatType = CombatTypeInstance;
        }
    }
    if (side.figures.empty()) return {};
    return side;
}

struct Result {
    bool won = false;
    double seconds = 0;
    std::array<double, SIDES> health{};  // share of the HP that each side has left
    struct Figure {
        std::string name;
        double damage = 0, healed = 0, taken = 0;
        bool lives = false;
    };
    std::array<std::vector<Figure>, SIDES> figures;
};

void prepare(GameScene& world, const std::vector<int>& friends, const Opponents& enemies, const Options& options,
             int seed) {
    world.random.SRANDOM(seed);
    if (enemies.combatType == CombatTypeMap) world.currRound = enemies.missionId;
    else world.MissionID = enemies.missionId;
    SideEntries mine, theirs;
    for (int id : friends) mine.cards.push_back(entryOf(id, int64_t(1001 + mine.cards.size()), options));
    for (int id : enemies.figures) {
        theirs.cards.push_back(entryOf(id, int64_t(101 + theirs.cards.size()), options));
        if (enemies.combatType == CombatTypeMarch)
            theirs.cards.back().Level = getMarchEnemyLv(enemies.missionId, options["role"]);
    }
    if (enemies.camp) mine.baseCamp = 56001001, theirs.baseCamp = enemies.camp;
    if (options["ensign"]) mine.ensign = {.DataID = 55000000 + options["ensign"]};
    world.setSides(mine, theirs);
    world.createEnsign(mine, theirs);
    options["wide"] ? world.fixPosId2() : world.fixPosId();
    world.startRound();
    world.afterCards = [&world, casts = options["casts"]] {
        if (!world.checkTouchMove()) return;
        const bool defends = world.releaseEnsignAtkCount > world.releaseEnsignDefCount;
        world.startEnsignAnima(CardGroupFriend, casts ? casts : defends ? Ensign_Def_Skill : Ensign_Atk_Skill);
    };
}

Result fight(const std::vector<int>& friends, const Opponents& enemies, const Options& options, int seed) {
    GameScene world(enemies.combatType);
    prepare(world, friends, enemies, options, seed);
    while (!world.isOver && world.time < 600) world.step();

    Result result{.won = world.losingSide == CardGroupEnemy, .seconds = world.time};
    for (size_t side : {size_t(CardGroupFriend), size_t(CardGroupEnemy)}) {
        double left = 0, full = 0;
        for (const Card* card : world.currentCards[side]) {
            const bool lives = !card->isDead();
            left += lives ? card->getHP() : 0, full += card->getMaxHP();
            result.figures[side].push_back(
                {card->Name, card->getTotalDamage(), card->getTotalHeal(), card->getTotalDamaged(), lives});
        }
        result.health[side] = full > 0 ? left / full : 0;
    }
    return result;
}

int duel(const std::string& left, const std::string& right, const Options& options) {
    auto mine = readSide(left, options), theirs = readSide(right, options);
    if (!mine || !theirs) return std::cerr << "No such line-up\n", 1;
    const int runs = options["runs"];
    int wins = 0;
    double shortest = 1e9, longest = 0, sum = 0, health = 0;
    Result all;
    for (int run = 0; run < runs; ++run) {
        Result result = fight(mine->figures, *theirs, options, options["seed"] + run);
        wins += result.won;
        sum += result.seconds, health += result.health[CardGroupFriend] - result.health[CardGroupEnemy];
        shortest = std::min(shortest, result.seconds), longest = std::max(longest, result.seconds);
        for (size_t side = 0; side < SIDES; ++side) {
            all.figures[side].resize(result.figures[side].size());
            for (size_t i = 0; i < result.figures[side].size(); ++i) {
                auto &to = all.figures[side][i], &from = result.figures[side][i];
                to.name = from.name;
                to.damage += from.damage / runs, to.healed += from.healed / runs, to.taken += from.taken / runs;
            }
        }
    }
    printf("%d of %d won, %.1f s (%.1f to %.1f), health left %+.0f %%\n", wins, runs, sum / runs, shortest, longest,
           health / runs * 100);
    for (size_t side : {size_t(CardGroupFriend), size_t(CardGroupEnemy)}) {
        printf("%12s %12s %12s\n", "damage", "healed", "taken");
        for (auto& figure : all.figures[side])
            printf("%12.0f %12.0f %12.0f  %s\n", figure.damage, figure.healed, figure.taken, figure.name.c_str());
    }
    return 0;
}

// ---- Lists and pictures

std::string buffName(int type) {
    return *BuffText(BuffType(type)) ? BuffText(BuffType(type)) : "#" + std::to_string(type);
}

// Prints which figures show each skill mode and each kind of buff. Heroes stand by their numbers, guard bosses as the
// line-up that brings them into a duel.
int listShows() {
    std::map<int, std::string> modes, buffs;
    GameScene world;
    auto note = [&](int id, const std::string& name) {
        const auto card = Repository.Card[id];
        std::vector skills{card->Skill0, card->TransAttack, card->TransSkill};
        skills.insert(skills.end(), card->SkillID.begin(), card->SkillID.end());
        auto once = [&](std::string& list) { list += list.ends_with(" " + name) ? "" : " " + name; };
        for (int skill : skills) {
            const SkillKind* kind = world.tables.skill(skill);
            if (!kind) continue;
            once(modes[kind->mode]);
            for (auto* buff :
                 {kind->buffs[0].buff, kind->buffs[1].buff, kind->buffs[2].buff, kind->oneselfBuff, kind->friendlyBuff})
                if (buff) once(buffs[buff->type]);
        }
    };
    for (int number = 1; number < 1000; ++number)
        if (int id = heroId(number, 6)) note(id, std::to_string(number));
    for (int64_t id : Repository.Dekaron.ids())
        note(Repository.Dekaron[id]->MonsterID[0], "boss:" + std::to_string(id % 1000));
    for (auto& [mode, who] : modes) printf("mode %2d:%s\n", mode, who.c_str());
    for (auto& [type, who] : buffs) printf("buff %2d %s:%s\n", type, BuffText(BuffType(type)), who.c_str());
    return 0;
}

// Lets the first hero cast their stunt again and again. All others stand still and keep their full HP.
void showOneSkill(GameScene& world) {
    for (Card* card : world.cards) {
        card->isCanDoAction = false;
        if (card->isStanding()) card->setHP(card->getMaxHP());
    }
    Card& hero = *world.currentCards[CardGroupFriend][0];
    if (hero.CDTime < 3 || hero.isInActionRelease || hero.state == StateMove) return;
    hero.isCanDoAction = true;
    hero.targetRole = hero.getMiniTargetRole();
    if (hero.doStunt()) hero.reSetSkillCDTime();
    hero.isCanDoAction = false;
}

// Writes each figure's state and buffs at its feet.
void writeStates(const BattleView& view, Node& notes) {
    static const std::map<int, const char*> STATES{
        {StateStay, "stay"},         {StateMove, "move"},     {StateHitfly, "hitfly"}, {StateMoveRest, "rest"},
        {StateActionReady, "ready"}, {StateAction, "action"}, {StateStun, "stun"},     {StateDisarmy, "disarmy"},
        {StateDie, "die"},           {StateRelife, "relife"}, {StateAppear, "appear"}};
    notes.removeChildren();
    for (const Card* card : view.world->cards) {
        if (!STATES.contains(card->state)) continue;
        std::string words = STATES.at(card->state);
        for (int type = 1; type < BUFF_TYPES; ++type)
            if (card->has(BuffType(type))) words += " " + buffName(type);
        auto note = notes.add(at(make<Label>(words, 7.5, colourOf("paper")), view.scenePlace(*card) - Vec2{0, 6}));
        note->edgeWidth = 1;
    }
}

// Shows the fight in `gWorldData` in a window, or saves pictures of it if `folder` is given.
int show(const Options& options, const std::string& folder) {
    if (!Screen::open(folder.empty())) return std::cerr << "No window can be opened\n", 1;
    auto scene = make<Node>();
    scene->add(make<Fill>(colourOf("ink")));
    const Rect shown = gWorldData->combatType == CombatTypeCountryWar ? Rect{0, 0, 480, 325} : Rect{-20, 250, 400, 290};
    auto view = scene->add(at(make<BattleView>(gWorldData, shown, 320 / shown.w), {0, 130}, {0, 0}));
    auto notes = scene->add(make<Node>());
    if (options["states"]) notes->onFrame = [&](double) { writeStates(*view, *notes); };
    scene->add(at(make<HeroBar>(), {160, 110}));
    loadHeroBar();
    director().run(scene);

    constexpr int FRAMES = 60;  // the fight is shown with so many frames a second
    constexpr int PICTURES = 16;
    auto pass = [](int frames) {
        while (frames--) director().frame(1. / FRAMES);
    };
    if (folder.empty())
        for (uint32_t next = SDL_GetTicks(); Screen::events(); next += 1000 / FRAMES) {
            pass(1);
            Screen::draw();
            if (const uint32_t now = SDL_GetTicks(); now < next) SDL_Delay(next - now);
            else next = now;
        }
    else pass(options["from"] * FRAMES);
    const int apart = options["frames"] ? options["frames"] : options["step"] * FRAMES / 10;
    for (int i = 1; !folder.empty() && i <= PICTURES; ++i, pass(apart))
        if (!Screen::capture(folder + "/" + (i < 10 ? "0" : "") + std::to_string(i) + ".png")) return 1;
    director().run(make<Node>());
    return 0;
}

// ---- The ranking: by how many percent a hero raises the team's chance to win, by least squares over many teams

struct Place {
    int number = 0, quality = 0;
    double worth = 0, damage = 0, healed = 0, lived = 0, fights = 0;
};

// Solves A x = b; A is symmetric and positive.
std::vector<double> solve(std::vector<std::vector<double>> a, std::vector<double> b) {
    const size_t n = b.size();
    for (size_t i = 0; i < n; ++i)
        for (size_t j = i + 1; j < n; ++j) {
            const double by = a[j][i] / a[i][i];
            for (size_t k = i; k < n; ++k) a[j][k] -= by * a[i][k];
            b[j] -= by * b[i];
        }
    for (size_t i = n; i-- > 0;) {
        for (size_t k = i + 1; k < n; ++k) b[i] -= a[i][k] * b[k];
        b[i] /= a[i][i];
    }
    return b;
}

int ranks(const Options& options) {
    std::vector<Place> heroes;
    for (int number = 1; number < 1000; ++number)
        if (int id = heroId(number, 1)) heroes.push_back({.number = number, .quality = id / 100000 % 10});
    const size_t n = heroes.size();
    std::vector<std::vector<double>> a(n, std::vector<double>(n));
    std::vector<double> b(n);
    for (size_t i = 0; i < n; ++i) a[i][i] = 1;
    std::mt19937 chance{unsigned(options["seed"])};
    std::vector<size_t> order(n);
    std::iota(order.begin(), order.end(), 0);
    double seconds = 0, damage = 0;
    std::vector<double> lengths;
    const size_t size = std::min(size_t(options["size"]), n / 2);
    const int fights = options["runs"] * int(n);
    for (int round = 0; round < fights; ++round) {
        std::shuffle(order.begin(), order.end(), chance);
        std::vector<int> friends;
        Opponents enemies;
        for (size_t i = 0; i < 2 * size; ++i) {
            const int id = heroId(heroes[order[i]].number, options["star"]);
            (i < size ? friends : enemies.figures).push_back(id);
        }
        const Result result = fight(friends, enemies, options, round);
        const double outcome = result.won ? 50 : -50;
        lengths.push_back(result.seconds), seconds += result.seconds;
        std::vector<double> sign(n);
        for (size_t i = 0; i < 2 * size; ++i) {
            Place& hero = heroes[order[i]];
            auto& figure = result.figures[i < size ? size_t(CardGroupFriend) : size_t(CardGroupEnemy)][i % size];
            sign[order[i]] = i < size ? 1 : -1;
            hero.damage += figure.damage / result.seconds, hero.healed += figure.healed / result.seconds;
            hero.lived += figure.lives, ++hero.fights;
            damage += figure.damage / result.seconds;
        }
        for (size_t i = 0; i < 2 * size; ++i) {
            b[order[i]] += sign[order[i]] * outcome;
            for (size_t j = 0; j < 2 * size; ++j) a[order[i]][order[j]] += sign[order[i]] * sign[order[j]];
        }
    }
    auto worth = solve(a, b);
    for (size_t i = 0; i < n; ++i) heroes[i].worth = worth[i];
    damage /= double(fights) * double(2 * size);
    std::ranges::sort(lengths);
    printf("%d fights of %zu against %zu, %.1f s in the middle (%.1f to %.1f for nine of ten)\n", fights, size, size,
           lengths[lengths.size() / 2], lengths[lengths.size() / 20], lengths[lengths.size() * 19 / 20]);
    for (int quality = 4; quality >= 1; --quality) {
        std::vector<Place> group;
        for (auto& hero : heroes)
            if (hero.quality == quality) group.push_back(hero);
        std::ranges::sort(group, std::greater(), &Place::worth);
        double middle = 0;
        for (auto& hero : group) middle += hero.worth / double(group.size());
        printf("\nlowest star %d: %+.1f\n%8s %8s %8s %8s\n", quality, middle, "worth", "damage", "healed", "lived");
        for (auto& hero : group) {
            auto row = Repository.Card[heroId(hero.number, 1)];
            printf("%+8.1f %8.2f %8.2f %7.0f%%  %03d %s\n", hero.worth - middle, hero.damage / hero.fights / damage,
                   hero.healed / hero.fights / damage, hero.lived / hero.fights * 100, hero.number, row->Name.c_str());
        }
    }
    return 0;
}

}  // namespace

int main(int count, char** words) {
    Options options;
    std::vector<std::string> sides;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        const size_t equals = word.find('=');
        if (equals == word.npos) sides.push_back(word);
        else if (auto found = options.values.find(word.substr(0, equals)); found != options.values.end())
            found->second = std::atoi(word.c_str() + equals + 1);
        else return std::cerr << "No option " << word << "\n", 1;
    }
    loadRepository();
    for (auto& fault : takeFaults()) std::cerr << fault << "\n";
    if (sides == std::vector<std::string>{"ranks"}) return ranks(options);
    if (sides == std::vector<std::string>{"index"}) return listShows();
    auto take = [&](const char* word) { return std::erase(sides, word) > 0; };
    const bool skill = take("skill"), staged = take("staged");
    std::optional<std::string> folder;  // the folder for pictures of the fight; "" shows the fight in a window
    if (take("window")) folder = "";
    else if (!sides.empty() && sides.back().starts_with("pictures:")) folder = sides.back().substr(9), sides.pop_back();
    if (folder && sides == std::vector<std::string>{"war"}) {
        gWorldData = std::make_shared<GameScene>(CombatTypeCountryWar);
        gWorldData->random.SRANDOM(options["seed"]);
        const Sides armies = resetCombatData(*gWorldData);
        gWorldData->setSides(armies.friends, armies.enemies);
        gWorldData->cwfixPosId();
        if (staged) gWorldData->cwfixPosIdStep2();
        return show(options, *folder);
    }
    if (sides.size() != 2)
        return std::cerr << "duel LINE-UP LINE-UP [[skill] window|pictures:FOLDER] [runs=20 star=4 …]\n"
                            "duel war [staged] window|pictures:FOLDER\nduel ranks\nduel index\n",
               1;
    if (!folder) return duel(sides[0], sides[1], options);
    auto mine = readSide(sides[0], options), theirs = readSide(sides[1], options);
    if (!mine || !theirs) return std::cerr << "No such line-up\n", 1;
    gWorldData = std::make_shared<GameScene>(theirs->combatType);
    prepare(*gWorldData, mine->figures, *theirs, options, options["seed"]);
    if (skill) gWorldData->afterCards = [] { showOneSkill(*gWorldData); };
    return show(options, *folder);
}
