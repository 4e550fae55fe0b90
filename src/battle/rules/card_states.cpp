// Updates a fighter in each step of the fight, by its state: standing, walking, using a skill, stunned or dying.
#include "battle/rules/animation_names.h"
#include "battle/rules/world.h"

namespace {

constexpr double SOLDIER_DEATH = 0.3;
constexpr int APPEAR_HERO = 1;  // heroes whose data id ends in 001 enter the field with a special animation
constexpr double AppearStage1Duration = 0.6, AppearStage2Duration = 0.9;

}  // namespace

void Card::update(double seconds) {
    delta = seconds;
    _stat();
    _buff();
    SM();
    _animation();
    _delayMove();
}

// Lets a fighter without HP die. In the town's dungeons nobody dies.
void Card::_stat() {
    if (isStanding() && getHP() <= 0 && world->worldMode != DungeonMode) die();
}

void Card::_delayMove() {
    if (isNeedDelayMove && !isDead()) moveTo(delayMovePosX, delayMovePosY);
}

void Card::SM() {
    switch (state) {
        case StateMove:
            return _move();
        case StateHitfly:
            return _hitfly();
        case StateMoveRest:
            return _moveRest();
        case StateActionReady:
            return _actionReady();
        case StateAction:
            return _action();
        case StateStun:
            return _stun();
        case StateDisarmy:
            return _disarmy();
        case StateDie:
            return _die();
        case StateRelife:
            return _relife();
        case StateAppear:
            return _stateAppear();
        default:
            return;
    }
}

// ---- States that only wait until their time is over

bool Card::isTimeOver() {
    stateTime += delta;
    return stateTime > stateDuration;
}

void Card::_moveRest() {
    if (isTimeOver()) stay();
}

// Ends a stun. If the fighter finds no target, `searchMinTarget` lets it walk back to its place.
void Card::_stun() {
    if (isTimeOver() && searchMinTarget()) standFree();
}

void Card::_disarmy() {
    if (isTimeOver()) standFree();
}

void Card::_die() {
    if (isTimeOver()) makeDestory();
}

// ---- Animations

void Card::setAnimationName(NameId name, bool loop) {
    if (isSoldier()) {  // a soldier's frames always loop
        playing = {name, true, 0, 1, playing.serial + 1};
        return;
    }
    if (isInTrans()) {
        name = NameId(transName.text() + name.text());
    } else if (transName && playing.name.text().starts_with(transName.text())) {
        world->tell({.kind = Cue::Effect, .card = this, .model = Model, .effect = transBackEffect});
        transBackEffect = {};
    }
    requested = name;
    requestedLoop = loop;
    requestedPace = 1;
    isAmDone = false;
}

void Card::_animation() {
    auto start = [this](NameId name, bool loop, double pace, double elapsed) {
        playing = {name, loop, elapsed, pace, playing.serial + 1};
    };
    if (!isAmDone) {
        isAmDone = true;
        if (!body->isSkeleton() || body->seconds(requested) >= 0) start(requested, requestedLoop, requestedPace, 0);
    }
    playing.elapsed += delta * playing.pace;
    if (measured.body != body || measured.name != playing.name)
        measured = {body, playing.name, body->seconds(playing.name)};
    const double length = measured.seconds;
    if (length > 0 && playing.elapsed >= length) {
        // An animation rarely runs over by more than its own length. A subtraction then gives the same result as
        // `fmod`, and is faster.
        if (playing.loop)
            playing.elapsed =
                playing.elapsed < 2 * length ? playing.elapsed - length : std::fmod(playing.elapsed, length);
        else if (isAmDoDefault && !isSoldier()) start(anNameDefault, true, 1, playing.elapsed - length);
    }

    // Reactions to hits that are due at the same time are played in reverse order.
    for (auto& reaction : tbSkillDelayGetHit) reaction.time += delta;
    for (size_t i = tbSkillDelayGetHit.size(); i-- > 0;) {
        if (tbSkillDelayGetHit[i].time < tbSkillDelayGetHit[i].delayTime) continue;
        const Hit hit = tbSkillDelayGetHit[i].hit;
        tbSkillDelayGetHit.erase(tbSkillDelayGetHit.begin() + ptrdiff_t(i));
        GetHit(&hit);
    }
}

Vec2 Card::slotOffset(BodySlot slot) const {
    const Vec2 at = body->slot(slot, playing.name, playing.elapsed) * (0.5 * Scale);
    return {group == CardGroupFriend ? at.x : -at.x, at.y};
}

Vec2 Card::centrePoint() const {
    return body->hasSlot(BodySlot::CenterPoint) ? position() + slotOffset(BodySlot::CenterPoint) : hitPoint();
}

// ---- Walking and standing

bool Card::moveTo(double x, double y, double pace) {
    const bool held = !isActionKeyDone || (!isActionAnimationDone && !isContiningSpell) ||
                      (isContiningSpell && action && action->mode != SkillModeCollisionCard) || isInStun() ||
                      has(BuffTypeDisarmy) || isHitlfy() || bylongzhanhit ||
                      skillActionPreStage != ActionReadyStageNone || isInMovingSkill();
    if (held || !isStanding()) {
        isNeedDelayMove = true;
        delayMovePosX = x, delayMovePosY = y;
        return false;
    }
    Role::moveTo(x, y, pace > 0 ? pace : speed);
    isDriven = false;
    setAnimationName(WALK, true);
    isNeedDelayMove = false;
    return true;
}

// Moves a walking fighter one step. The walk ends as soon as an enemy is in reach, not when the fighter has arrived.
void Card::_move() {
    const bool atEnd = Role::_move();
    if (isDriven) return;
    bool inReach;
    if (world->combatType == CombatTypeCountryWar) {
        inReach = targetRole && (targetRole->position() - position()).length() <= Distance + 20;
    } else {
        const Card* target = searchMinTarget();
        inReach = target && std::abs(target->posX - posX) <= Distance;
    }
    if (inReach) _reachTarget();
    // A dash that reaches no enemy ends here. Otherwise the fighter would stay where the dash has led it.
    else if (atEnd && skillActionPreStage == ActionReadyStage2100) breakActionReady();
}

void Card::_reachTarget() {
    gravity = 0;
    if (skillActionPreStage == ActionReadyStage2100) {
        skillActionPreStage = ActionReadyStage2200;
        setState(StateActionReady);
        return;
    }
    setState(StateMoveRest);
    stateTime = 0, stateDuration = MoveRest;
    isGoingNextRound = isInHitMove = false;
}

void Card::stay() {
    endReadyAction();
    isDriven = false;
    Role::stay();
    setAnimationName(STANDBY, true);
    actionTime = 0;
    isActionKeyDone = isActionAnimationDone = true;
    isInHitMove = false;
}

void Card::celebrate() {
    removeAllBuffs();
    breakContinuedSpellSkill();
    breakActionCombo();
    stay();
    setAnimationName(CELEBRATE, true);
}

void Card::resetState() {
    breakActionReady();
    breakSpellAction();
    breakActionCombo();
    breakContinuedSpellSkill();
    endReadyAction();
    isNeedDelayMove = false;
    speed = MovingSpeed;
    gravity = 0;
    isInHitMove = false;
    isActionKeyDone = isActionAnimationDone = true;  // the old action must not delay the fighter's next walk
    setState(StateSuspend);
}

void Card::endReadyAction() {
    if (skillActionPreStage == ActionReadyStageNone) return;
    setPos(readyActionOldPosX, readyActionOldPosY);
    skillActionPreStage = ActionReadyStageNone;
    gravity = 0;
}

// ---- A cast that begins with a wind-up and a dash

void Card::_actionReady() {
    if (!action) return;
    actionPreTime += delta;
    auto enter = [this](ActionReadyStage stage) {
        actionPreTime = 0;
        skillActionPreStage = stage;
    };
    auto play = [this](NameId name) {
        setAnimationName(name);
        actionPreIntervalTime = std::max(body->seconds(name), 0.);
    };
    switch (skillActionPreStage) {
        case ActionReadyStage1000:
            enter(action->ReadyAction1 ? ActionReadyStage1100 : ActionReadyStage2000);
            if (action->ReadyAction1) play(action->ReadyAction1);
            return;
        case ActionReadyStage1100:
            if (actionPreTime < actionPreIntervalTime) return;
            readyActionOldPosX = posX, readyActionOldPosY = posY;
            return enter(ActionReadyStage2000);
        case ActionReadyStage2000:
            if (action->row->ReadySpeed2 == 0 || !preGenSkill) return enter(ActionReadyStage2200);
            enter(ActionReadyStage2100);
            gravity = action->row->ReadyGravity2;
            isDriven = false;
            Role::moveTo(preGenSkill->targetsPosX, preGenSkill->targetsPosY - 1, action->row->ReadySpeed2);
            return setAnimationName(action->ReadyAction2, true);
        case ActionReadyStage2200:
            return setActionId(*action, true);
        case ActionReadyStage3000:
            enter(ActionReadyStage3100);
            setPos(readyActionOldPosX, readyActionOldPosY);
            return play(action->SkillAction3);
        case ActionReadyStage3100:
            if (actionPreTime < actionPreIntervalTime) return;
            enter(ActionReadyStageNone);
            return stay();
        default:
            return;
    }
}

// ---- Casts and normal attacks

void Card::_action() {
    // A channelled skill holds its caster until it ends.
    if (!action || (isContiningSpell && isActionKeyDone)) return;
    actionTime += delta * actionTimeScale;
    const bool atKey = actionTime >= actionKeyTime;
    isInActionKeyTime = !atKey;
    if (actionTime >= actionAnimationTime) isActionAnimationDone = true;
    const bool intervalOver = actionTime >= actionIntervalTime;
    if (intervalOver) actionTime = 0;
    if (isLongzhanhit) longzhanHitting();
    if (atKey && !isActionKeyDone) {
        isActionKeyDone = true;
        if (action->SkillAction2) setAnimationName(action->SkillAction2, true);
        doSpell();
    }
    if (state != StateAction) return;
    if (intervalOver && !isContiningSpell) chooseNextAction();
    if (targetRole && targetRole->isDead()) {
        if (skillActionPreStage != ActionReadyStageNone) return breakActionReady();
        if (isContiningSpell && !isActionKeyDone) isContiningSpell = false;
        if (!isContiningSpell) stay();
    }
}

void Card::chooseNextAction() {
    if (!isKeepAction || !isCanDoAction || !targetRole || !targetRole->isStanding()) return stay();
    const bool stuntReady = isSkillCDTimeUp() && !isInSlience();
    if (group != CardGroupFriend && stuntReady && doStunt()) return reSetSkillCDTime();
    if (group == CardGroupFriend && world->isAutoCombat && stuntReady && world->startCardStunt(*this)) return;
    if (!isInTypeMax()) doAction();
}

// ---- Entrance, death

bool Card::checkAppearSkill() {
    if (ID / 1000000 != 50 || ID % 1000 != APPEAR_HERO) return false;
    AppearIsAnimate = false;
    stateTime = 0;
    setAnimationName(SKILL_A, true);
    setState(StateAppear);
    return true;
}

void Card::_stateAppear() {
    stateTime += delta;
    if (stateTime <= AppearStage1Duration) {
        setPos(posX + 2 * MovingSpeed * delta * (group == CardGroupFriend ? 1 : -1), posY);
    } else if (!AppearIsAnimate) {
        AppearIsAnimate = true;
        setAnimationName(SKILL_B);
        if (auto stunt = world->tables.skill(SkillID1))
            for (Card* friendly : world->currentCards[group])
                friendly->handleBuff(stunt->buffs[0].buff, {stunt, this, targetRole}, stunt->buffs[0].chance);
    }
    if (stateTime > AppearStage1Duration + AppearStage2Duration) moveTo(groupMoveX, groupMoveY);
}

void Card::die() {
    const NameId death = isInTrans() ? NameId(transName.text() + DIE.text()) : DIE;
    dieDuration = isSoldier() ? SOLDIER_DEATH : body->seconds(death);
    if (dieDuration < 0) {
        makeDestory();
    } else {
        setAnimationName(DIE);
        stateTime = 0, stateDuration = dieDuration;
        if (!isGoingNextRound && checkCanRelife()) {
            for (Card* card : world->cards) card->targetRole = nullptr;
            isCanDoAction = false;
            relifeEventTime = 0;
            setState(StateRelife);
        } else {
            setState(StateDie);
        }
    }
    endLongzhanhit();
    if (bylongzhanhit) bylongzhanhit->endLongzhanhit();
    breakContinuedSpellSkill();
    breakActionCombo();
    if (isDead() && group == CardGroupEnemy) {
        if (world->combatType == CombatTypeMap && !isbasecamp && world->mapPushKillBossDrop)
            world->mapPushKillBossDrop(*this);
        if (world->combatType == CombatTypeDekaron && DekaronBoss) world->bossJiShaEffect(true);
    }
    if (lastSkill && !isSoldier())
        for (NameId effect : {lastSkill->GethitEffect1, lastSkill->GethitEffect2})
            tellHitEffect(lastSkill->GethitModel, effect);
}

void Card::makeDestory() {
    setState(StateDestory);
    breakContinuedSpellSkill();
    breakActionCombo();
    if (preGenSkill) preGenSkill->makeDestory();
    preGenSkill = nullptr;
}
