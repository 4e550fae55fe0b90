// The endless fight of the main screen. A victory leads to the next stage, a defeat to an earlier one, and gates cover
// each change. The conquest map interrupts it for fights against guard bosses.
#pragma once

#include "battle/rules/world.h"

class StageRun : public std::enable_shared_from_this<StageRun> {
public:
    explicit StageRun(std::shared_ptr<GameScene> world);

    const std::shared_ptr<GameScene> world;
    // True if the player has lost twice at one stage without a victory there.
    bool isStuck() const { return defeats >= 2; }
    bool isInRoundAnima = false;  // true for two seconds between two stages, in which all fighters stand still
    std::function<void(bool closes)> mask;
    std::function<void()> resumed;  // called when the endless fight continues after a fight against a guard boss

    // Two functions that restart the endless fight. If a guard boss is being fought, they take effect after that fight.
    void revive();                     // starts at stage 1 after a return to the city
    void reStartMapCombatForground();  // continues at the stage in the player's record

    void startDekaronCombat(int64_t key);  // starts the fight against guard boss n, whose key is 1000 + n
    void reStartMapCombat();               // returns from a guard boss to the stage that was interrupted

private:
    void checkNextRound(int losingSide);
    void beforeRoundAnimation();
    void roundUpdate();
    void setMask(bool closed);
    void goOnAt(int stage);
    void newRound();

    double roundAnimaTime = 0;
    bool isInRoundMask = false;
    int leftStage = 0;  // the stage that a fight against a guard boss has interrupted
    int lostStage = 0, defeats = 0;
};

// The main screen's fight, while that screen exists.
inline std::weak_ptr<StageRun> gStageRun;
