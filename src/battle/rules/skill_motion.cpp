// How a skill travels from its caster to its targets and back, by mode.
#include "battle/rules/skill_script.h"
#include "battle/rules/world.h"

namespace {

constexpr double effectDis = 5;                                                // distance at which homing skills hit
constexpr double SkillOutScreenLeftPosX = -50, SkillOutScreenRightPosX = 618;  // x positions just beyond the field
constexpr double ROPE = 274;                                                   // length of a hook's rope as drawn
constexpr double VOLLEY_HEIGHT = 35;  // a volley's bullets end in the bodies, not at the feet
constexpr double PULL_GROWTH = 1.2, PULL_END = 20;

}  // namespace

void Skill::create(GameScene& scene, const SkillKind& skill, Card* caster, Card* main, uint32_t number) {
    auto kept = std::move(*this);  // the old skill's lists are kept, so that the new cast needn't allocate memory
    *this = Skill();
    targets = std::move(kept.targets), targets.clear();
    friendTargets = std::move(kept.friendTargets), friendTargets.clear();
    props = std::move(kept.props), props.clear();
    bullets = std::move(kept.bullets), bullets.clear();

    world = &scene;
    kind = &skill;
    ID = skill.ID;
    owner = caster, target = main;
    cast = number;
    SpeedB = skill.row->SpeedB;
    const SkillMode mode = skill.mode;
    shown = skill.row->EffectRepeatTimeB <= 0 && skill.row->DelayTimeB <= 0 && mode != SkillModeLink &&
            mode != SkillModeMultiple && mode != SkillModeFixTrack && mode != SkillModeCenterLink &&
            mode != SkillModeMultiBulletCenter && mode != SkillModeMovePosition && mode != SkillModeContinueLink;
}

void Skill::update(double seconds) {
    delta = seconds;
    switch (state) {
        case StateMove:
            _move();
            break;
        case StateFollow:
            _follow();
            break;
        case StateFixTrack:
            _fixTrack();
            break;
        case StateCollisionAnimaCard:
            _collisionAnimaCard();
            break;
        case StateSkillDelay:
            _skillDelay();
            break;
        case StateSkillStay:
            _skillStay();
            break;
        case StateSkillAction:
            _skillAction();
            break;
        case StateSkillMutilBullet:
            _mutilBulletState();
            break;
        case StateSkillMovePositon:
            _movePositon();
            break;
        default:
            break;
    }
    if (world->watched && kind->mode == SkillModeMultiple) _animation();
}

void Skill::makeDestory() {
    if (state != StateDestory) interrupt();
    setState(StateDestory);
}

void Skill::interrupt() {
    if (!objAction || objAction->isEnd) return;
    objAction->interrupt();
    for (auto& [name, prop] : tbActionMap) props[prop].removed = true;
}

// ---- Start of a skill

void Skill::start() {
    if (objAction) {
        shown = false;
        return setState(StateSkillAction);
    }
    giveStartBuffs();
    const SkillRow& row = *kind->row;
    if (owner->isGeneralSkill(ID) && kind->isPlainBlow()) return follow(target);
    genTargets();
    if (kind->InitDropPoint2) show({.effect = kind->InitDropPoint2, .from = {targetsPosX, targetsPosY}});
    if (row.DelayTimeB > 0) {
        stateTime = 0;
        setState(StateSkillDelay);
    } else {
        moveToTarget();
    }
}

void Skill::_skillAction() {
    objAction->update(delta);
    for (Prop& prop : props)
        if (prop.bearer) prop.from = prop.bearer->position();
    if (objAction->isEnd) ownerReach();
}

void Skill::_skillDelay() {
    stateTime += delta;
    if (stateTime < kind->row->DelayTimeB) return;
    shown = true;
    moveToTarget();
}

void Skill::follow(Card* card) {
    if (!card) return ownerReach();
    targetRole = card;
    speed = SpeedB;
    if (speed > 0) return setState(StateFollow);
    setPos(card->position());
    targetReach();
}

void Skill::_follow() {
    Role::_follow();
    heading = {speedX, speedY};
    const Vec2 aim = targetRole->position() + Vec2{targetRoleFixX, targetRoleFixY};
    if ((position() - aim).length() < effectDis) targetReach();
}

void Skill::moveToTarget() {
    const SkillRow& row = *kind->row;
    if (kind->oneselfBuff && kind->oneselfBuff->type == BuffTypeDamageShift)
        extraDamage = std::exchange(owner->shiftDamage, 0);
    lastPosX = owner->posX, lastPosY = owner->posY;
    gravity = row.GravityB;
    const Vec2 end{targetsPosX, targetsPosY - 3};
    switch (kind->mode) {
        case SkillModeCollisionAnimaCard:
            stateTime = owner->castTimeLeft();
            return setState(StateCollisionAnimaCard);
        case SkillModeCollisionCard:
            return charge();
        case SkillModeBulletCenter:
        case SkillModeSustainedEffect:
            shown = true;
            [[fallthrough]];
        case SkillModeCollisionXSkill:
            return moveTo(end.x, end.y, SpeedB);
        case SkillModeMovePosition:
            return throwHook();
        case SkillModeTargetCenter:
            setPos(targetsPosX, targetsPosY);
            return targetReach();
        case SkillModeMultiBulletCenter:
            return fireBullets();
        case SkillModeMulAttacks:
            return targetStay();
        case SkillModeContinueLink:
            layBeam();
            return targetStay();
        default:
            break;
    }
    if (SpeedB != 0 || (kind->mode != SkillModeFixTrack && row.EffectTimeB != 0)) travel(end);
    else place(end);
}

void Skill::travel(Vec2 end) {
    if (kind->isArrow()) end.y += targetRoleFixY;
    if (kind->row->EffectTimeB != 0) SpeedB = (end - position()).length() / kind->row->EffectTimeB;
    moveTo(end.x, end.y, SpeedB);
    if (kind->isArrow()) heading = {speedX, speedY};
}

void Skill::place(Vec2 end) {
    posZ = 0;
    const bool friendly = owner->group == CardGroupFriend;
    switch (kind->row->PositionB) {
        case SkillPositionBPoint:
            setPos(owner->actionPoint());
            break;
        case SkillPositionBSC:
            setPos(WORLD_WIDTH / 2, WORLD_HEIGHT / 2);
            break;
        case SkillPositionBSO:
            setPos(friendly ? 0 : WORLD_WIDTH, 0);
            break;
        default:
            setPos(end);
    }
    if (kind->mode != SkillModeFixTrack) return targetReach();
    show({.effect = kind->ReleaseEffectB, .from = position()});
    stateTime = 0;
    setState(StateFixTrack);
}

void Skill::_fixTrack() {
    stateTime += delta;
    if (stateTime >= kind->row->EffectTimeB) targetReach();
}

// ---- Movement of a skill, and hits on the way

void Skill::_move() {
    const bool atEnd = Role::_move();
    if (gravity != 0) heading = {speedX, speedY - gravity * moveTime};
    if (kind->mode == SkillModeCollisionCard || (kind->mode == SkillModeCollisionSkill && isDoEffect))
        _checkCollision();
    if (kind->mode == SkillModeCollisionXSkill && !isDoEffect) _checkXCollision();
    lastPosX = posX, lastPosY = posY;
    if (atEnd && state == StateMove) _reachTarget();
}

void Skill::_reachTarget() {
    if (isDoEffect) return ownerReach();
    targetReach();
    if (kind->InitDropPoint2) shown = false;
}

// Hits the targets that the skill has passed since the last step.
void Skill::_checkCollision() {
    for (size_t i = targets.size(); i-- > 0;)
        if (isSelfCollisionWith(*targets[i])) targets[i]->handleAction(hit());
}

// Hits the targets that the skill has passed since the last step in the direction of the attack.
void Skill::_checkXCollision() {
    const bool friendly = owner->group == CardGroupFriend;
    for (size_t i = targets.size(); i-- > 0;) {
        const double x = targets[i]->posX;
        if (friendly ? lastPosX < x && x <= posX : lastPosX > x && x >= posX) targets[i]->handleAction(hit());
    }
}

// Hits with a weapon that sweeps with the caster's animation, until that ends.
void Skill::_collisionAnimaCard() {
    stateTime -= delta;
    if (owner->isDead() || owner->state != StateAction || stateTime <= 0) return ownerReach();
    setPos(owner->position() + owner->slotOffset(BodySlot::Collision));
    _checkCollision();
    lastPosX = posX, lastPosY = posY;
}

// The caster runs with the skill, beyond the far edge of the field. `moveToOwner` brings the caster back.
void Skill::charge() {
    ownerPosX = owner->posX, ownerPosY = owner->posY;
    const double edge = owner->group == CardGroupFriend ? SkillOutScreenRightPosX : SkillOutScreenLeftPosX;
    setPos(owner->position());
    gravity = 0;
    owner->drive({edge, owner->posY}, SpeedB, kind->SkillAction2);
    moveTo(edge, owner->posY, SpeedB);
}

void Skill::fireBullets() {
    const Vec2 from = owner->actionPoint() + Vec2{0, SkillHitPosY};
    for (Card* card : targets) {
        const double seconds = SpeedB > 0 ? (card->hitPoint() - from).length() / SpeedB : 0;
        bullets.push_back({card, seconds});
        show({.kind = Prop::Bullet,
              .effect = kind->ReleaseEffectB,
              .from = from,
              .to = card->centrePoint(),
              .seconds = seconds});
    }
    setState(StateSkillMutilBullet);
}

void Skill::_mutilBulletState() {
    for (auto& bullet : bullets) bullet.left -= delta;
    for (size_t i = bullets.size(); i-- > 0;) {
        if (bullets[i].left > 0) continue;
        Card* card = bullets[i].card;
        bullets.erase(bullets.begin() + ptrdiff_t(i));
        card->handleAction(hit());
    }
    if (bullets.empty()) ownerReach();
}

// Shows the bullets of a volley. They don't hit anything: the hits land when the invisible skill itself arrives.
void Skill::_animation() {
    const double repeat = kind->row->EffectRepeatTimeB;
    if (state == StateSkillDelay || repeat <= 0 || skillMutipleTime >= kind->row->EffectStayTimeB - repeat) return;
    skillMutipleTime += delta;
    const int count = int(skillMutipleTime / repeat) + 1;
    if (count <= skillMutipleCount) return;
    skillMutipleCount = count;
    const auto slot = BodySlot(std::min(count, 5) - 1);
    const Vec2 from = owner->body->hasSlot(slot) ? owner->position() + owner->slotOffset(slot) : owner->actionPoint();
    const Vec2 end{targetsPosX, targetsPosY + VOLLEY_HEIGHT};
    const Vec2 scatter = targets.size() == 1 ? Vec2{0, SkillHitPosY / 2}
                                             : Vec2{double(MathRandom(1, 60) - 30), double(MathRandom(1, 60) - 30)};
    const double seconds = SpeedB > 0 ? (end - from).length() / SpeedB : kind->row->EffectTimeB;
    show({.kind = Prop::Bullet, .effect = kind->ReleaseEffectB, .from = from, .to = end + scatter, .seconds = seconds});
}

// ---- The hook flies out in half its time, and then pulls back the figure that it has caught

void Skill::throwHook() {
    stateTime = 0;
    setState(StateSkillMovePositon);
    target = targets.empty() ? nullptr : targets[0];
    const Vec2 from = owner->actionPoint();
    if (target) {
        SpeedB = 2 * (target->centrePoint() - from).length() / kind->row->EffectStayTimeB;
        show({.kind = Prop::Strip,
              .effect = kind->ReleaseEffectB,
              .from = from,
              .to = from,
              .seconds = kind->row->EffectStayTimeB,
              .width = ROPE});
    }
    show({.effect = kind->DropPointB, .from = from, .seconds = kind->row->EffectStayTimeB});
    if (target) target->handleAction(hit());
}

void Skill::_movePositon() {
    const double half = kind->row->EffectStayTimeB / 2;
    stateTime += delta;
    if (stateTime > 2 * half || (target && target->isDead())) return ownerReach();
    if (!target) return;
    owner->findActionPoint();
    const Vec2 from = owner->actionPoint();
    Vec2 head = target->centrePoint();
    if (stateTime <= half) {
        const Vec2 way = head - from;
        if (way.length() > 0) head = from + way * (stateTime / half);
    } else if (!target->isImmunMovePosition()) {
        SpeedB *= PULL_GROWTH;
        const double step = delta * SpeedB, x = target->posX;
        target->pullTo(owner->group == CardGroupFriend ? std::min(x, std::max(x - step, owner->posX + PULL_END))
                                                       : std::max(x, std::min(x + step, owner->posX - PULL_END)));
        head = target->centrePoint();
    }
    if (props.size() < 2) return;
    props[0].from = from;
    props[0].to = props[1].from = head;
    props[1].turn = rotateVector(head - from);
}

void Skill::layBeam() {
    if (targets.empty()) return;
    const Vec2 from = owner->actionPoint(), to = targets[0]->centrePoint();
    const double seconds = kind->row->EffectStayTimeB;
    showStrip(from, to, seconds);
    for (Vec2 end : {from, to}) show({.effect = kind->ReleaseEffectD, .from = end, .seconds = seconds});
    targets[0]->handleAction(hit());
}

// ---- Return to the caster

void Skill::moveToOwner() {
    const double pace = kind->row->SpeedD;
    const bool friendly = owner->group == CardGroupFriend;
    Vec2 home = owner->position();
    if (kind->mode == SkillModeCollisionAnimaCard || kind->mode == SkillModeBulletCenter) return ownerReach();
    if (kind->mode == SkillModeCollisionCard || kind->mode == SkillModeCollisionSkill) {
        if (!owner->isStanding()) return ownerReach();
        gravity = 0;
        if (kind->mode == SkillModeCollisionCard) {
            home = {ownerPosX, ownerPosY};
            // The caster comes in again from behind its own side.
            owner->setPos(friendly ? SkillOutScreenLeftPosX : SkillOutScreenRightPosX, owner->posY);
            owner->drive(home, pace, kind->SkillAction3 ? kind->SkillAction3 : kind->SkillAction2);
        } else {
            home = {owner->readyActionOldPosX, owner->readyActionOldPosY};
            owner->drive(home, pace, {});
        }
        setPos(owner->position());
        lastPosX = posX, lastPosY = posY;
    } else if (pace == 0) {
        return ownerReach();
    }
    moveTo(home.x, home.y, pace);
}

void Skill::ownerReach() {
    owner->finishSpell(*this);
    makeDestory();
}

// ---- What the fight's view draws

void Skill::show(Prop prop) {
    if (!world->watched || !kind->Model || !prop.effect) return;
    prop.model = kind->Model;
    prop.born = world->time;
    props.push_back(prop);
}

void Skill::showStrip(Vec2 from, Vec2 to, double seconds) {
    show({.kind = Prop::Strip, .effect = kind->ReleaseEffectB, .from = from, .to = to, .seconds = seconds});
}
