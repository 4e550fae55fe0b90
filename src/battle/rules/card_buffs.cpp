// Buffs on a fighter: how they are accepted, tick and end, and what each type does meanwhile.
#include "battle/rules/animation_names.h"
#include "battle/rules/world.h"

namespace {

constexpr int CONTROL_IMMUNITY = 31496001;  // id of a buff that also makes its bearer immune to stuns and pushes
const NameId SHEEP("yang");

constexpr uint64_t bits(std::initializer_list<BuffType> types) {
    uint64_t all = 0;
    for (BuffType type : types) all |= uint64_t(1) << type;
    return all;
}
constexpr uint64_t REFUSED_IN_MOVING_SKILL =
    bits({BuffTypeStun, BuffTypeNumb, BuffTypeHitMove, BuffTypeHitFly, BuffTypeSlience});
constexpr uint64_t REFUSED_BY_IMMUNITY = REFUSED_IN_MOVING_SKILL | bits({BuffTypeDisarmy, BuffTypeMax});

StatValues getPctCalStat(StatValues stats) {
    for (auto& stat : STATS)
        if (stat.pct) stats.*stat.value *= 1 + stats.*stat.pct / 10000;
    return stats;
}

double shieldOf(const BuffKind& buff, double power) {
    return power * buff.row->PlusPctPhy / 10000 + (buff.stats ? buff.stats->HP : 0);
}

}  // namespace

bool Card::isByImmcontrol() const {
    return std::ranges::any_of(tbBuff,
                               [](const Buff& buff) { return !buff.removed && buff.kind->ID == CONTROL_IMMUNITY; });
}

bool Card::isImmunMovePosition() const {
    if (isbasecamp) return true;
    if (isLongzhanhit || bylongzhanhit || isHitlfy() || isByImmcontrol() || isInHitMove) return false;
    return has(BuffTypeImmunMovePosition);
}

Buff* Card::findBuff(int id) {
    for (auto& buff : tbBuff)
        if (!buff.removed && buff.kind->ID == id) return &buff;
    return nullptr;
}

Buff* Card::firstBuff(BuffType type) {
    if (!has(type)) return nullptr;
    for (auto& buff : tbBuff)
        if (!buff.removed && buff.kind->type == type) return &buff;
    return nullptr;
}

// ---- Whether a fighter accepts a buff

bool Card::refuses(BuffType type) const {
    const uint64_t bit = uint64_t(1) << type;
    if (isSteady && type == BuffTypeHitMove) return true;
    if ((bit & REFUSED_BY_IMMUNITY) && isUncontrollable) return true;
    if ((bit & REFUSED_IN_MOVING_SKILL) && isInMovingSkill()) return true;
    if ((bit & REFUSED_BY_IMMUNITY) && (isImmcontrol() || isByImmcontrol())) return true;
    return type == BuffTypeChangeSheep && isImmuseInSheep();
}

void Card::handleBuff(const BuffKind* kind, const Hit& hit, int chance) {
    if (!kind || isDead()) return;
    // The buff's chance is drawn first, so that a refused buff uses up a random number, too.
    if (chance < 10000 && world->GameRdm(1, 10000) > chance) return;
    if (refuses(kind->type)) return;
    if (kind->type == BuffTypeSkillSubCD && CDTime <= SkillID1_CD)
        CDTime = std::min(CDTime + kind->row->IntValue / 1000., SkillID1_CD);
    if (kind->isInstant()) return actAtOnce(*kind, hit);

    auto rival = std::ranges::find_if(
        tbBuff, [&](const Buff& buff) { return !buff.removed && buff.kind->buffSeriesID() == kind->buffSeriesID(); });
    if (rival != tbBuff.end()) {
        if (kind->buffLevel() < rival->kind->buffLevel()) return;
        if (kind->buffLevel() > rival->kind->buffLevel()) removeBuff(rival->kind->ID);
    }
    if (Buff* held = findBuff(kind->ID)) {
        held->hit = hit;
        return startTiming(*held);
    }
    Buff buff{.kind = kind, .hit = hit, .OnsetNumber = std::max(kind->row->OnsetNumber, 1)};
    if (kind->duration > 0) buff.interval = kind->duration / buff.OnsetNumber;
    else readComboTicks(buff);
    startTiming(buff);
    tbBuff.push_back(buff);
    setBuffType(buff, true);
}

void Card::actAtOnce(const BuffKind& buff, const Hit& hit) {
    if (buff.changesStats()) applyStats(buff);
    else if (buff.type == BuffTypeDamage && buff.stats && buff.stats->MaxHPPct != 0)
        changeHP(MaxHP * buff.stats->MaxHPPct / 10000);
    else if (buff.changesHP()) statModify(hit, &buff, buff.type, buff.row->PlusPctPhy, 1, {});
}

// Reads the ticks of a buff without a duration: it ticks at the events "Point", "Point2" … of the cast, up to the first
// event that is missing.
void Card::readComboTicks(Buff& buff) {
    const Motion& cast = buff.hit.owner->ownBody->motion(buff.hit.skill->SkillAction1);
    const int wanted = std::min(buff.OnsetNumber, MAX_TICKS);
    int ticks = 1;
    while (ticks < wanted && cast.point[ticks + 1] >= 0) {
        ++ticks;
        buff.intervalTable[ticks] = cast.point[ticks] - std::max(cast.point[1], 0.);
        buff.cardEffectTable[ticks] = cast.call[ticks];
    }
    buff.OnsetNumber = ticks;
    buff.intervalTable[ticks + 1] = InfiniteTime;
}

void Card::startTiming(Buff& buff) {
    buff.isStatModify = buff.isInCritical = buff.isInDeResist = false;
    buff.currCount = 0;
    buff.time = 0;
    // A buff that changes stats begins at once and lasts one interval longer. Each refresh adds another interval.
    if (buff.kind->changesStats()) ++buff.OnsetNumber;
    if (buff.kind->changesStats() || buff.kind->row->Trigger == BuffTriggerInstant) buff.time = buff.interval;
}

// ---- Ticks of buffs

void Card::_buff() {
    if (isDead() || tbBuff.empty()) return;
    std::erase_if(tbBuff, [](const Buff& buff) { return buff.removed; });
    // A buff's tick may add further buffs. These begin with the fight's next step.
    for (size_t i = 0, count = tbBuff.size(); i < count && !isDead(); ++i) {
        Buff& buff = tbBuff[i];
        if (buff.removed) continue;
        if (buff.currCount >= buff.OnsetNumber) {
            removeBuff(buff.kind->ID);
            continue;
        }
        buff.time += delta;
        // In most steps no tick is due. This comparison, with a margin for rounding, shows that without the slower
        // division below.
        if (buff.time < buff.interval * (buff.currCount + 1) * 0.999) continue;
        int tick = 0;
        if (buff.interval > 0) tick = int(buff.time / buff.interval);
        else
            while (tick < buff.OnsetNumber && buff.time >= buff.intervalTable[tick + 1]) ++tick;
        if (tick > buff.currCount) tickBuff(i, tick);
    }
}

void Card::tickBuff(size_t index, int tick) {
    const Buff buff = tbBuff[index];  // a copy, because the buff's tick may change the list of buffs
    const BuffKind& kind = *buff.kind;
    const int ticks = tick - buff.currCount;
    tbBuff[index].currCount = tick;
    if (kind.changesStats()) {
        if (!buff.isStatModify) applyStats(kind);
    } else if (kind.changesHP()) {
        const Outcome outcome = statModify(buff.hit, &kind, kind.type, kind.row->PlusPctPhy,
                                           double(ticks) / buff.OnsetNumber, {buff.isInCritical, buff.isInDeResist});
        if (!buff.isStatModify)
            tbBuff[index].isInCritical = outcome.critical, tbBuff[index].isInDeResist = outcome.resisted;
    }
    tbBuff[index].isStatModify = true;
    if (kind.playsGethit) GetHit(&buff.hit);
    tellHitEffect(kind.triggerModel, kind.triggerAction);
    if (buff.interval > 0) return;
    call(buff.cardEffectTable[tick], buff.hit, tick);
    if (kind.type == BuffTypeMutilSkillhitMove && tick > 1) multilSkillhitMove(buff, tick);
}

// ---- Start and end of buffs

void Card::setBuffType(const Buff& buff, bool on) {
    const BuffKind& kind = *buff.kind;
    int& count = tbBuffType[kind.type];
    count += on ? 1 : -1;
    for (auto& look : kind.looks)
        if (look.model)
            world->tell({.kind = on ? Cue::Look : Cue::LookEnds,
                         .card = this,
                         .model = look.model,
                         .effect = look.first,
                         .loop = look.loop,
                         .key = kind.ID});
    if (on && count == 1) startEffect(buff);
    if (!on && count == 0) endEffect(kind.type);
}

void Card::startEffect(const Buff& buff) {
    const BuffKind& kind = *buff.kind;
    switch (kind.type) {
        case BuffTypeStun:
            return stun(InfiniteTime);
        case BuffTypeSlience:
            return slient();
        case BuffTypeDisarmy:
            return disarmy(InfiniteTime);
        case BuffTypeHitMove:
            return skillhitMove(buff);
        case BuffTypeHitFly:
            return hitFly();
        case BuffTypeDamageShift:
            shiftDamage = 0;
            return;
        case BuffTypeTrans:
            return trans(kind);
        case BuffTypeShield:
            return initshield(kind);
        case BuffTypeMagicAttack:
            return initMagicshield(kind);
        case BuffTypeMutilShield:
            findBuff(kind.ID)->hitsLeft = kind.hitsAbsorbed;
            return;
        case BuffTypeChangeSheep:
            return changeSheep();
        default:
            return;
    }
}

void Card::endEffect(BuffType type) {
    switch (type) {
        case BuffTypeStun:
            if (state == StateStun) stateDuration = 0;
            return;
        case BuffTypeDisarmy:
            if (state == StateDisarmy) stateDuration = 0;
            return;
        case BuffTypeTrans:
            anNameDefault = STANDBY;
            return;
        case BuffTypeShield:
            return removeshield();
        case BuffTypeMagicAttack:
            return removeMagicShield();
        case BuffTypeChangeSheep:
            return recovFromSheep();
        // If a series of pushes is interrupted, the pushed fighter still has to walk back.
        case BuffTypeMutilSkillhitMove:
            if (isInHitMove && isStanding()) walkHome();
            return;
        default:
            return;
    }
}

void Card::removeBuff(int id) {
    Buff* buff = findBuff(id);
    if (!buff) return;
    const Buff ended = *buff;
    buff->removed = true;
    if (ended.kind->changesStats()) dropStats(*ended.kind);
    setBuffType(ended, false);
    Card* owner = ended.hit.owner;
    if (owner->isEnsign && owner->group == group) world->tell({.kind = Cue::ScaleMin, .card = this});
    if (owner->grabbed == this && ended.hit.skill->isLongzhanSkill() && ended.kind->isCombo()) owner->endLongzhanhit();
}

void Card::removeAllBuffs() {
    for (size_t i = 0; i < tbBuff.size(); ++i)
        if (!tbBuff[i].removed) removeBuff(tbBuff[i].kind->ID);
    tbSkillDelayGetHit.clear();
}

void Card::removeBuffsOfTargetsWithSkill(const Skill& skill) {
    for (Card* card : skill.targets) {
        if (card->isDead()) continue;
        for (auto& offer : skill.kind->buffs) card->removeBuff(offer.ID);
        std::erase_if(card->tbSkillDelayGetHit, [&](auto& reaction) { return reaction.hit.cast == skill.hit().cast; });
    }
}

// ---- Buffs that change stats. A percentage of the bearer's present stat is stored as a fixed amount.

void Card::applyStats(const BuffKind& buff) {
    if (!buff.stats) return;
    dropStats(buff);
    StatValues before = getPctCalStat(stat);
    for (auto& stat : STATS) before.*stat.value = std::max(before.*stat.value + statActive.*stat.value, 0.);
    StatValues gain = *buff.stats;
    for (auto& stat : STATS)
        if (stat.pct)
            gain.*stat.value =
                (before.*stat.value + gain.*stat.value) * (1 + gain.*stat.pct / 10000) - before.*stat.value;
    tbStatActive.push_back({buff.row->StatsID, gain});
    statActive += gain;
    addAnger(gain.Anger);
}

void Card::dropStats(const BuffKind& buff) {
    if (!std::erase_if(tbStatActive, [&](auto& held) { return held.StatsID == buff.row->StatsID; })) return;
    statActive = {};
    for (auto& held : tbStatActive) statActive += held.gain;
}

// ---- Buffs that shield their bearer

void Card::initshield(const BuffKind& buff) {
    maxbuffshield = shieldOf(buff, getAttack());
    buffshield += maxbuffshield;
    shieldbuffID = buff.ID;
}

void Card::removeshield() {
    buffshield = maxbuffshield = 0;
    shieldbuffID = 0;
}

void Card::initMagicshield(const BuffKind& buff) {
    maxMagicBuffshield = shieldOf(buff, getMagicAttack());
    magicBuffshield += maxMagicBuffshield;
}

// ---- Buffs that stun, disarm, silence or transform their bearer

// Lets the fighter stand, unless it is still stunned or disarmed.
void Card::standFree() {
    if (isInStun()) stun(InfiniteTime);
    else if (has(BuffTypeDisarmy)) disarmy(InfiniteTime);
    else stay();
}

// Stuns the fighter. A fighter in the air isn't stunned or disarmed before it lands.
void Card::stun(double seconds) {
    if (isStanding() && !isHitlfy()) hold(StateStun, seconds, STUN);
}

void Card::disarmy(double seconds) {
    if (isStanding() && !isHitlfy() && state != StateStun) hold(StateDisarmy, seconds, STANDBY);
}

void Card::hold(CardState how, double seconds, NameId animation) {
    breakContinuedSpellSkill();
    breakActionCombo();
    endReadyAction();
    setState(how);
    stateTime = 0, stateDuration = seconds;
    setAnimationName(animation, true);
}

void Card::slient() {
    breakSpellAction();
    breakContinuedSpellSkill();
}

// Transforms the fighter. `transName` is kept afterwards, so that the change back can be shown.
void Card::trans(const BuffKind& buff) {
    transName = buff.transName, transBackEffect = buff.transBackEffect;
    anNameDefault = NameId(transName.text() + STANDBY.text());
}

void Card::changeSheep() {
    if (isSoldier()) return;
    takeShape(world->tables.body(SHEEP));
    if (state == StateStay) setAnimationName(SKILL_A);
}

void Card::recovFromSheep() {
    if (!isSoldier()) takeShape(ownBody);
}

// Gives the fighter another figure, and ends a channelled skill, since a sheep can't go on with it.
void Card::takeShape(const Body* shape) {
    body = shape;
    if (isStanding() && !isHitlfy()) {
        breakContinuedSpellSkill();
        standFree();
    }
    world->tell({.kind = Cue::Effect, .card = this, .model = SHEEP, .effect = SKILL_B});
}
