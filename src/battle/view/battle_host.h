// What the two screens share on which a single fight is fought: the field, what stands around it, and the pause.
#pragma once

#include "battle/view/battle_view.h"
#include "modes/mission_types.h"
#include "ui/view.h"

// Its layout has the members `battle` (a clip), `head`, `heroBar` and `ensign`.
class BattleHost : public View {
public:
    // Ends the running fight, builds this one behind the loading screen and shows it as the scene of that name.
    void start(const std::string& scene);

protected:
    BattleHost(const std::string& layout, int64_t mission, MissionType mode, CombatData data, int combatType);
    virtual void begin() {}    // both sides stand, and the first step is still to come
    virtual void leave() = 0;  // without a result: the player has given up, or his report was refused
    // Until then an answer belongs to an earlier fight, which the player has left without waiting for it.
    bool hasReported() const { return world->isOver; }

    const MissionType mode;
    const std::shared_ptr<GameScene> world;

private:
    void furnish();
};

// A window that holds the fight for as long as it is open.
class FightPause : public View {
protected:
    FightPause(const std::string& layout, const std::string& stackName, bool canClose = true)
        : View(layout, stackName, canClose) {}
    void opened() override { world->isPause = true; }
    void closed() override { world->isPause = false; }

private:
    const std::shared_ptr<GameScene> world = gWorldData;
};
