// Which skill a fighter uses, and how a cast runs from its set-up to its end.
#include "battle/rules/animation_names.h"
#include "battle/rules/world.h"

namespace {

// Seconds from the start of a cast until its skill is released, if the skeleton doesn't say when. Also the length of a
// soldier's whole attack.
constexpr double KeyTime = 0.2;
constexpr int BOSS_FIRST_STUNT = 29013002;

}  // namespace

// The result points into tbSkill itself, so a write through it, like the one chooseSkill makes to
// time, changes the fighter's own record. chooseSkills adds an id only once, so the first match is
// the only one.
SkillUse* Card::skillUse(int id) {
    for (auto& use : tbSkill)
        if (use.ID == id) return &use;
    return nullptr;
}

// Id 0 must be ruled out first, because Skill0 may itself be 0 and would then match. While the
// fighter is transformed, both Skill0 and TransAttack count as general.
bool Card::isGeneralSkill(int id) const {
    return !isEnsign && id != 0 && (id == Skill0 || (isInTrans() && id == TransAttack));
}

bool Card::doStunt() {
    Anger = MaxAnger;
    // doAction must stay last in this condition, because it already starts the cast when it
    // succeeds.
    if (!isHaveStunt() || isInSheep() || !doAction(SkillID1)) return false;
    // Keeps each fighter once in its group's list, latest caster first: if B casts while the list
    // is A, B, C, it becomes B, A, C.
    auto& latest = world->lastSkillcard[group];
    std::erase(latest, this);
    latest.insert(latest.begin(), this);
    world->tell({.kind = Cue::ClearHits, .card = this});
    if (!world->isPlayersFight()) world->tell({.kind = Cue::Flash, .card = this});
    world->tell({.kind = Cue::Sound, .card = this, .effect = StuntWords});
    return true;
}

// Chooses the skill that a fighter uses when the skill `asked` is requested. Returns null if the fighter can't act.
const SkillKind* Card::chooseSkill(int asked) {
    if (!isCanDoAction || !isStanding() || isInSheep()) return nullptr;
    if (asked == 0 && isBuffTypeInPassiveSkill()) return nullptr;
    int id = asked ? asked : Skill0;
    // isInTransAttack() replaces whatever was asked, even a special skill. A world boss in
    // isInTrans() keeps its special skills, and only its other requests turn into TransAttack.
    const bool transformed = isInTransAttack() || (isWorldBoss() && !isStuntSkill(id) && isInTrans());
    if (transformed && TransAttack > 0) id = TransAttack;

    const SkillUse* use = skillUse(id);
    if (!use || state == StateActionReady || skillActionPreStage != ActionReadyStageNone) return nullptr;
    if (state == StateStun || state == StateDisarmy || state == StateHitfly) return nullptr;
    if (isStuntSkill(id) && isInSlience()) return nullptr;
    if (isContiningSpell || isInHitMove || isLongzhanhit || bylongzhanhit) return nullptr;
    // Only a general skill needs a target at this point. For other skills, prepareSkill or doSpell
    // can still search for one.
    if (isGeneralSkill(id) && !targetRole) return nullptr;
    if (requested == CELEBRATE) return nullptr;

    if (world->worldMode != CombatMode) return use->kind;
    SkillUse* passive = skillUse(SkillID2);
    // A general attack may turn into the passive skill SkillID2 once its cooldown is over.
    // SkillID1Rdm is the chance in 10000, so 2500 means 25%. The draw comes last, so a random
    // number is used up only when all the other conditions hold; reordering them would change the
    // later draws.
    if (isGeneralSkill(id) && passive && isBuffTypePassiveSkill() && world->time - passive->time >= passive->CD &&
        world->GameRdm(1, 10000) <= SkillID1Rdm) {
        passive->time = world->time;
        return passive->kind;
    }
    return isWorldBoss() && isStuntSkill(id) && id != Skill0 ? bossStunt(*use) : use->kind;
}

// The world boss casts its first special skill only once. After that it uses its other special skill.
const SkillKind* Card::bossStunt(const SkillUse& stunt) {
    const SkillUse* later = skillUse(TransSkill);
    if (stunt.ID != BOSS_FIRST_STUNT || !later) return stunt.kind;
    if (checkBoss) return later->kind;
    checkBoss = true;
    // From now on a request for the special skill yields the other one, so the cooldown has to be
    // that skill's too.
    SkillID1_CD = later->CD;
    return stunt.kind;
}

// True means that a skill was chosen and set up, not that it will be released: prepareSkill may
// still find no target in reach and let the fighter walk instead.
bool Card::doAction(int asked) {
    const SkillKind* skill = chooseSkill(asked);
    if (!skill) return false;
    setActionId(*skill, false);
    // Tests the chosen skill and not `asked`, because chooseSkill may have replaced the request.
    if (isStuntSkill(skill->ID) && (group == CardGroupEnemy || world->isPlayersFight()))
        world->tell({.kind = Cue::Sound, .card = this, .effect = StuntEffect});
    return true;
}

void Card::setActionId(const SkillKind& skill, bool readyDone) {
    action = &skill;
    actionPreTime = actionTime = 0;
    // These resets must come before playCast, which sets isContiningSpell again for a continued
    // skill.
    isActionKeyDone = isActionAnimationDone = isContiningSpell = false;
    actionTimeScale = 1;
    // With a ready action, no end is known yet, so both times stay infinite until playCast sets
    // the real ones.
    actionAnimationTime = actionIntervalTime = InfiniteTime;
    isAmDoDefault = true;
    setAnimationName(STANDBY, true);
    const double point = isSoldier() ? -1 : ownBody->motion(skill.SkillAction1).point[1];
    // A release point of 0 is valid and means at once. Only a negative one, which soldiers are
    // given above, falls back to KeyTime: 0.35 stays 0.35, but -1 becomes 0.2.
    actionKeyTime = point >= 0 ? point : KeyTime;

    if (readyDone || (!skill.ReadyAction1 && !skill.ReadyAction2)) {
        playCast(skill);
    } else {
        readyActionOldPosX = posX, readyActionOldPosY = posY;
        skillActionPreStage = ActionReadyStage1000;
        setState(StateActionReady);
    }
    // Runs after the state is set, because prepareSkill may make the fighter walk, and setting the
    // state later would overwrite that. With readyDone the skill isn't prepared again.
    isInActionRelease = readyDone || prepareSkill(skill);
}

void Card::hurry(double pace) { actionTimeScale = requestedPace = pace; }

void Card::playCast(const SkillKind& skill) {
    setAnimationName(skill.SkillAction1);
    // The animation can't end before the release: one of 0.15 s with a release at 0.2 s counts as
    // 0.2 s.
    actionAnimationTime = isSoldier() ? KeyTime : std::max(ownBody->seconds(skill.SkillAction1), actionKeyTime);
    actionIntervalTime = actionAnimationTime;
    if (isGeneralSkill(skill.ID)) {
        // AttackIntervalPct is a share of the normal interval in 10000ths, so 5000 gives a pace of
        // 2. composeStats replaces values of 0 or less with 10000, which keeps this division
        // valid.
        actionTimeScale = requestedPace = 10000 / AttackIntervalPct;
        actionIntervalTime = std::max(AttackInterval, actionKeyTime);
    }
    if (skill.row->Continued == 1) {
        if (skill.SkillAction2) actionIntervalTime = actionKeyTime;
        // Blocks chooseSkill until finishSpell or breakContinuedSpellSkill clears it.
        isContiningSpell = true;
        isAmDoDefault = false;
    }
    setState(StateAction);
}

// Prepares a skill and its targets. Returns false if no target is in reach. The fighter then starts to walk, which ends
// the action.
bool Card::prepareSkill(const SkillKind& skill) {
    endLongzhanhit();
    if (skill.isLongzhanSkill() || skill.isVarrekSkill()) {
        if (Card* nearest = getMiniTargetRole()) targetRole = nearest;
        // A target that another fighter already holds isn't grabbed again. The link is stored on
        // both sides, in grabbed and in bylongzhanhit.
        if (skill.isLongzhanSkill() && targetRole && !targetRole->bylongzhanhit) {
            grabbed = targetRole;
            targetRole->bylongzhanhit = this;
        }
    } else if (!targetRole && isOn && !seachNearestTargets()) {
        searchMinTarget();
        if (state == StateMove) return false;
    }
    preGenSkill = world->newSkill(skill, this, targetRole);
    preGenSkill->genTargets();
    return true;
}

void Card::castAtOnce(int id) {
    action = world->tables.skill(id);
    if (!action) return;
    // Drops any prepared skill, so that doSpell creates a new one for this action instead of
    // releasing the old one.
    preGenSkill = nullptr;
    doSpell();
}

void Card::findActionPoint() {
    const Vec2 offset = body->hasSlot(BodySlot::Point) ? slotOffset(BodySlot::Point) : Vec2{};
    actionPosX = offset.x, actionPosY = offset.y;
}

void Card::doSpell() {
    if (!targetRole && !isbasecamp) searchMinTarget();
    if (!preGenSkill) preGenSkill = world->newSkill(*action, this, targetRole);
    auto skill = preGenSkill;  // a copy, because the skill's hits may prepare the next skill
    findActionPoint();
    skill->posZ = actionPosY;
    skill->setPos(posX + actionPosX, posY);
    skill->before = skill->place();
    skill->targetRoleFixY = SkillHitPosY - skill->posZ;
    world->skills.push_back(skill);
    // Set before start(), so that finishSpell recognises the skill even if it ends during its own
    // start.
    if (action->row->Continued == 1) continuedSpellSkill = skill;
    if (isGeneralSkill(action->ID)) addAngerType(AngerTypeAttack);
    const bool byHand = isGeneralSkill(skill->ID) && skill->kind->isByHand();
    // Remembers where this cast's cues begin. The loop at the end marks the cues from here on,
    // release sound included, as this fighter's blow. It uses an index because the list grows in
    // between.
    const size_t told = world->cues.size();
    world->tell({.kind = Cue::Effect,
                 .card = this,
                 .model = action->Model,
                 .effect = action->ReleaseEffectA,
                 .at = {actionPosX, std::min(actionPosY, HIGHEST_LAUNCH)},
                 .seconds = action->row->EffectTimeA});
    soundRelease();
    skill->start();
    for (size_t i = told; byHand && i < world->cues.size(); ++i) world->cues[i].blow = this;
}

void Card::soundRelease() {
    static const NameId CUT("QV_DgCut01.mp3"), SPELL("QV_DgSpell01.mp3");
    const NameId sound = world->worldMode == DungeonMode ? (PosType == CardPosTypeFront ? CUT : SPELL)
                         : isGeneralSkill(action->ID)    ? AttackEffect
                         : isStuntSkill(action->ID)      ? PassiveEffect
                                                         : NameId();
    if (sound) world->tell({.kind = Cue::Sound, .card = this, .effect = sound});
}

// Ends a skill. Only the latest cast changes what the fighter does, because an arrow of the previous cast may still
// land during the next one.
void Card::finishSpell(Skill& skill) {
    // Comes before the check for the latest cast, so a continued skill frees its caster even if
    // another skill has been prepared since.
    if (&skill == continuedSpellSkill.get()) {
        isContiningSpell = false;
        isAmDoDefault = true;
        continuedSpellSkill = nullptr;
    }
    if (&skill != preGenSkill.get()) return;
    if (!isLongzhanhit) endLongzhanhit();
    isInActionRelease = false;
    if (!isStanding()) return;
    // Read before stay() and the animation change, so that neither can affect whether the closing
    // stage follows.
    const bool closes = skillActionPreStage == ActionReadyStage2200;
    if (std::exchange(isDriven, false)) stay();
    if (skill.kind->SkillAction3) setAnimationName(skill.kind->SkillAction3);
    if (closes) {
        skillActionPreStage = ActionReadyStage3000;
        setState(StateActionReady);
    }
}

void Card::drive(Vec2 to, double pace, NameId animation) {
    if (!isStanding()) return;
    gravity = 0;
    // The qualified call runs the movement of Role itself, even if Card overrides it.
    Role::moveTo(to.x, to.y, pace);
    isDriven = true;
    if (animation) setAnimationName(animation, true);
}

void Card::breakActionReady() {
    if (skillActionPreStage == ActionReadyStageNone) return;
    // Skips the remaining stages and goes straight to the closing one. A fighter already in that
    // stage isn't sent back to its start.
    if (skillActionPreStage < ActionReadyStage3000) {
        skillActionPreStage = ActionReadyStage3000;
        if (isStanding()) setState(StateActionReady);
    }
    isInActionRelease = false;
    isActionAnimationDone = true;
}

void Card::breakSpellAction() {
    if (state == StateAction && isInActionKeyTime) stay();
    isInActionRelease = false;
    isActionAnimationDone = true;
    if (!isLongzhanhit) endLongzhanhit();
}

void Card::breakContinuedSpellSkill() {
    // Holds the skill in a local copy, because finishSpell clears continuedSpellSkill while the
    // skill is still needed below.
    auto skill = continuedSpellSkill;
    if (!skill) {  // the cast was interrupted before its release, so nothing else would free the caster
        isContiningSpell = false;
        isAmDoDefault = true;
        return;
    }
    // A caster whose charge is interrupted returns to its starting point.
    if (isDriven && isStanding()) setPos(skill->ownerPosX, skill->ownerPosY);
    // Must follow the return to the starting point, because finishSpell can clear isDriven, which
    // that step tests.
    finishSpell(*skill);
    removeBuffsOfTargetsWithSkill(*skill);
    skill->makeDestory();
    isActionAnimationDone = true;
}

void Card::breakActionCombo() {
    if (!preGenSkill || !preGenSkill->kind->isCombo()) return;
    // Taken out of preGenSkill before it is destroyed, so a finishSpell call for it no longer
    // counts as the latest cast.
    auto skill = std::move(preGenSkill);
    preGenSkill = nullptr;
    removeBuffsOfTargetsWithSkill(*skill);
    skill->makeDestory();
    endLongzhanhit();
    isInActionRelease = false;
    isActionAnimationDone = true;
}

bool Card::isInMovingSkill() const {
    // preGenSkill can outlast its cast, so its mode alone proves nothing; the collision modes
    // count only while isInActionRelease is set.
    if (!preGenSkill) return false;
    const SkillMode mode = preGenSkill->kind->mode;
    return skillActionPreStage != ActionReadyStageNone ||
           (isInActionRelease && (mode == SkillModeCollisionCard || mode == SkillModeCollisionSkill));
}

void Card::addSkillDelayGetHit(const Hit& hit) {
    // Queues one entry per delay and skips negative ones: delays of 0, 0.3 and -1 give two
    // entries.
    for (double delay : hit.skill->getHitDelay)
        if (delay >= 0) tbSkillDelayGetHit.push_back({0, delay, hit});
}
