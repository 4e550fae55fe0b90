// The habits of the simulated player, who plays sensibly, pays only with pocket money, and takes no advice but the
// guide's.
#pragma once

#include "runtime/repository.h"
#include "server/answers.h"
#include "tools/balance/player.h"

// The player visits the game at noon and in the evening, for half an hour each.
constexpr double MONDAY = 1756656000;  // the Monday on which the simulation begins, 2025-09-01
constexpr double NOON_VISIT = 12.5 * HOUR, EVENING_VISIT = 20 * HOUR, VISIT = HOUR / 2;

// ---- guide.cpp: following the game's guide
// Does the guide's steps as far as the stage run allows. `Climb` fights the guard boss and returns to the city.
void followGuide(Player& player);

// ---- climb.cpp: the stage run
// Plays the stage run with its guard bosses, and returns to the city once the run has come to a halt.
class Climb {
public:
    explicit Climb(Player& player) : player(player) {}
    void resume();  // goes on with the stage run after a login
    void playStage();
    void returnForLevel();      // returns to the city if that raises the player's role level
    void leave();               // invests idle gold and starts a sweep, which pay while the player is away
    std::vector<int64_t> ends;  // the furthest stage of each climb that ended with a return to the city

private:
    void fightGuardBosses();
    void returnToCity();

    Player& player;
    GameScene world{CombatTypeMap};
    int64_t reached = 1;
    std::vector<int64_t> defeats;  // recent defeats, each as the furthest stage at that time
    int64_t bossFrom = 0;          // after a defeat by a guard boss: the stage from which the player tries again
};

// ---- challenges.cpp: each `fight…` function plays one fight, and returns true after a victory
// Plays the fight that the server has just allowed, and uploads its result as the client does.
bool fightAndReport(Player& player, int combatType, CombatData data, SystemId system, const char* upload,
                    int64_t wayPoint = 0);
bool fightInArena(Player& player);
bool fightTrial(Player& player, int family, int level);
bool fightInTower(Player& player);
void lineUpFor(Player& player, int64_t army);  // gives a line-up the same heroes as the player's best one
// Each `visit…` function plays several fights of one of the challenge modes.
void visitArena(Player& player);
void visitTrials(Player& player);
void visitTower(Player& player);
int64_t visitWorldBoss(Player& player);  // returns the player's rank in the fight against the boss, or 0

// ---- war.cpp: the country war
void marchToTheFront(Player& player);
int64_t attackInWar(Player& player);  // returns the player's rank in their camp of the country war, or 0

// ---- town.cpp: the older town
void visitTown(Player& player, double until);
// Fights the next stage of the older campaign, normal (`mode` 1) or elite (2). Returns false after a defeat or a
// refusal.
bool fightNextStage(Player& player, int64_t mode);
void raiseQualities(Player& player);  // raises the qualities of the heroes and of their equipment

// ---- errands.cpp: rewards, the mine and friends
void collectRewards(Player& player);  // claims sign-in, mail and tasks, redeems code words and uses what is in the bag
void claimRewards(Player& player);    // claims only the rewards that a player of the town has, too
void emptyBag(Player& player);
void tendMine(Player& player);
void greetFriends(Player& player);

// ---- raising.cpp: making heroes stronger
void spendIdleGold(Player& player);
void investIdleGold(Player& player);  // spends idle gold only on idle tasks, which pay while the player is away
// Raises the dragon soul and the heroes of the main line-up. A hero who leaves the line-up loses their temporary
// levels, so only `regroup` exchanges heroes, after a return to the city.
void raiseHeroes(Player& player);
void regroup(Player& player);
bool wouldMarch(const Player& player, int64_t dataId);
double promiseOf(int64_t dataId);  // what a hero is worth in the long run
void tendEquipment(Player& player);

// ---- shopping.cpp: buying in shops
void goShopping(Player& player);
// Buys each offer of a shop that `wants` accepts and the player can pay.
void buyIn(Player& player, int shop, const std::function<bool(const ShopRow&)>& wants);
void spendPocketMoney(Player& player);
// The diamonds and gold coins that the player may spend on small things. They save diamonds until the main line-up has
// all its places, and keep some coins for the dragon soul.
int64_t spareDiamonds(const Player& player);
int64_t spareCoins(const Player& player);
