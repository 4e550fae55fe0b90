// Counts towards the level's targets and its score, and decides when the level is passed.
#include "puzzle/rules/pass.h"

namespace puzzle {

int pveRecorElementZ(pCombat& combat, int type, int count) {
    const int position = combat.targetOf(type);
    if (position == NO_TARGET) return NO_TARGET;
    Target& target = combat.pCRecords[size_t(position)];
    target.Index = target.num ? std::min(target.Index + count, target.num + 1) : target.Index + count;
    combat.PassCondition |=
        std::ranges::all_of(combat.pCRecords, [](const Target& each) { return each.num && !each.missing(); });
    return position;
}

// A score level is played to its last move, or to the end of its time.
void addScore(pCombat& combat, int points) {
    combat.PVEScore += points;
    const Level& level = *combat.level;
    if (level.mode == PVEPlayModelScore && combat.usedAllSteps())
        combat.PassCondition |= combat.PVEScore >= level.passScore;
}

}  // namespace puzzle
