// How a fighter finds its targets.
#include "battle/rules/world.h"

namespace {

double squareDistance(const Card& a, const Card& b) {
    const Vec2 way = a.position() - b.position();
    return way.x * way.x + way.y * way.y;
}

// The nearest enemy in a straight line, at any distance, among those that `counts` accepts.
Card* nearestEnemy(const Card& of, bool (*counts)(const Card&)) {
    Card* nearest = nullptr;
    for (Card* card : of.world->currentCards[of.otherSide()])
        if (counts(*card) && (!nearest || squareDistance(of, *card) < squareDistance(of, *nearest))) nearest = card;
    return nearest;
}

}  // namespace

// Finds the fighter's target. A living target is kept, however far it has gone, and a fallen one is replaced.
Card* Card::searchMinTarget() {
    if (!isOn) return nullptr;
    if (targetRole && !targetRole->isDead()) return targetRole;
    const bool wasCamp = targetRole && targetRole->isbasecamp;
    targetRole = nullptr;
    if (wasCamp) {
        stay();
        return nullptr;
    }
    if (world->combatType == CombatTypeCountryWar) {
        const Card* found = cwSeachNearestTargets();
        if (found && (found->position() - position()).length() > Distance + 20) {
            resetState();
            moveTo(found->posX, found->posY);
        }
        return targetRole;
    }
    seachNearestTargets();
    if (state != StateMove) {
        resetState();
        moveTo(groupMoveX, groupMoveY);
    }
    return targetRole;
}

// The nearest enemy within reach. Only the distance along x counts. The enemy's camp comes last.
Card* Card::seachNearestTargets() {
    if (world->combatType == CombatTypeCountryWar) return cwSeachNearestTargets();
    auto away = [this](const Card* card) { return std::abs(card->posX - posX); };
    Card* nearest = nullptr;
    for (Card* card : world->currentCards[otherSide()]) {
        if (card->isDead() || (Range != RangeHitAll && Range != card->PosType) || away(card) > Distance) continue;
        if (!nearest || away(card) < away(nearest)) nearest = card;
    }
    if (!nearest && world->selfbaseCamp && world->enmeybaseCamp) {
        Card* camp = group == CardGroupFriend ? world->enmeybaseCamp : world->selfbaseCamp;
        if (!camp->isDead() && away(camp) <= Distance) nearest = camp;
    }
    if (nearest) targetRole = nearest;
    return nearest;
}

Card* Card::cwSeachNearestTargets() {
    Card* nearest = nearestEnemy(*this, [](const Card& card) { return card.isOn && !card.isDead(); });
    if (nearest) targetRole = nearest;
    return nearest;
}

Card* Card::getMiniTargetRole() const {
    return nearestEnemy(*this, [](const Card& card) { return card.isStanding(); });
}

void Card::forgetOthers() {
    targetRole = grabbed = bylongzhanhit = nullptr;
    preGenSkill = continuedSpellSkill = nullptr;
    isInActionRelease = isContiningSpell = isLongzhanhit = false;
    tbSkillDelayGetHit.clear();
    stay();
}
