// Moves that a fighter doesn't make by itself: pushes, throws and the grab.
#include "battle/rules/animation_names.h"
#include "battle/rules/world.h"

namespace {

constexpr double fspeed = 280;            // the speed of a throw into the air, in points a second
constexpr double WALK_BACK = 30;          // the speed in points a second at which a figure walks back after a push
constexpr int LAST_PUSH = 7, LET_GO = 8;  // the numbers of the hits with which a series of pushes and a grab end
const double STEEP = std::sin(70 * PI / 180), FLAT = std::cos(70 * PI / 180);

}  // namespace

void Card::call(CardCall what, const Hit& hit, int onset) {
    if (what == CardCall::HitMove) world->tell({.kind = Cue::HitMove, .card = this});
    if (what == CardCall::longzhanhit) longzhanhit(hit, onset);
}

// ---- Throws into the air

void Card::hitFly() {
    if (isbasecamp || !isStanding() || isLongzhanhit || bylongzhanhit) return;
    throwUp(fspeed * FLAT, fspeed * STEEP, posY);
}

void Card::throwUp(double vx, double vy, double landing) {
    fspeedx = group == CardGroupFriend ? -vx : vx;
    fspeedy = vy;
    hitflyPointY = landing;
    breakContinuedSpellSkill();
    breakActionCombo();
    endReadyAction();
    setState(StateHitfly);
    world->checkGroupSub();
}

void Card::_hitfly() {
    const double before = fspeedy;
    fspeedy -= FALL * delta;
    const double y = posY + (fspeedy + before) / 2 * delta;
    setPos(posX + fspeedx * delta, std::max(y, hitflyPointY));
    if (y > hitflyPointY) return;
    isActionKeyDone = isActionAnimationDone = true;
    resetState();
    if (isInStun() || has(BuffTypeDisarmy)) standFree();
    else moveTo(groupMoveX, groupMoveY);
}

double Card::groundY() const {
    if (isHitlfy()) return std::min(hitflyPointY, posY);
    return bylongzhanhit && bylongzhanhit->isLongzhanhit ? std::min(bylongzhanhit->posY - 1, posY) : posY;
}

// ---- Pushes

void Card::walkHome() { isInHitMove = moveTo(groupMoveX, posY, WALK_BACK); }

void Card::skillhitMove(const Buff& buff) {
    if (isbasecamp || !isStanding() || isLongzhanhit || bylongzhanhit || isHitlfy()) return;
    Card& caster = *buff.hit.owner;
    const double push = buff.kind->row->IntValue / 7.;
    breakContinuedSpellSkill();
    breakActionCombo();
    setPos(std::clamp(posX + (caster.posX < posX ? push : -push), 0., WORLD_WIDTH), posY);
    walkHome();
    caster.searchMinTarget();
}

void Card::multilSkillhitMove(const Buff& buff, int onset) {
    if (isbasecamp || !isStanding() || isLongzhanhit || bylongzhanhit || isHitlfy() || isByImmcontrol()) return;
    Card& caster = *buff.hit.owner;
    const double push = buff.kind->row->IntValue / 7.;
    breakContinuedSpellSkill();
    breakActionCombo();
    setPos(posX + (caster.group == CardGroupFriend ? push : -push), posY);
    isInHitMove = true;
    if (onset != LAST_PUSH) return;
    walkHome();
    caster.searchMinTarget();
}

// Pulls the fighter along the field. If it was walking, it goes on from there.
void Card::pullTo(double x) {
    setPos(x, posY);
    if (state == StateMove) Role::moveTo(targetX, targetY);
}

// ---- The grab: the caster holds the nearest enemy from the first hit of its skill to the last

void Card::longzhanhit(const Hit& hit, int onset) {
    if (isImmunLongZhanAttack()) return;
    Card& caster = *hit.owner;
    if (onset == 0 && caster.grabbed == this) caster.isLongzhanhit = true;
    if (onset == LET_GO && caster.isLongzhanhit) caster.endLongzhanhit();
}

void Card::longzhanHitting() {
    if (grabbed && grabbed->isStanding() && !grabbed->isHitlfy())
        grabbed->setPos(position() + slotOffset(BodySlot::Point));
}

// Ends a grab. If the caster has only marked an enemy and doesn't hold it yet, the mark is removed.
void Card::endLongzhanhit() {
    if (!grabbed) return;
    Card& victim = *std::exchange(grabbed, nullptr);
    victim.bylongzhanhit = nullptr;
    if (std::exchange(isLongzhanhit, false) && victim.isStanding()) victim.endLongzhanhithitfly();
}

// Throws the fighter off after a grab. The fighter flies flatter than with `hitFly`, and lands in its own row.
void Card::endLongzhanhithitfly() { throwUp(fspeed * FLAT, fspeed * FLAT, groupMoveY); }
