// Applies a skill's hit to a fighter, and revives fighters who have fallen.
#include "battle/rules/animation_names.h"
#include "battle/rules/damage.h"
#include "battle/rules/world.h"

namespace {

const NameId REVIVAL_MODEL("trigger"), REVIVAL("trigger_001");

// True if the target's health gives a buff its extra effect. A positive threshold needs more health than that, a
// negative one needs at most that much.
bool passesThreshold(const BuffKind& buff, double health) {
    const double threshold = buff.row->SIntValue1 / 10000.;
    if (threshold == 0 || buff.row->SIntValue2 == 0) return false;
    return threshold > 0 ? health > threshold : health <= -threshold;
}

}  // namespace

void Card::handleAction(const Hit& hit) {
    if (world->worldMode == DungeonMode && dungeonCellIndex) return hitInDungeon(hit);
    if (isDead()) return;
    const SkillKind& skill = *hit.skill;
    if (hit.owner->group != group) addAngerType(AngerTypeAttacked);
    bool ordinary = hit.owner->isGeneralSkill(skill.ID);
    if (ordinary && skill.skillOnsetNumber() < 2) {
        const BuffKind* buff = skill.buffs[0].buff;
        const Outcome outcome = statModify(hit, buff, BuffTypeNone, buff ? buff->row->PlusPctPhy : 10000, 1, {});
        ordinary = !outcome.critical;
        GetHit(&hit);
    } else {
        if (hit.owner->isPassiveSkill(skill.ID)) GetHit(&hit);
        else addSkillDelayGetHit(hit);
        if (hit.extraDamage != 0) statModify(hit, nullptr, BuffTypeDamageShift, 0, 1, {});
        for (auto& offer : skill.buffs) handleBuff(offer.buff, hit, offer.chance);
    }
    if (!isSoldier()) {
        tellHitEffect(skill.Model, skill.ReleaseEffectC, ordinary);
        tellHitEffect(skill.Model, skill.ReleaseEffectC1, ordinary);
        tellHitEffect(skill.GethitModel, skill.GethitEffect1, ordinary);
        tellHitEffect(skill.GethitModel, skill.GethitEffect2, ordinary);
        call(hit.owner->ownBody->motion(skill.SkillAction1).call[1], hit);
    }
    if (hit.owner->isEnsign && hit.owner->group == group) world->tell({.kind = Cue::ScaleMax, .card = this});
    lastSkill = &skill;
}

void Card::tellHitEffect(NameId model, NameId effect, bool ordinary) {
    if (model && effect)
        world->tell({.kind = Cue::HitEffect,
                     .card = this,
                     .model = model,
                     .effect = effect,
                     .at = centrePoint() - position(),
                     .style = ordinary});
}

void Card::changeHP(double amount) {
    if (getHP() < 0 || isDead()) return;  // hits that a fighter dealt before it died may still steal life
    const double change = _finalStat(amount, nullptr, nullptr);
    applyHP(change, {});
}

void Card::applyHP(double change, Outcome outcome) {
    stat.HP = std::clamp(stat.HP + change, 0., std::max(stat.MaxHP, 0.));
    showTip(change, outcome.critical ? 1 : outcome.resisted ? 2 : 0);
}

void Card::showTip(double change, int style) {
    if (change != 0 && !isSoldier()) world->tell({.kind = Cue::Number, .card = this, .amount = change, .style = style});
}

// Changes the HP by a skill or buff, and counts that in the statistics.
Outcome Card::statModify(const Hit& hit, const BuffKind* buff, BuffType type, double pct, double share,
                         Outcome forced) {
    if (getHP() < 0) return {};
    Card& owner = *hit.owner;
    DamageResult raw;
    if (type == BuffTypeDamageShift) {
        raw.HP = -hit.extraDamage;
    } else if (type == BuffTypeNone || type == BuffTypeDamage || type == BuffTypeHeal) {
        raw = DamageFormula({.attacker = owner,
                             .defender = *this,
                             .type = type,
                             .pct = pct,
                             .add = type != BuffTypeNone && buff && buff->stats ? buff->stats->HP : 0,
                             .times = share,
                             .forceCrit = forced.critical,
                             .forceResist = forced.resisted},
                            world->random);
    } else {
        return {};
    }
    if (raw.isCritical && !forced.critical) {
        owner.addAngerType(AngerTypeCritical);
        addAngerType(AngerTypeCriticaled);
    }
    const Outcome outcome{raw.isCritical, raw.isResisted};
    const double change = _finalStat(raw.HP, &hit, buff);
    applyHP(change, outcome);

    const size_t mine = size_t(tag + 1), his = size_t(owner.tag + 1);
    if (change < 0) statistics.damaged[his] -= change, owner.statistics.damage[mine] -= change;
    else statistics.healed[his] += change, owner.statistics.heal[mine] += change;

    if (change < 0 && type == BuffTypeDamage && buff && buff->row->SuckMod > 0)
        owner.changeHP(-change * buff->row->SuckMod / 10000);
    return outcome;
}

// Makes the last adjustments to a change of HP. Their order matters.
double Card::_finalStat(double change, const Hit* hit, const BuffKind* buff) {
    if (buff && passesThreshold(*buff, getHP() / MaxHP)) change *= 1 + buff->row->SIntValue2 / 10000.;
    if (hit && hit->skill->family() == FamilyLightWave) {
        const auto marked = std::ranges::count_if(world->cards, [this](Card* card) {
            return card->group == group && !card->isDead() && card->isInLightSake();
        });
        change *= 1 + hit->skill->row->Plus * double(marked) / 10000;
    }
    if (hit && hit->skill->row->Target == SkillTargetESplash && hit->skill->row->TargetValue3 != 0 &&
        hit->target != this)
        change *= hit->skill->row->TargetValue3;
    if (hit && hit->owner->isEnsign && world->isPlayersFight()) change *= 0.3;

    if (change < 0 && isInInfDef()) change = -1;
    if (change < 0 && isInDamageShift()) {
        shiftDamage -= change;
        if (getHP() + change <= 0) change = 1 - getHP();
    }
    if (Buff* shield = change < 0 ? getMutilShieldBuff() : nullptr; shield && shield->hitsLeft > 0) {
        change = 0;
        if (--shield->hitsLeft <= 0) removeBuff(shield->kind->ID);
    }
    if (change < 0 && buffshield > 0) {
        const double rest = change + buffshield;
        buffshield = rest;
        change = std::min(rest, 0.);
        if (buffshield <= 0) removeBuff(shieldbuffID);
    }
    if (change < 0 && has(BuffTypeImmuneNotDie) && getHP() + change <= 0) change = 1 - getHP();
    if (isBuffTypePassiveSkill() && !isBuffTypeInPassiveSkill() && SkillID2 != 0) doAction(SkillID2);
    return finalChange ? finalChange(change) : change;
}

// Plays the reaction to a hit, and changes nothing else.
void Card::GetHit(const Hit* hit) {
    if (!isStanding() || isSoldier() || isSteady || isContiningSpell || isInMovingSkill() || state == StateStun ||
        skillActionPreStage != ActionReadyStageNone || isWorldBoss() || isBuffTypeInPassiveSkill())
        return;
    const bool reacts = group == CardGroupFriend          ? playing.name == STANDBY
                        : world->worldMode == DungeonMode ? true
                        : !hit                            ? world->combatType == CombatTypeInstance
                        : hit->owner->group != group      ? playing.name != stuntActionName
                                                          : false;
    if (reacts) setAnimationName(GETHIT);
}

// ---- Revival

bool Card::checkCanRelife() {
    const Buff* buff = relifeCount == 0 ? getRelifeBufferCell() : nullptr;
    return buff && world->GameRdm(1, 10000) <= buff->kind->row->PlusPctPhy;
}

// The revival of a fallen fighter. First its death plays, then an effect during which the fighter reappears, and then
// it goes back to its place.
void Card::_relife() {
    stateTime += delta;
    if (stateTime <= dieDuration) return;
    if (relifeEventTime == 0) {
        const Body& effect = *world->tables.body(REVIVAL_MODEL);
        const Motion& motion = effect.motion(REVIVAL);
        relifeEventTime = dieDuration + std::max(motion.point[1], PerFrameTime);
        stateDuration = dieDuration + std::max(motion.seconds, 0.);
        hidden = true;
        setAnimationName(WALK, true);
        world->tell({.kind = Cue::Effect, .card = this, .model = REVIVAL_MODEL, .effect = REVIVAL});
    }
    if (stateTime > relifeEventTime) hidden = false;
    if (stateTime > stateDuration) comeBack();
}

void Card::comeBack() {
    for (Card* card : world->cards) card->targetRole = nullptr;
    const Buff* buff = getRelifeBufferCell();
    setHP(buff ? std::max(MaxHP * buff->kind->row->PlusPctPhy / 10000, 1.) : MaxHP);
    if (buff) removeBuff(buff->kind->ID);
    hidden = false;
    ++relifeCount;
    isCanDoAction = true;
    resetState();
    world->tell({.kind = Cue::Revived, .card = this});
    if ((posX == groupMoveX && posY == groupMoveY) || !moveTo(groupMoveX, groupMoveY)) stay();
}
