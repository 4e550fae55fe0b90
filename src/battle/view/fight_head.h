// The bar above a single fight. It shows the boss's hit points, both players, or the name of the place, and the time
// that is left.
#pragma once

#include "battle/rules/world.h"
#include "ui/view.h"

class FightHead : public View {
public:
    explicit FightHead(std::shared_ptr<GameScene> world);

private:
    void showBoss();
    void showPlayers();
    void showPlayer(const std::string& side, int64_t id, int64_t face, const std::string& name, int64_t strength);
    void follow();
    const Card* boss() const;  // the boss; null once the fight was left
    const std::shared_ptr<GameScene> world;
};
