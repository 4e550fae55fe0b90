// The skills, buffs and figures of a fight. Each is looked up once and kept as long as the fight's world.
#pragma once

#include "battle/rules/body.h"
#include "battle/rules/skill_kind.h"

class FightTables {
public:
    // Return the skill or buff with this id; null for 0, and if the table has no such row.
    const SkillKind* skill(int id);
    const BuffKind* buff(int id);
    // The timing of a model's skeleton. "Card107" replaces a missing one. Without a name there are no animations.
    const Body* body(NameId model);

private:
    std::unordered_map<int, std::unique_ptr<SkillKind>> skills;
    std::unordered_map<int, std::unique_ptr<BuffKind>> buffs;
    std::unordered_map<size_t, std::unique_ptr<Body>> bodies;
};
