// The drops of a single fight. They jump out of the enemies and fly to a counter.
#pragma once

#include "battle/view/battle_view.h"

// Distributes the drops over the enemies at random. No enemy carries two drops while there are enough enemies.
std::vector<int> planDrops(size_t drops, size_t enemies);

class FightDrops : public Node {
public:
    // `counter` has the members `chest`, where the drops land, and `collected`. It is only shown if there is anything
    // to win.
    FightDrops(const std::shared_ptr<BattleView>& field, const NodePtr& counter);

private:
    void cardDead(const Card& enemy);
    void createDropAm(const Card& from, int count, const std::string& picture);
    void collect();

    const Ref<BattleView> field;
    const Ref<Node> counter;
    std::map<int64_t, int> carried;  // number of drops by the enemy's id
    int collected = 0;
};
