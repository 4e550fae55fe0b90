// The endless run through the stages in one world: a won stage leads up, a lost one down, and a mask covers each
// change. From the conquest map it turns aside for a fight with a guard boss.
#pragma once

#include "battle/rules/world.h"

class StageRun : public std::enable_shared_from_this<StageRun> {
public:
    explicit StageRun(std::shared_ptr<GameScene> world);

    const std::shared_ptr<GameScene> world;
    bool isStuck() const { return defeats >= 2; }  // at one stage, with no victory there
    bool isInRoundAnima = false;                   // two seconds between two stages, in which everybody stands
    std::function<void(bool closes)> mask;
    std::function<void()> resumed;  // it goes on after a guard boss

    // These two let a fight with a guard boss come to its end, and count afterwards.
    void revive();                     // from stage 1, after a return to the city
    void reStartMapCombatForground();  // at the stage that the player's record names

    void startDekaronCombat(int64_t key);  // guard boss n has the key 1000 + n
    void reStartMapCombat();               // back from it to the stage that was left

private:
    void checkNextRound(int losingSide);
    void beforeRoundAnimation();
    void roundUpdate();
    void setMask(bool closed);
    void goOnAt(int stage);
    void newRound();

    double roundAnimaTime = 0;
    bool isInRoundMask = false;
    int leftStage = 0;  // by a fight with a guard boss
    int lostStage = 0, defeats = 0;
};

// The one of the main screen, while it stands.
inline std::weak_ptr<StageRun> gStageRun;
