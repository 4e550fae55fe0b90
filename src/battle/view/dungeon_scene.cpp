#include "battle/view/dungeon_scene.h"

#include "heroes/card_mgr.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/dungeon_rules.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"

namespace {

constexpr double DungeonEnemyPos[] = {-60, 0, 60}, DungeonBossPos = 130;
constexpr double FRONT_PLACES[] = {-35, 35, -45, 45}, BACK_PLACES[] = {-90, 90, -100, 100};
constexpr double WAITING = -165, WAITING_STEP = 24, HERO_SPEED = 75;
constexpr int BOSS_PLACE = 4;
constexpr double FAST = 5;  // speed of the animations after a tap

}  // namespace

DungeonScene::DungeonScene(int64_t dungeonIndex) : index(dungeonIndex) {
    world->rollCriticalTap = [dungeonIndex] { return rollCriticalTap(dungeonIndex); };
    refresh();
}

const DungeonRecord& DungeonScene::record() const { return GetDungeon()[index]; }

Card* DungeonScene::enemy(int slot) const {
    auto& enemies = world->currentCards[CardGroupEnemy];
    auto found = std::ranges::find(enemies, slot, &Card::UUID);
    return found == enemies.end() ? nullptr : *found;
}

Card* DungeonScene::boss() const { return enemy(BOSS_PLACE); }

bool DungeonScene::isInPlay(const Card& card) const {
    if (card.group == CardGroupFriend || card.UUID == BOSS_PLACE) return true;
    return record().EnemyIndex ? card.UUID == record().EnemyIndex : heroCount(record()) > 0;
}

void DungeonScene::refresh() {
    const auto row = Repository.Dungeon[record().DungeonID];
    SideEntries heroes, enemies;
    for (int slot = 1; slot <= 3; ++slot)
        enemies.cards.push_back({.UUID = slot, .DataID = row->EnemyID[size_t(slot - 1)]});
    if (record().BossID) enemies.cards.push_back({.UUID = BOSS_PLACE, .DataID = int(record().BossID)});
    double tapDamage = 0;
    for (int64_t uuid : record().CardID)
        if (const CardRecord* hero = GetCardMgr().getUnit(uuid)) {
            heroes.cards.push_back({.UUID = uuid, .DataID = int(hero->DataID)});
            if (row->Chart > 0) tapDamage += double(hero->ChartValue[size_t(row->Chart - 1)]);
        }
    world->setSides(heroes, enemies);
    for (Card* card : world->cards) card->isOn = true, card->stay();
    for (int slot = 1; slot <= 3; ++slot)
        if (Card* card = enemy(slot)) {
            card->setPos(DungeonEnemyPos[slot - 1], 0);
            card->initDungeonPosId(int(index - FIRST_DUNGEON + 1), slot);
            card->dungeonTapBaseDamage = -tapDamage;
        }
    if (boss()) boss()->setPos(DungeonBossPos, 0), boss()->initDungeonPosId(int(index - FIRST_DUNGEON + 1));
    takePlaces(false);
    ChangeStatusInDungeon();
}

// Places the heroes: around the enemy that they fight, or in a line beside the enemies.
void DungeonScene::takePlaces(bool walk) {
    Card* target = enemy(int(record().EnemyIndex));
    for (Card* card : world->currentCards[CardGroupEnemy]) {
        card->setIsDungeonTarget(card == target);
        card->isDungeonPanelShown = isInPlay(*card);
    }
    size_t front = 0, back = 0, slot = 0;
    for (Card* hero : world->currentCards[CardGroupFriend]) {
        const bool isFront = hero->PosType == CardPosTypeFront;
        const double place = !target   ? WAITING + WAITING_STEP * double(slot)
                             : isFront ? target->posX + FRONT_PLACES[front++ % 4]
                                       : target->posX + BACK_PLACES[back++ % 4];
        ++slot;
        hero->resetState();
        hero->targetRole = target;
        hero->groupMoveX = place, hero->groupMoveY = 0;
        if (walk) hero->drive({place, 0}, HERO_SPEED, NameId("Walk"));
        else hero->setPos(place, 0), hero->stay();
    }
}

void DungeonScene::ChangeStatusInDungeon() {
    const bool isOpen = isDungeonOpen(record(), gameTime());
    for (int slot = 1; slot <= 3; ++slot)
        if (Card* card = enemy(slot)) card->hidden = !isOpen || slot > unlockedEnemies(record().EnemyKilled);
    const auto& heroes = world->currentCards[CardGroupFriend];
    if (!heroes.empty() && heroes[0]->targetRole != enemy(int(record().EnemyIndex))) takePlaces(true);
}

void DungeonScene::EmemyHitedInDungeon(int slot) {
    if (Card* card = enemy(slot)) card->EmemyHitedInDungeon();
    EmemySpeedUpInDungeon();
}

void DungeonScene::EmemySpeedUpInDungeon() {
    for (Card* hero : world->currentCards[CardGroupFriend])
        if (hero->state != StateMove && hero->doAction()) hero->hurry(FAST);
}

void DungeonScene::update(double seconds) {
    world->worldUpdate(seconds);
    for (Card* hero : world->currentCards[CardGroupFriend]) {
        if (hero->state == StateMove && hero->posX == hero->targetX) hero->stay();
        if (hero->state != StateStay || !hero->targetRole || GetDungeon().isKillOver(index)) continue;
        if (hero->doAction() && gameTime() < record().SpeedUpEndTime) hero->hurry(FAST);
    }
}
