// What enemies drop in a single fight: it jumps out of them and flies to a counter.
#pragma once

#include "battle/view/battle_view.h"

// How many drops each of so many enemies carries, by chance. While there are enough of them, nobody carries two.
std::vector<int> planDrops(size_t drops, size_t enemies);

class FightDrops : public Node {
public:
    // `counter` has the members `chest`, where the drops land, and `collected`. It shows if there is anything to win.
    FightDrops(const std::shared_ptr<BattleView>& field, const NodePtr& counter);

private:
    void cardDead(const Card& enemy);
    void createDropAm(const Card& from, int count, const std::string& picture);
    void collect();

    const Ref<BattleView> field;
    const Ref<Node> counter;
    std::map<int64_t, int> carried;  // by the enemy's record id
    int collected = 0;
};
