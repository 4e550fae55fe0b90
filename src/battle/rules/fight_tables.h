// The skills, buffs and figures of a fight, each looked up once and kept for the world's life.
#pragma once

#include "battle/rules/body.h"
#include "battle/rules/skill_kind.h"

class FightTables {
public:
    // None without a row, and for 0.
    const SkillKind* skill(int id);
    const BuffKind* buff(int id);
    // A missing skeleton is replaced by "Card107"; no name gives a body without animations.
    const Body* body(NameId model);

private:
    std::unordered_map<int, std::unique_ptr<SkillKind>> skills;
    std::unordered_map<int, std::unique_ptr<BuffKind>> buffs;
    std::unordered_map<size_t, std::unique_ptr<Body>> bodies;
};
