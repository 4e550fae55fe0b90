// Whom a combat card fights.
#include "battle/world.h"

namespace {

// Squared, which is enough for comparing and saves the root.
double squareDistance(const Card& a, const Card& b) {
    const Vec2 way = a.position() - b.position();
    return way.x * way.x + way.y * way.y;
}

}  // namespace

// Keeps a living target, however far it has gone, and replaces a fallen one.
Card* Card::searchMinTarget() {
    if (!isOn) return nullptr;
    if (targetRole && !targetRole->isDead()) return targetRole;
    const bool wasCamp = targetRole && targetRole->isbasecamp;
    targetRole = nullptr;
    // After a fallen camp the card stays where it is, and this call looks for no other target.
    if (wasCamp) {
        stay();
        return nullptr;
    }
    if (world->combatType == CombatTypeCountryWar) {
        const Card* found = seachNearestTargets();
        // With a Distance of 60 it sets out only if the enemy is more than 80 away. As a living
        // target returns early above, this happens only when one is chosen.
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

// Also sets targetRole if it finds someone, and leaves it alone otherwise. In a country war the
// whole field counts; elsewhere only the horizontal way within Distance, and Range has to fit the
// enemy's PosType. Of equally near ones the first in the list wins.
Card* Card::seachNearestTargets() {
    const bool war = world->combatType == CombatTypeCountryWar;
    Card* nearest = nullptr;
    double least = 0;
    for (Card* card : world->currentCards[otherSide()]) {
        if (card->isDead() || (war && !card->isOn)) continue;
        if (!war && Range != RangeHitAll && Range != card->PosType) continue;
        const double distance = war ? squareDistance(*this, *card) : std::abs(card->posX - posX);
        if ((war || distance <= Distance) && (!nearest || distance < least)) nearest = card, least = distance;
    }
    // A camp is attacked only if no card is in reach.
    if (!nearest && !war && world->selfbaseCamp && world->enmeybaseCamp) {
        Card* camp = group == CardGroupFriend ? world->enmeybaseCamp : world->selfbaseCamp;
        if (!camp->isDead() && std::abs(camp->posX - posX) <= Distance) nearest = camp;
    }
    if (nearest) targetRole = nearest;
    return nearest;
}

// Unlike the search above, it ignores Range and Distance and leaves targetRole as it is.
Card* Card::getMiniTargetRole() const {
    Card* nearest = nullptr;
    for (Card* card : world->currentCards[otherSide()])
        if (card->isStanding() && (!nearest || squareDistance(*this, *card) < squareDistance(*this, *nearest))) nearest = card;
    return nearest;
}

// searchMinTarget reads targetRole without knowing whether that card still exists, so links have
// to be cut before the others go.
void Card::forgetOthers() {
    targetRole = grabbed = grabbedBy = nullptr;
    preGenSkill = continuedSpellSkill = nullptr;
    isInActionRelease = isContiningSpell = isLongzhanhit = false;
    tbSkillDelayGetHit.clear();
    stay();
}
