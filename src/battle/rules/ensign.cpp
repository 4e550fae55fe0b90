// The dragon souls of both sides: how they gain anger, and how they appear for a single skill.
#include "battle/rules/instance_script.h"
#include "host/log.h"
#include "profile/feature_gates.h"

namespace {

constexpr double DEFENCE_SHARE = 0.2;  // the share of its full anger that a dragon soul needs to defend
constexpr double EARLY_GAIN = 1.5;     // the factor by which anger grows faster in early missions
constexpr int64_t LAST_EARLY_MISSION = 100209;
constexpr double BEHIND = 50, ENSIGN_Y = 318;
const NameId ARRIVAL("LongChuXian");

const char* arrivalName(int group, bool defends) {
    if (group == CardGroupFriend) return defends ? "ChuXian1" : "ChuXian2";
    return defends ? "difangChuXian1" : "difangChuXian2";
}

// Places the dragon soul behind the first living figure of its side.
void takePlace(Card& ensign) {
    for (const Card* card : ensign.world->currentCards[size_t(ensign.group)]) {
        if (card->isDead()) continue;
        ensign.setPos(card->posX + (ensign.group == CardGroupFriend ? -BEHIND : BEHIND), ENSIGN_Y);
        break;
    }
    ensign.groupMoveX = ensign.posX, ensign.groupMoveY = ensign.posY;
}

}  // namespace

// Creates both dragon souls, which keep their anger and cool-down for all rounds of a battle screen.
void GameScene::createEnsign(const SideEntries& friends, const SideEntries& enemies) {
    for (auto [side, group] : {std::pair(&friends, CardGroupFriend), std::pair(&enemies, CardGroupEnemy)}) {
        Ensign& ensign = ensigns[size_t(group)] = {};
        if (side->ensign.DataID == 0) continue;
        ensign.card = std::make_unique<Card>(*this, side->ensign, group);
        Card& card = *ensign.card;
        card.isOn = true, card.isKeepAction = false, card.hidden = true;
        card.stay();
        ensign.ensignAnger =
            combatType == CombatTypeMarch ? side->ensign.angerShare * maxEnsignAnger : card.AngerData.initial;
    }
}

void GameScene::addEnsignAnger(double amount, const Card& card, bool keep) {
    Ensign& ensign = ensigns[size_t(card.group % SIDES)];
    if (!ensign.card || ensign.card->isInActionRelease) return;
    if (player && player().RoleLV < OpenLv_LHQH) return dlog("龙魂未开放,不需要加军旗怒气");
    if (combatType == CombatTypeMap && missionID <= LAST_EARLY_MISSION) amount *= EARLY_GAIN;
    ensign.ensignAnger += amount;
    if (ensign.ensignAnger <= maxEnsignAnger) return;
    const bool heldBack = rookiestep0001 && card.group == CardGroupFriend && amount > 0 && !keep;
    ensign.ensignAnger = maxEnsignAnger - (heldBack ? 100 : 0);
}

bool GameScene::startEnsignAnima(int group, int skill) {
    Ensign& ensign = ensigns[size_t(group)];
    auto refuse = [](const char* why) { return dlog("%s", why), false; };
    if (isOver) return false;
    if (player && player().RoleLV < OpenLv_LHQH) return refuse("龙魂未开放,不执行 startEnsignAnima");
    if (player && player().RookieStep < STEP_SOUL_SKILL) return refuse("开启龙魂任务还未完成");
    if (!ensign.card) return false;
    Card& card = *ensign.card;
    if (ensign.ensignSkillType || card.isInActionRelease) return refuse("当前已有军旗技能施放中,无法施放新技能 failed");
    const bool defends = skill == Ensign_Def_Skill;
    if (defends && ensign.ensignAnger < DEFENCE_SHARE * maxEnsignAnger) return false;
    if (card.CDTime < card.SkillID1_CD) return false;
    if (std::ranges::any_of(cards, [](Card* one) { return one->isGoingNextRound && !one->isDead(); })) return false;
    // A dragon soul whose skill can't take place isn't called, so that it keeps its anger.
    const SkillKind* kind = tables.skill(defends ? card.SkillID2 : card.SkillID1);
    if (!kind || (defends && !kind->buffs[0].buff)) return false;

    if (script && group == CardGroupFriend) script->StartEnsign();
    takePlace(card);
    card.reSetSkillCDTime();
    ensign.ensignAnger = 0;
    ensign.ensignSkillType = defends ? Ensign_Def_Skill : Ensign_Atk_Skill;
    ensign.isInLongAnima = true;
    ensign.animaEnsignBgTime = 0;
    ensign.spLongChuXianDura = std::max(tables.body(ARRIVAL)->seconds(NameId(arrivalName(group, defends))), 0.);
    const double point = std::max(card.body->motion(kind->SkillAction1).point[1], 0.);
    const double lasts = defends ? kind->buffs[0].buff->duration : kind->row->EffectStayTimeB;
    ensign.animaEnsignBgDura = ensign.spLongChuXianDura + point + lasts;
    return true;
}

void GameScene::doEnsignAction(Ensign& ensign) {
    Card& card = *ensign.card;
    const bool defends = ensign.ensignSkillType == Ensign_Def_Skill;
    ++(defends ? releaseEnsignDefCount : releaseEnsignAtkCount);
    card.hidden = false;
    card.targetRole = card.getMiniTargetRole();
    card.doAction(defends ? card.SkillID2 : card.SkillID1);
}

void GameScene::ensignUpdate() {
    for (auto& ensign : ensigns) {
        if (!ensign.card) continue;
        Card& card = *ensign.card;
        card.update(delta);
        if (combatType != CombatTypeArena) card.CDTime = std::min(card.CDTime + delta, card.SkillID1_CD);
        if (!ensign.ensignSkillType) continue;
        ensign.animaEnsignBgTime += delta;
        if (ensign.isInLongAnima && ensign.animaEnsignBgTime >= ensign.spLongChuXianDura) {
            ensign.isInLongAnima = false;
            doEnsignAction(ensign);
        }
        if (ensign.animaEnsignBgTime >= ensign.animaEnsignBgDura) ensign.ensignSkillType = 0, card.hidden = true;
    }
}
