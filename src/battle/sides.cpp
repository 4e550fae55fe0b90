#include "battle/sides.h"

#include "battle/rules/instance_script.h"
#include "guild/war/offices.h"
#include "guild/war/war_news.h"
#include "guild/war/war_rules.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_bonuses.h"
#include "items/equipment/equipment_stats.h"
#include "items/equipment/item_mgr.h"
#include "modes/campaign/stage_run.h"
#include "modes/challenges/instance_record.h"
#include "modes/challenges/march_mgr.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "runtime/repository.h"

CardEntry entryOf(const CardRecord& record, const StatValues& equipment) {
    CardEntry entry{.UUID = record.UUID,
                    .DataID = int(record.DataID),
                    .Level = int(record.Level),
                    .TempLevel = int(record.TempLevel),
                    .Advanced = int(record.Advanced)};
    for (size_t i = 0; i < 6; ++i) entry.SkillLv[i] = std::max(int(record.SkillLv[i]), 1);
    entry.equipment = {equipment};
    entry.extStatsID = refinementRows(record);
    return entry;
}

std::vector<const CardRecord*> fightingHeroes(int64_t index) {
    std::vector<const CardRecord*> heroes;
    if (index == 0) {
        for (auto& [uuid, record] : GetCardMgr().units)
            if (CheckIsCard(record.DataID) && record.marches()) heroes.push_back(&record);
        return heroes;
    }
    for (int64_t hero : heroesOfLineUp(index)) heroes.push_back(GetCardMgr().getUnit(hero));
    return heroes;
}

int64_t lineUpOf(const GameScene& world) {
    if (world.combatType == CombatTypeTower) return ArmyType_Tower;
    if (world.combatType == CombatTypeMarch) return ArmyType_March;
    const bool named = world.combatType == CombatTypeMirror || world.combatType == CombatTypeFriend ||
                       world.isCampaign() || world.combatData.isOlderMode;
    return named ? world.combatData.armyIndex : 0;
}

namespace {

constexpr int HOME_COUNTRY = 900003002;  // row of the Stats table with the bonus for heroes of the player's country
constexpr int FRIEND_CAMP = 56001001, ENEMY_CAMP = 56002001;

// ---- The player's side

// Returns the player's heroes. Equipment counts in all fights except those of the main screen. Against guard bosses,
// heroes of the player's country get a bonus.
std::vector<CardEntry> playersHeroes(const GameScene& world) {
    const bool guardBoss = world.combatType == CombatTypeDekaron, equipped = !world.isStageRun() && !guardBoss;
    std::vector<CardEntry> heroes;
    for (const CardRecord* hero : fightingHeroes(lineUpOf(world))) {
        heroes.push_back(entryOf(*hero, equipped ? GetCardMgr().GetEquipStats(hero->UUID) : StatValues()));
        if (guardBoss && Repository.Card[hero->DataID]->Country == GetBasicInfo().unit.Country)
            heroes.back().extStatsID.push_back(HOME_COUNTRY);
    }
    return heroes;
}

void giveEnsign(SideEntries& side, const CardRecord* ensign) {
    if (!ensign) return;
    side.ensign = entryOf(*ensign);
    // Only the expedition keeps the dragon soul's anger from one fight to the next.
    side.ensign.angerShare = double(ensign->Anger) / maxEnsignAnger;
    for (auto& card : side.cards) card.ensignDataID = int(ensign->DataID), card.ensignLevel = int(ensign->Level);
}

// ---- The enemies' side

// Creates a monster. Its level is set later, because it depends on the stage or the boss that is fought.
CardEntry monster(int slot, int id) { return {.UUID = MONSTER_UUID + slot, .DataID = id}; }

void addMission(GameScene& world, SideEntries& enemies) {
    world.MissionID = STAGE_KEY + world.currRound;
    const auto mission = stageMission(world.currRound);
    for (int slot = 1; slot <= 10; ++slot) {
        const int id = mission->Monster[size_t(slot - 1)];
        if (id == 0) continue;
        enemies.cards.push_back(monster(slot, id));
        if (mission->EliteMonster == 1 && id == mission->BossStatsID)
            world.combatData.bossUUID = MONSTER_UUID + slot, world.combatData.bossDataID = id;
    }
    enemies.baseCamp = ENEMY_CAMP;
}

void addDekaron(const GameScene& world, SideEntries& enemies) {
    const auto stage = Repository.Dekaron[world.MissionID];
    for (int slot = 1; slot <= 6; ++slot)
        if (const int id = stage->MonsterID[size_t(slot - 1)]) {
            enemies.cards.push_back(monster(slot, id));
            enemies.cards.back().DekaronBoss = slot == 1;
        }
}

// The armies of the country war: six heroes with four stars each, and then twenty soldiers of each kind.
constexpr std::array<std::array<int, 6>, SIDES> CountryCombatCardData{
    {{},
     {50400025, 50400015, 50400017, 50400011, 50400016, 50400012},
     {50400016, 50400029, 50400012, 50400030, 50400008, 50400025}}};
constexpr std::array<std::array<int, 3>, SIDES> COUNTRY_SOLDIERS{
    {{}, {51500001, 51500007, 51500010}, {51500001, 51500004, 51500010}}};

SideEntries countryArmy(size_t group) {
    SideEntries side;
    int slot = 2;
    for (int id : CountryCombatCardData[group]) side.cards.push_back(monster(slot++, id));
    for (int id : COUNTRY_SOLDIERS[group])
        for (int i = 0; i < 20; ++i) side.cards.push_back(monster(slot++, id));
    for (CardEntry& one : side.cards) one.Level = 2;
    return side;
}

StatValues wornPiece(const Value& piece) {
    std::array<std::string, 4> refine;
    for (int i = 1; i <= 4; ++i) refine[size_t(i - 1)] = text(field(piece, "Refine" + std::to_string(i)));
    return CalItemStats(integer(field(piece, "DataID")), integer(field(piece, "Level")), refine,
                        number(field(piece, "SubclassVal")));
}

// Reads another player's heroes, without those who are resting. Their equipment is in `items`, or in `worn` by the id
// of the hero; their other bonuses are in `bonus`.
std::vector<CardEntry> heroesOf(const Value& records, const Value& worn = {}) {
    std::vector<CardEntry> heroes;
    for (const Value& record : records) {
        const auto card = fromStored<CardRecord>(record);
        if (!CheckIsCard(card.DataID) || !card.marches()) continue;
        heroes.push_back(entryOf(card));
        heroes.back().robotFlag = flag(field(record, "robotFlag"));
        std::vector<int64_t> pieces;
        for (const Value& piece : worn.is_null() ? field(record, "items") : field(worn, std::to_string(card.UUID))) {
            heroes.back().equipment.push_back(wornPiece(piece));
            pieces.push_back(integer(field(piece, "DataID")));
        }
        heroes.back().equipment.push_back(suitStats(pieces));
        heroes.back().equipment.push_back(readStats(field(record, "bonus")));
    }
    return heroes;
}

// Returns the row of the Stats table with a trial's bonus for heroes of one country. The row depends on how many such
// heroes the line-up has. Only the first two families of trials have such a bonus.
int countryBonus(const GameScene& world) {
    const int family = GetFBNumber(world.combatData.instanceID);
    const ArmyRecord* army = GetArmyMgr().getUnit(world.combatData.armyIndex);
    if (family > 2 || !army) return InvalidStatsID;
    int count = 0;
    for (size_t slot = 0; slot < ArmyCardMaxNum; ++slot)
        if (const CardRecord* record = GetCardMgr().getUnit(army->CardID[slot]))
            count += Repository.Card[record->DataID]->Country == family + 1;
    return Repository.Instance[world.combatData.instanceID]->StatsID + count;
}

// In the expedition, fighters keep the hit points and anger that they had after the last fight, in percent.
void takeMarchState(Sides& sides, int64_t marchID) {
    for (auto& card : sides.friends.cards)
        if (const CardRecord* record = GetCardMgr().getUnit(card.UUID))
            card.HPShare = double(record->HP) / 100, card.angerShare = double(record->Anger) / 100;
    const MarchRecord* march = GetMarch().getUnit(marchID);
    if (!march) return;
    for (auto& card : sides.enemies.cards)
        if (const size_t slot = size_t(card.UUID - MONSTER_UUID - 1); slot < ArmyCardMaxNum)
            card.HPShare = double(march->EnemyHP[slot]) / 100, card.angerShare = double(march->EnemyAnger[slot]) / 100;
    for (auto* side : {&sides.friends, &sides.enemies})
        std::erase_if(side->cards, [](const CardEntry& card) { return card.HPShare <= 0; });
}

}  // namespace

Value challengersHeroes(int64_t army) {
    Value heroes = Value::array();
    auto worn = GetFriendEquipedItems();
    for (const CardRecord* record : fightingHeroes(army)) {
        Value hero = storedForm(*record);
        // Marks the hero as not resting. A line-up can contain resting heroes, whom the fight would leave out.
        hero["isWork"] = 0;
        hero["bonus"] = toldStats(ownBonuses(*record));
        hero["items"] = Value::array();
        for (auto& [piece, told] : worn[record->UUID]) hero["items"].push_back(told);
        heroes.push_back(hero);
    }
    return heroes;
}

Sides resetCombatData(GameScene& world) {
    const CombatData& data = world.combatData;
    Sides sides;
    // The armies of the country war are the same for all players, except for the bonus of an office.
    if (world.combatType == CombatTypeCountryWar) {
        sides = {countryArmy(CardGroupFriend), countryArmy(CardGroupEnemy)};
        const int office = officeOfMerit(warNews->merit);
        for (auto [side, held] : {std::pair{&sides.friends, office}, {&sides.enemies, officeOfDefender(office)}})
            for (auto& card : side->cards) card.extStatsID = {CountryWarOfficeList(held).stencilid};
        return sides;
    }
    SideEntries &friends = sides.friends, &enemies = sides.enemies;
    friends.cards = playersHeroes(world);
    enemies.cards = data.enemies;
    switch (world.combatType) {
        case CombatTypeMap:
            if (world.isCampaign()) break;
            enemies.cards.clear();
            addMission(world, enemies);
            friends.baseCamp = FRIEND_CAMP;
            break;
        case CombatTypeDekaron:
            enemies.cards.clear();
            addDekaron(world, enemies);
            break;
        case CombatTypeArena:
        case CombatTypeView:
        case CombatTypeFriend:
            world.random.SRANDOM(data.seqData);
            enemies.cards = heroesOf(at(data.rankInfo, 4), at(data.rankInfo, 7));
            friends.cards =
                heroesOf(world.combatType == CombatTypeView ? data.groupFriend : challengersHeroes(lineUpOf(world)));
            return sides;  // fights between players take place without dragon souls
        case CombatTypeInstance:
            for (auto& card : friends.cards) card.extStatsID.push_back(countryBonus(world));
            break;
        case CombatTypeTower:
            for (auto& card : friends.cards)
                for (int row : {data.extStatsID1, data.extStatsID2}) card.extStatsID.push_back(row);
            break;
        case CombatTypeMarch:
            takeMarchState(sides, data.marchID);
            break;
        case CombatTypeMirror:
            for (auto& card : friends.cards)
                if (getCardChartByTab(GetCardMgr().getUnit(card.UUID)->ChartValue) == data.Chart)
                    card.extStatsID.push_back(data.PlusStatsID);
            break;
    }
    giveEnsign(friends, GetCardMgr().GetFlag());
    return sides;
}

void GameScene::createCombatCards(bool first) {
    player = []() -> const BasicRecord& { return GetBasicInfo().unit; };
    const Sides sides = resetCombatData(*this);
    setSides(sides.friends, sides.enemies);
    if (combatType == CombatTypeInstance) {
        auto found = std::ranges::find(currentCards[CardGroupEnemy], combatData.bossDataID, &Card::ID);
        if (found != currentCards[CardGroupEnemy].end()) boss = *found;
        script = instanceScript(*this, combatData.instanceID);
    }
    if (first) createEnsign(sides.friends, sides.enemies);
    if (combatType == CombatTypeCountryWar) cwfixPosId();
    else fixPosId();
    startRound();
}

bool challengerWins(const Value& record) {
    GameScene world(CombatTypeView);
    world.random.SRANDOM(number(field(record, "data")));
    world.setSides({.cards = heroesOf(field(record, "groupFriend"))}, {.cards = heroesOf(field(record, "groupEnemy"))});
    world.fixPosId();
    world.startRound();
    while (!world.isOver) world.step();  // a fight between players has a time limit of its own
    return world.losingSide == CardGroupEnemy;
}

// Simulated fights end after this many seconds, because there are fights that neither side can win.
constexpr double GIVEN_UP = 300;

bool wouldBeatGuardBoss(int64_t boss) {
    constexpr int MOST = 5;  // of nine fights, because chance decides close ones
    int won = 0, lost = 0;
    while (won < MOST && lost < MOST) {
        GameScene world(CombatTypeDekaron);
        world.random.SRANDOM(won + lost + 1);
        world.currRound = 0;
        world.MissionID = 100000 + boss;
        world.combatData.wayPoint = 1000 + boss;
        world.createCombatCards(true);
        while (!world.isOver && world.time < GIVEN_UP) world.step();
        ++(world.losingSide == CardGroupEnemy ? won : lost);
    }
    return won == MOST;
}

// Returns the last stage, up to `limit`, that the line-up passes in the main screen's endless fight. A defeat there
// costs only one stage, so a line-up passes every stage that it wins more often than not. Here it passes a stage when
// it has won two fights more than it has lost, or most of nine fights. Special skills recharge from fight to fight, so
// all fights run in one world. The first fight only charges them and doesn't count.
int marchesTo(int stage, int limit, const std::vector<CardEntry>& heroes, const CardRecord* ensign) {
    constexpr int AHEAD = 2, MOST_FIGHTS = 9;  // an odd number of fights always has a winner
    GameScene world(CombatTypeMap);
    int fights = 0;
    auto wins = [&](int at) {
        world.currRound = at;
        world.random.SRANDOM(fights);
        Sides sides{.friends = {.cards = heroes, .baseCamp = FRIEND_CAMP}};
        addMission(world, sides.enemies);
        giveEnsign(sides.friends, ensign);
        world.setSides(sides.friends, sides.enemies);
        if (fights++ == 0) world.createEnsign(sides.friends, sides.enemies);
        world.fixPosId();
        world.startRound();
        while (!world.isOver && world.time < GIVEN_UP) world.step();
        return world.losingSide == CardGroupEnemy;
    };
    // Later stages are harder, so a binary search finds the last stage that the army can win.
    while (stage < limit) {
        const int middle = (stage + limit + 1) / 2;
        if (fights == 0) wins(middle);
        int lead = 0;
        for (int n = 0; n < MOST_FIGHTS && std::abs(lead) < AHEAD; ++n) lead += wins(middle) ? 1 : -1;
        if (lead > 0) stage = middle;
        else limit = middle - 1;
    }
    return stage;
}
