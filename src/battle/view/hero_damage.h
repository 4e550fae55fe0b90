// The heroes of a challenge in two columns, each with their share of the damage.
#pragma once

#include "engine/layout.h"
#include "modes/mission_types.h"

using DamageByHero = std::map<int64_t, double>;  // damage by the id of the hero
double sumOf(const DamageByHero& dealt);
std::string damageText(double damage);

// Shows each hero's share of the damage. The node's position is its upper left corner.
class HeroDamage : public Node {
public:
    HeroDamage(MissionType mode, double width, double rowHeight);
    void show(const DamageByHero& dealt);

private:
    struct Entry {
        int64_t uuid;
        std::shared_ptr<Layout> node;
    };
    std::vector<Entry> entries;
};
