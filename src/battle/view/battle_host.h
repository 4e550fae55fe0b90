// The base class of the two screens that show single fights: the field, everything around it, and the pause.
#pragma once

#include "battle/view/battle_view.h"
#include "modes/mission_types.h"
#include "ui/view.h"

// The base class of a fight's screen. Its layout needs the members `battle` (a clip), `head`, `heroBar` and `ensign`.
class BattleHost : public View {
public:
    // Ends the running fight, builds this screen's fight behind the loading screen, and shows it as the scene `scene`.
    void start(const std::string& scene);

protected:
    BattleHost(const std::string& layout, int64_t mission, MissionType mode, CombatData data, int combatType);
    virtual void begin() {}  // called when both sides are ready, before the first step
    // Leaves the fight without a result, because the player has given up or the report was refused.
    virtual void leave() = 0;
    // True once the fight has reported its result. An answer before that belongs to an earlier fight, which the player
    // left without waiting.
    bool hasReported() const { return world->isOver; }

    const MissionType mode;
    const std::shared_ptr<GameScene> world;

private:
    void furnish();
};

// A window that pauses the fight while it is open.
class FightPause : public View {
protected:
    FightPause(const std::string& layout, const std::string& stackName, bool canClose = true)
        : View(layout, stackName, canClose) {}
    void opened() override { world->isPause = true; }
    void closed() override { world->isPause = false; }

private:
    const std::shared_ptr<GameScene> world = gWorldData;
};
