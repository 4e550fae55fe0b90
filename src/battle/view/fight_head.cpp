#include "battle/view/fight_head.h"

#include "dialogs/tooltip.h"
#include "heroes/hero_looks.h"
#include "modes/challenges/instance_record.h"
#include "profile/army_mgr.h"
#include "profile/player_base.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "runtime/text.h"

static std::string placeOf(const GameScene& world) {
    const CombatData& data = world.combatData;
    switch (world.combatType) {
        case CombatTypeTower:
            return (data.isOlderMode ? "无尽之塔" : "挑战塔") + std::to_string(data.towerID - TOWER_FLOORS) + "层";
        case CombatTypeMarch:
            return "远征第" + std::to_string(data.marchID % 1000) + "关";
        case CombatTypeInstance:
            return Repository.Instance[data.instanceID]->Name;
        default:
            return Repository.Mission[data.MissionID]->MuName;
    }
}

FightHead::FightHead(std::shared_ptr<GameScene> shown) : View("FightHead"), world(std::move(shown)) {
    if (world->isPlayersFight()) {
        showPlayers();
    } else if (boss() && world->combatType != CombatTypeTower) {
        showBoss();
    } else {
        child("place")->visible = true;
        child<Label>("placeName")->set(placeOf(*world));
    }
    repeatEvery(0, &FightHead::follow);
}

const Card* FightHead::boss() const {
    auto& enemies = world->currentCards[CardGroupEnemy];
    auto found = std::ranges::find(enemies, world->combatData.bossDataID, &Card::ID);
    return found == enemies.end() ? nullptr : *found;
}

void FightHead::showBoss() {
    constexpr std::array<int, 6> WORLD_BOSS_SKILLS{29013002, 29013003};
    const bool isWorldBoss = world->combatType == CombatTypeWorldBoss;
    const auto row = Repository.Card[boss()->ID];
    child("boss")->visible = true;
    child<Label>("bossName")->set(row->Name);
    child<Plate>("bossFace")->show(GetCardAvatar(row->ID), row->Quality);
    if (isWorldBoss) child("bossFace")->scale.x = -1;
    child("bossStunt")->visible = isWorldBoss || isDamageTrial(world->combatData.instanceID);

    int slot = 0;
    for (int skill : isWorldBoss ? WORLD_BOSS_SKILLS : row->SkillID) {
        if (!Repository.Skill[skill]) continue;
        auto button = child<Button>("skill" + std::to_string(++slot));
        button->visible = true;
        button->child<Plate>("icon")->show(Repository.Skill[skill]->Icon);
        checkMenuItemSelectedTableAddMenuItem(button, {"Skill", skill});
    }
}

void FightHead::showPlayers() {
    const CombatData& data = world->combatData;
    child("versus")->visible = true;
    showPlayer("enemy", data.EnemyID, data.EnemyAvatar, data.EnemyName, data.EnemyStrenth);
    if (data.FriendID) return showPlayer("own", data.FriendID, data.FriendAvatar, data.FriendName, data.FriendStrenth);
    const ArmyRecord* army = GetArmyMgr().getUnit(ArmyType_Normal);
    auto& player = GetPlayerBase();
    showPlayer("own", player.GetPlayerId(), player.GetFaceImage(), player.GetPlayerName(),
               army ? army->fightStrenth : 0);
}

void FightHead::showPlayer(const std::string& side, int64_t id, int64_t face, const std::string& name,
                           int64_t strength) {
    SetAvatar(*child<Sprite>(side + "Face"), id, face);
    child<Label>(side + "Name")->set(name);
    child<Label>(side + "Strength")->set("战力 " + getCommaNumberString(strength));
}

void FightHead::follow() {
    constexpr double NEARLY_OVER = 10;
    const double left = std::max(world->timeLimit - world->time, 0.);
    auto clock = child<Label>("clock");
    clock->set(getTimeFromSeconed(int64_t(left)).clock);
    clock->colour = colourOf(left < NEARLY_OVER ? "sun" : "paper");

    const Card* card = boss();
    if (!card) return;
    const double health = card->isDead() ? 0 : std::clamp(card->getHP() / card->getMaxHP(), 0., 1.);
    child<Progress>("bossHealth")->part = health;
    child<Label>("bossShare")->set(std::to_string(int(std::ceil(health * 100))) + "%");
    // The second bar of a trial's boss shows how soon its next shield comes.
    const double passed = card->isWorldBoss() ? card->CDTime : card->getAnger();
    const double whole = card->isWorldBoss() ? card->SkillID1_CD : card->getMaxAnger();
    child<Progress>("bossStunt")->part = whole > 0 ? std::min(passed / whole, 1.) : 0;
}
