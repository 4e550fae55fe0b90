// Checks that a new player can win the fights of the guide with the heroes and levels that they have by then.
#include <gtest/gtest.h>

#include "battle/rules/world.h"
#include "modes/campaign/stage_run.h"

namespace {

constexpr int MULAN = 50200024, DIAOCHAN = 50200020, QINQIONG = 50100011;

struct Guided {
    const char* what;
    int combatType, row;  // row: the stage's number, or the row in the table of the fight's mode
    std::vector<int> heroes;
    int level;  // temporary level of the heroes
    bool stunts = true;
};

std::vector<int> enemiesOf(const Guided& fight) {
    std::vector<int> enemies;
    auto take = [&](const auto& list) {
        std::ranges::copy_if(list, std::back_inserter(enemies), [](int id) { return id != 0; });
    };
    if (fight.combatType == CombatTypeMap) take(stageMission(fight.row)->Monster);
    else if (fight.combatType == CombatTypeDekaron) take(Repository.Dekaron[fight.row]->MonsterID);
    else if (fight.combatType == CombatTypeTower) take(Repository.Tower[fight.row]->CardID);
    else take(Repository.Instance[fight.row]->MonsterID);
    return enemies;
}

bool wins(const Guided& fight, double seed) {
    GameScene world(fight.combatType);
    world.MissionID = world.currRound = fight.row;
    world.random.SRANDOM(seed);
    SideEntries mine, theirs;
    for (int id : fight.heroes)
        mine.cards.push_back({.UUID = int64_t(1001 + mine.cards.size()), .DataID = id, .TempLevel = fight.level});
    for (int id : enemiesOf(fight)) theirs.cards.push_back({.UUID = int64_t(101 + theirs.cards.size()), .DataID = id});
    if (fight.combatType == CombatTypeMap) mine.baseCamp = 56001001, theirs.baseCamp = 56002001;
    world.setSides(mine, theirs);
    world.fixPosId();
    world.startRound();
    world.isAutoCombat = fight.stunts;
    while (!world.isOver && world.time < 200) world.step();
    return world.losingSide == CardGroupEnemy;
}

}  // namespace

TEST(GuidedFights, CanBeWonWithTheHeroesOfTheGuide) {
    loadRepository();
    const std::vector<int> three{MULAN, DIAOCHAN, QINQIONG};
    for (const Guided& fight : std::vector<Guided>{{"stage 1 with plain attacks", CombatTypeMap, 1, {MULAN}, 0, false},
                                                   {"stage 5 with plain attacks", CombatTypeMap, 5, {MULAN}, 0, false},
                                                   {"stage 30", CombatTypeMap, 30, three, 25},
                                                   {"guard boss 1", CombatTypeDekaron, 100001, three, 28},
                                                   {"stage 50", CombatTypeMap, 50, three, 42},
                                                   {"trial 100001", CombatTypeInstance, 100001, three, 0},
                                                   {"tower 1", CombatTypeTower, 100001, three, 0}})
        for (double seed : {1, 2, 3}) EXPECT_TRUE(wins(fight, seed)) << fight.what;
}
