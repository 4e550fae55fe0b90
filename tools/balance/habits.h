// What a sensible player does. He pays with his pocket money alone, and takes no advice but the guide's.
#pragma once

#include "runtime/repository.h"
#include "server/answers.h"
#include "tools/balance/player.h"

// He comes at noon and in the evening.
constexpr double MONDAY = 1756656000;  // 2025-09-01
constexpr double NOON_VISIT = 12.5 * HOUR, EVENING_VISIT = 20 * HOUR, VISIT = HOUR / 2;

// ---- guide.cpp
// Does the guide's steps as far as the stages allow. It leaves the guard boss and the return to the climb.
void followGuide(Player& player);

// ---- climb.cpp
// The stage run with its guard bosses, and the return to the city once it has come to a halt.
class Climb {
public:
    explicit Climb(Player& player) : player(player) {}
    void resume();  // after a login
    void playStage();
    void returnForLevel();      // if that raises his role level
    void leave();               // makes the hours of his absence pay
    std::vector<int64_t> ends;  // the stage that each finished climb has reached

private:
    void fightGuardBosses();
    void returnToCity();

    Player& player;
    GameScene world{CombatTypeMap};
    int64_t reached = 1;
    std::vector<int64_t> defeats;  // the recent ones, each as the stage that he had reached by then
    int64_t bossFrom = 0;          // the stage at which he tries a guard boss again who has beaten him
};

// ---- challenges.cpp: one fight each, true if he has won
// Fights what a ready operation has opened, and reports it as the client does.
bool fightAndReport(Player& player, int combatType, CombatData data, SystemId system, const char* upload,
                    int64_t wayPoint = 0);
bool fightInArena(Player& player);
bool fightTrial(Player& player, int family, int level);
bool fightInTower(Player& player);
void lineUpFor(Player& player, int64_t army);  // as he marches
// As many as he has the patience for.
void visitArena(Player& player);
void visitTrials(Player& player);
void visitTower(Player& player);
int64_t visitWorldBoss(Player& player);  // gives his rank, 0 without one

// ---- war.cpp
void marchToTheFront(Player& player);
int64_t attackInWar(Player& player);  // gives his rank in the camp, 0 without one

// ---- town.cpp
void visitTown(Player& player, double until);
// On from the last stage that he has won, normal (1) or elite (2). False where he loses or may not fight.
bool fightNextStage(Player& player, int64_t mode);
void raiseQualities(Player& player);  // of his heroes and of what they wear

// ---- errands.cpp
void collectRewards(Player& player);  // sign-in, mail, tasks, code words, what the bag holds
void claimRewards(Player& player);    // those of them that are paid everywhere
void emptyBag(Player& player);
void tendMine(Player& player);
void greetFriends(Player& player);

// ---- raising.cpp
void spendIdleGold(Player& player);
void investIdleGold(Player& player);  // all of it, in the idle tasks
// Heroes, march and dragon soul. A hero who leaves the march loses his temporary levels, so `regroup` waits for a
// return.
void raiseHeroes(Player& player);
void regroup(Player& player);
bool wouldMarch(const Player& player, int64_t dataId);
double promiseOf(int64_t dataId);  // what a hero is worth in the long run
void tendEquipment(Player& player);

// ---- shopping.cpp
void goShopping(Player& player);
// Buys what is on offer there, if he wants it and can pay.
void buyIn(Player& player, int shop, const std::function<bool(const ShopRow&)>& wants);
void spendPocketMoney(Player& player);
// What he may spend on small things: he saves for the places in the march, and keeps some coins for the dragon soul.
int64_t spareDiamonds(const Player& player);
int64_t spareCoins(const Player& player);
