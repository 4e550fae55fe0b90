// Which figures a skill hits, and when: its lists of targets, its arrival and its stay.
#include "battle/rules/targets.h"

namespace {

// True if a skill of this mode hits when it arrives. Skills of other modes hit on their way, or while they stay.
constexpr bool hitsOnArrival(SkillMode mode) {
    return mode != SkillModeLink && mode != SkillModeCollisionCard && mode != SkillModeCollisionSkill &&
           mode != SkillModeCenterLink && mode != SkillModeCollisionAnimaCard && mode != SkillModeGroundLink;
}
constexpr bool isChain(SkillMode mode) {
    return mode == SkillModeLink || mode == SkillModeCenterLink || mode == SkillModeGroundLink;
}

constexpr double TETHER_SIDE = 13, TETHER_HEIGHT = 15;

}  // namespace

// ---- Choice of a skill's targets

// Keeps no more than `most` targets, chosen at random. The caster's camp never takes the place of a comrade. Replays
// depend on the number of draws, which is one for each fighter in the list. Fights with a replay have no camps.
void Skill::pickTargets(std::vector<Card*>& list, int most) {
    if (int(list.size()) > most)
        std::erase_if(list, [this](Card* card) { return card->isbasecamp && card->group == owner->group; });
    for (size_t i = 0; i < list.size(); ++i) std::swap(list[i], list[i + world->random.pick(list.size() - i)]);
    if (int(list.size()) > most) list.resize(size_t(std::max(most, 0)));
}

void Skill::choose(int rule, std::vector<Card*>& list) {
    const SkillRow& row = *kind->row;
    TargetQuery query{*world, owner, target, row.TargetValue1, row.TargetValue2};
    auto& area = world->candidates;
    if (GetPointTargets(row.PointTarget)(query, row.SkillRange, area)) query.points = &area;
    GetTargetFunc(rule)(query, list);
}

void Skill::genTargets() {
    if (hasTargets) return;
    hasTargets = true;
    choose(kind->row->Target, targets);
    // Dead figures are removed first, because a skill only hits a limited number of targets.
    std::erase_if(targets, [](Card* card) { return card->isDead(); });
    Card* first = targets.empty() ? nullptr : targets[0];
    pickTargets(targets, kind->row->SkillNumber);
    if (isChain(kind->mode)) {
        if (std::erase(targets, owner)) targets.push_back(owner);
        targets.insert(targets.begin(), owner);
    }
    if (targets.empty() && first) targets.push_back(first);
    findDestination();
}

void Skill::findDestination() {
    Vec2 at = target ? target->position() : Vec2{};
    if (kind->mode == SkillModeTargetCenter && kind->row->PositionB == SkillPositionSlef) at = owner->position();
    if (kind->mode == SkillModeCollisionXSkill) {
        const double reach = kind->row->SkillRange > 0 ? kind->row->SkillRange : WORLD_WIDTH;
        at = {owner->posX + (owner->group == CardGroupFriend ? reach : -reach), owner->posY};
    }
    targetsPosX = at.x, targetsPosY = at.y;
}

void Skill::genFriendTargets() {
    if (kind->row->Target2 == 0 || !kind->friendlyBuff) return;
    auto& friends = friendTargets;
    choose(kind->row->Target2, friends);
    std::erase_if(friends, [](Card* card) { return card->isDead(); });
    pickTargets(friends, kind->row->SkillNumber2);
}

void Skill::giveStartBuffs() {
    owner->handleBuff(kind->oneselfBuff, hit());
    genFriendTargets();
    for (Card* card : friendTargets) card->handleBuff(kind->friendlyBuff, hit());
}

// ---- Arrival of a skill

void Skill::effect() {
    isDoEffect = true;
    const bool single = owner->isGeneralSkill(ID) && kind->skillOnsetNumber() < 2 && kind->row->SkillNumber == 1;
    if (single && !isChain(kind->mode)) {
        if (target) target->handleAction(hit());
    } else if (hitsOnArrival(kind->mode)) {
        for (size_t i = 0; i < targets.size(); ++i) targets[i]->handleAction(hit());
    }
}

void Skill::targetReach() {
    if (kind->mode == SkillModeSustainedEffect) {
        isDoEffect = true;
        return targetStay();
    }
    if (kind->mode == SkillModeCollisionXSkill) isDoEffect = true;
    else effect();
    if (kind->DropPointB && kind->family() != FamilyTether) {
        if (kind->mode == SkillModeBulletCenter) shown = false;
        world->tell(
            {.kind = Cue::Burst, .model = kind->Model, .effect = kind->DropPointB, .at = {targetsPosX, targetsPosY}});
    }
    targetStay();
}

void Skill::targetStay() {
    if (kind->row->EffectStayTimeB > 0) {
        stateTime = 0;
        skillRdmCount = 0;
        setState(StateSkillStay);
    } else {
        moveToOwner();
    }
}

// ---- Skills that stay at their target

void Skill::_skillStay() {
    stateTime += delta;
    if (stateTime >= kind->row->EffectStayTimeB) return moveToOwner();
    const double repeat = kind->row->EffectRepeatTimeB;
    if (repeat > 0) {
        // A long step can span several of the periods after which a skill hits again. The skill then hits only once.
        const int period = int(stateTime / repeat) + 1;
        if (period > skillRdmCount) {
            stayPeriod();
            skillRdmCount = period;
        }
    }
    if (kind->family() == FamilyTether) followTether();
    if (kind->mode == SkillModeContinueLink) followBeam();
}

void Skill::stayPeriod() {
    switch (kind->mode) {
        case SkillModeMultiple:
        case SkillModeMulAttacks:
        case SkillModeContinueLink:
            return;
        case SkillModeLink:
            return linkNext();
        case SkillModeCenterLink:
        case SkillModeGroundLink:
            if (kind->mode == SkillModeGroundLink) showStrip(targets[0]->actionPoint(), {targetsPosX, targetsPosY});
            for (size_t i = 1; i < targets.size(); ++i) {
                if (kind->mode == SkillModeCenterLink) showStrip(targets[0]->actionPoint(), targets[i]->centrePoint());
                targets[i]->handleAction(hit());
            }
            return;
        case SkillModeBulletCenter:
            return effect();
        case SkillModeSustainedEffect:
            if (!target) return;
            for (Card* card : world->currentCards[target->group % SIDES])
                if ((card->position() - Vec2{targetsPosX, targetsPosY}).length() <= kind->row->SkillRange)
                    card->handleAction(hit());
            return;
        default:
            show({.effect = kind->ReleaseEffectB, .from = position()});
            return;
    }
}

// Hits the next figure in a chain of targets: figure i + 2 in period i + 1.
void Skill::linkNext() {
    const size_t member = size_t(skillRdmCount);
    if (member + 1 >= targets.size()) return;
    Card &from = *targets[member], &to = *targets[member + 1];
    const bool tether = kind->family() == FamilyTether;
    showStrip(member == 0 ? from.actionPoint() : from.centrePoint(), tetherEnd(to),
              tether ? kind->row->EffectStayTimeB : 0);
    if (tether)
        show({.effect = kind->DropPointB,
              .from = to.position() + Vec2{0, TETHER_HEIGHT},
              .seconds = kind->row->EffectStayTimeB});
    to.handleAction(hit());
}

Vec2 Skill::tetherEnd(const Card& card) const {
    const double side = kind->family() != FamilyTether    ? 0
                        : owner->group == CardGroupFriend ? TETHER_SIDE
                                                          : -TETHER_SIDE;
    return card.centrePoint() - Vec2{side, 0};
}

void Skill::followTether() {
    if (targets.size() < 2) return;
    Card &from = *targets[0], &to = *targets[1];
    if (from.isDead() || to.isDead()) return moveToOwner();
    if (props.size() < 2) return;
    props[0].from = from.actionPoint(), props[0].to = tetherEnd(to);
    props[1].from = to.position() + Vec2{0, TETHER_HEIGHT};
}

void Skill::followBeam() {
    if (props.size() < 3 || targets.empty() || owner->isDead() || targets[0]->isDead()) return;
    owner->findActionPoint();
    props[0].from = props[1].from = owner->actionPoint();
    props[0].to = props[2].from = targets[0]->centrePoint();
}
