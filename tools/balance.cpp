// Plays the stage run for a usual player, fights and spending included. It prints his first climb stage by stage, then
// how far each return to the city carries him: balance [returns=12 patience=15 seed=1 every=10 heroes=3 star=0]
// `heroes` is how many march on the first climb: one sets out, the others join behind stage 5, where the first gains
// `star` stars. It fails if the first climb doesn't come to its halt near stage 90.
#include <iostream>
#include <numeric>

#include "battle/world.h"
#include "engine/fault.h"
#include "modes/campaign/conquest_rules.h"
#include "modes/campaign/stage_run.h"
#include "runtime/coin.h"
#include "runtime/repository.h"

namespace {

std::map<std::string, int> options{{"returns", 12}, {"patience", 15}, {"seed", 1},
                                   {"every", 10},   {"heroes", 3},    {"star", 0}};
constexpr int HALTS_FROM = 75, HALTS_BY = 105;

struct Hero {
    int number = 0, lowestStar = 1, star = 1, temp = 0, medal = 1;
    int id() const { return 50000000 + star * 100000 + number; }
};

// What he has gathered besides levels by his nth return: places in the march, levels of skills, advancement, dragon
// soul. His heroes gain their stars one after the other. The fifth place takes the diamonds of his first week.
struct Means {
    size_t places;
    int skill, advanced, dragonSoul;
};
Means meansAfter(int returns) {
    return {size_t(3 + (returns >= 1) + (returns >= 4) + (returns >= 7)), std::min(1 + returns * 6, 100),
            std::min(returns / 2, 12), std::min(returns * 6, 100)};
}
int starAfter(int returns, size_t hero) { return std::clamp(2 + (returns * 3 / 2 + int(hero)) / 6, 2, 6); }

class Player {
public:
    explicit Player(int seed) : seed(seed) {}

    // Climbs until nothing has moved for so many minutes. Gives the best stage.
    void climb(double patience) {
        const double began = time;
        int best = 1;
        double moved = time;
        stage = 1, gold = 10, gained = 0;
        for (Hero& hero : heroes) hero.temp = 0;
        tasks.fill(0);
        while (time - moved < patience * 60 && stage < 10000) {
            const bool won = play(stage);
            stage = std::max(1, stage + (won ? 1 : -1));
            if (stage > best) best = stage, moved = time;
            if (returns == 0 && best == 6) join(size_t(options["heroes"]));
            spend();
            if (returns == 0 && moved == time && best % std::max(options["every"], 1) == 0)
                printf("%8.1f %8d %8d %8d %10s %8.1f %8.0f\n", (time - began) / 60, best, heroes[0].temp,
                       std::accumulate(tasks.begin(), tasks.end(), 0), coinValue(earning).c_str(), lastSeconds,
                       lastHealth * 100);
        }
        history = std::max(history, best);
        reached = best;
        stayed = moved - began;
    }

    // The way back to the city: medals, and the levels that they buy.
    void returnToCity() {
        const ReturnMedals medals = returnMedals(STAGE_KEY + reached, roleLevel);
        roleLevel = std::max(roleLevel, reached / 100);
        cup += double(medals.ofStage + medals.bonus);
        ++returns;
        const Means means = meansAfter(returns);
        join(means.places);
        for (size_t i = 0; i < heroes.size(); ++i)
            heroes[i].star = std::max(heroes[i].lowestStar, starAfter(returns, i));
        for (;;) {
            Hero& least = *std::ranges::min_element(heroes, {}, &Hero::medal);
            const double price = double(Repository.Expend[least.medal + 1]->MedalExpend[least.star > 3]);
            if (price > cup || least.medal >= 3000) break;
            cup -= price, ++least.medal;
        }
    }

    std::vector<Hero> heroes{{24, 2, 2}};
    int returns = 0, reached = 0, history = 0, roleLevel = 1;
    double time = 0, stayed = 0, cup = 0;

private:
    void join(size_t places) {
        static constexpr std::pair<int, int> JOINS[] = {{20, 2}, {11, 1}, {63, 2}, {14, 2}, {5, 3}};
        while (heroes.size() < places) {
            auto [number, star] = JOINS[heroes.size() - 1];
            heroes.push_back({number, star, star});
        }
        heroes[0].star = std::max(heroes[0].star, heroes[0].lowestStar + options["star"]);
    }

    bool play(int n) {
        auto mission = stageMission(n);
        // Far below his best he wins as he won before.
        if (n % 5 && easy && n < history * 2 / 3) return pass(*mission, true);
        GameScene world(CombatTypeMap);
        world.currRound = n;
        world.random.SRANDOM(seed + ++fights);
        const Means means = meansAfter(returns);
        SideEntries mine{.baseCamp = 56001001}, theirs{.baseCamp = 56002001};
        for (const Hero& hero : heroes) {
            CardEntry entry{.UUID = int64_t(1001 + mine.cards.size()),
                            .DataID = hero.id(),
                            .Level = hero.medal,
                            .TempLevel = hero.temp,
                            .Advanced = means.advanced};
            entry.SkillLv.fill(means.skill);
            if (means.dragonSoul) entry.ensignDataID = 55000001, entry.ensignLevel = means.dragonSoul;
            mine.cards.push_back(entry);
        }
        for (int id : mission->Monster)
            if (id) theirs.cards.push_back({.UUID = int64_t(101 + theirs.cards.size()), .DataID = id});
        world.setSides(mine, theirs);
        world.fixPosId();
        world.startRound();
        world.isAutoCombat = n > 5;
        while (!world.isOver && world.time < 600) world.step();
        lastSeconds = world.time;
        double left = 0, full = 0;
        for (const Card* card : world.currentCards[CardGroupFriend])
            left += card->isDead() ? 0 : card->getHP(), full += card->getMaxHP();
        lastHealth = left / full;
        const bool won = world.losingSide == CardGroupEnemy;
        easy = won && lastHealth > .7;
        return pass(*mission, won);
    }

    bool pass(const MissionRow& mission, bool won) {
        const double seconds = lastSeconds / (history > 5 ? 1.5 : 1) + 2;
        time += seconds;
        int kills = 0;
        for (int id : mission.Monster) kills += id != 0;
        double income = won ? coinNumber(mission.KillCoin) * kills : 0;
        for (size_t i = 0; i < tasks.size(); ++i)
            if (tasks[i]) {
                auto row = Repository.HangUp[100001 + int64_t(i)];
                income += coinNumber(row->Reward) * tasks[i] * seconds / row->Time * (1 + std::min(returns, 20) * .05);
            }
        gold += income, gained += income;
        earning = earning * .9 + income / seconds * .1;
        return won;
    }

    // Levels while they can be paid; a task when it pays for itself within ten minutes. He harvests nothing by hand: a
    // task is opened together with its automatic harvest, which outlasts a return.
    void spend() {
        for (bool bought = true; bought;) {
            bought = false;
            for (size_t i = 0; i < tasks.size(); ++i) {
                auto row = Repository.HangUp[100001 + int64_t(i)];
                const double price =
                    tasks[i] ? coinNumber(row->BasicsConsume) * tasks[i] : coinNumber(row->OpenConsume);
                const double harvest = automatic[i] ? 0 : coinNumber(row->AutomaticConsume);
                if (price + harvest <= gold && price < coinNumber(row->Reward) / row->Time * 600)
                    gold -= price + harvest, ++tasks[i], automatic[i] = bought = true;
                if (!tasks[i]) break;
            }
            Hero& least = *std::ranges::min_element(heroes, {}, &Hero::temp);
            const double price = coinNumber(Repository.Expend[least.temp + 1]->CardExpend[least.star > 3]);
            if (least.temp < 1200 && price <= gold) gold -= price, ++least.temp, bought = true;
        }
    }

    int seed, stage = 1, fights = 0;
    double gold = 10, gained = 0, earning = 0, lastSeconds = 10, lastHealth = 0;
    bool easy = false;
    std::array<int, 27> tasks{};
    std::array<bool, 27> automatic{};
};

}  // namespace

int main(int count, char** words) {
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        const size_t equals = std::min(word.find('='), word.size());
        auto found = options.find(word.substr(0, equals));
        if (found == options.end())
            return std::cerr << "balance [returns=12 patience=15 seed=1 every=10 heroes=3 star=0]\n", 1;
        found->second = std::atoi(word.c_str() + std::min(equals + 1, word.size()));
    }
    loadRepository();
    for (auto& fault : takeFaults()) std::cerr << fault << "\n";
    Player player(options["seed"]);
    int firstHalt = 0;
    printf("%8s %8s %8s %8s %10s %8s %8s\n", "minutes", "stage", "level", "tasks", "income/s", "fight s", "health %");
    for (int before = 0; player.returns <= options["returns"];) {
        player.climb(options["patience"]);
        if (player.returns == 0) {
            firstHalt = player.reached;
            printf("\n%8s %8s %8s %10s %10s %10s\n", "returns", "stage", "factor", "hours", "level", "medals");
        }
        printf("%8d %8d %8.2f %10.1f %10d %10d\n", player.returns, player.reached,
               before ? double(player.reached) / before : 0, player.stayed / 3600, player.heroes[0].temp,
               player.heroes[0].medal);
        fflush(stdout);
        before = player.reached;
        if (player.reached >= 10000 || player.reached < 50) break;
        player.returnToCity();
    }
    if (firstHalt >= HALTS_FROM && firstHalt <= HALTS_BY) return 0;
    std::cerr << "the first climb ends at stage " << firstHalt << ", not near 90\n";
    return 1;
}
