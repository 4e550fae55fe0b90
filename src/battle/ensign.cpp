// The ensigns of both sides: how their anger gathers, and how one comes for a single skill and goes.
#include "battle/instance_script.h"

namespace {

constexpr double DEFENCE_SHARE = 0.2;  // of the full anger
constexpr double STAGE_RUN_GAIN = 1.5;
constexpr double BEHIND = 50, ENSIGN_Y = 318;
const NameId ARRIVAL("LongChuXian");

const char* arrivalName(int group, int skill) {
    if (group == CardGroupFriend) return skill == Ensign_Atk_Skill ? "ChuXian2" : "ChuXian1";
    return skill == Ensign_Atk_Skill ? "difangChuXian2" : "difangChuXian1";
}

// Behind the first of his side who lives.
void takePlace(Card& ensign) {
    // The search ends at the first living card: a friend at x 300 puts the ensign at 250, an enemy
    // at 300 puts it at 350. If nobody lives, the ensign keeps its old position.
    for (const Card* card : ensign.world->currentCards[size_t(ensign.group)]) {
        if (card->isDead()) continue;
        ensign.setPos(card->posX + (ensign.group == CardGroupFriend ? -BEHIND : BEHIND), ENSIGN_Y);
        break;
    }
    ensign.groupMoveX = ensign.posX, ensign.groupMoveY = ensign.posY;
}

}  // namespace

// They stay for all rounds of a battle screen, with their anger and cool-down.
void GameScene::createEnsigns(const SideEntries& friends, const SideEntries& enemies) {
    for (auto [side, group] : {std::pair(&friends, CardGroupFriend), std::pair(&enemies, CardGroupEnemy)}) {
        // The reset drops whatever the slot held before. A side without an ensign keeps a null
        // card, which the other functions test before they use the slot.
        Ensign& ensign = ensigns[size_t(group)] = {};
        if (side->ensign.DataID == 0) continue;
        ensign.card = std::make_unique<Card>(*this, side->ensign, group);
        Card& card = *ensign.card;
        card.isOn = true, card.isKeepAction = false, card.hidden = true;
        card.stay();
        // An expedition passes a fraction: an angerShare of 0.5 begins the fight with half of the
        // full anger.
        ensign.anger =
            combatType == CombatTypeMarch ? side->ensign.angerShare * maxEnsignAnger : card.AngerData.initial;
    }
}

void GameScene::addEnsignAnger(double amount, const Card& card) {
    Ensign& ensign = ensigns[size_t(card.group % SIDES)];
    if (!ensign.card || ensign.card->isInActionRelease) return;
    // A gain of 20 counts as 30 here, before the limit is applied.
    if (combatType == CombatTypeMap) amount *= STAGE_RUN_GAIN;
    ensign.anger = std::min(ensign.anger + amount, maxEnsignAnger);
    // While this flag is set, the player's side stops 100 short of the full anger.
    if (rookiestep0001 && card.group == CardGroupFriend) ensign.anger = std::min(ensign.anger, maxEnsignAnger - 100);
}

bool GameScene::startEnsignAnima(int group, int skill) {
    Ensign& ensign = ensigns[size_t(group)];
    // Every refusal comes before the first change to the ensign, so a refused start costs neither
    // anger nor cool-down.
    if (isOver || !ensign.card || ensign.skill || ensign.card->isInActionRelease) return false;
    if (ensignGate && !ensignGate()) return false;
    if (skill == Ensign_Def_Skill && ensign.anger < DEFENCE_SHARE * maxEnsignAnger) return false;
    if (ensign.card->CDTime < ensign.card->SkillID1_CD) return false;
    if (std::ranges::any_of(cards, [](Card* card) { return card->isGoingNextRound && !card->isDead(); })) return false;
    const SkillKind* kind = tables.skill(skill == Ensign_Def_Skill ? ensign.card->SkillID2 : ensign.card->SkillID1);
    // The defence skill stays as long as its first buff lasts, so without that buff the time of
    // leaving could not be computed below.
    if (!kind || (skill == Ensign_Def_Skill && !kind->buffs[0].buff)) return false;

    if (script && group == CardGroupFriend) script->StartEnsign();
    takePlace(*ensign.card);
    // Either skill spends the whole anger, however much had gathered.
    ensign.anger = 0;
    ensign.card->reSetSkillCDTime();
    ensign.skill = skill;
    ensign.time = 0;
    ensign.hasActed = false;
    ensign.acts = std::max(tables.body(ARRIVAL)->seconds(NameId(arrivalName(group, skill))), 0.);
    const double point = std::max(ensign.card->body->motion(kind->SkillAction1).point[1], 0.);
    // Both times count from the start of the skill: an arrival of 1 s, a motion point at 0.5 s and
    // a buff of 4 s give acts = 1 and leaves = 5.5.
    ensign.leaves = ensign.acts + point + (skill == Ensign_Def_Skill ? kind->buffs[0].buff->duration : kind->row->EffectStayTimeB);
    return true;
}

void GameScene::stepEnsigns() {
    for (auto& ensign : ensigns) {
        if (!ensign.card) continue;
        Card& card = *ensign.card;
        card.update(delta);
        // The cool-down fills up to SkillID1_CD, the value that startEnsignAnima requires, even
        // while the ensign is hidden.
        if (combatType != CombatTypeArena) card.CDTime = std::min(card.CDTime + delta, card.SkillID1_CD);
        if (!ensign.skill) continue;
        ensign.time += delta;
        // Acting is tested before leaving, so that a single long step that passes both times still
        // carries out the skill.
        if (!ensign.hasActed && ensign.time >= ensign.acts) {
            ensign.hasActed = true;
            card.hidden = false;
            ++releaseEnsignCount;
            card.targetRole = card.getMiniTargetRole();
            card.doAction(ensign.skill == Ensign_Def_Skill ? card.SkillID2 : card.SkillID1);
        }
        if (ensign.time >= ensign.leaves) ensign.skill = 0, card.hidden = true;
    }
}
