// Creates a fighter from its `CardEntry`: its row of the Card table, its skills, and the stats that count in this kind
// of fight.
#include "battle/rules/animation_names.h"
#include "battle/rules/world.h"
#include "heroes/stat_sum.h"
#include "host/log.h"
#include "modes/campaign/stage_run.h"
#include "modes/challenges/world_boss.h"
#include "runtime/repository.h"

namespace {

constexpr int STAND_IN = 50700005, STANDARD_ANGER = 100001;

// The ids of dragon souls and base camps in the Card table, divided by 1000.
constexpr int ENSIGNS = 55000, FIRST_CAMPS = 56001, LAST_CAMPS = 56004;

int cardIdType(int id) { return id / 1000; }

// Adds up stats: rows of the Stats table, each counted once, and stats that have no row.
class Stat {
public:
    explicit Stat(StatValues& sum) : sum(sum) {}
    void add(int id) {
        auto row = Repository.Stats[id];
        if (!row || std::ranges::count(counted, id)) return;
        counted.push_back(id);
        addData(*row);
    }
    void addData(const StatValues& block) { sum += block; }

private:
    StatValues& sum;
    std::vector<int> counted;
};

// The level that the stage gives to its monsters, or -1 in fights without such a level.
int stageLevel(const GameScene& world, const CardEntry& monster) {
    if (world.isCampaign() || world.combatType == CombatTypeMarch) return monster.Level;
    if (world.combatType == CombatTypeMap) return stageMission(world.currRound)->StatsLv;
    if (world.combatType == CombatTypeDekaron) return Repository.Dekaron[world.MissionID]->StatsLv;
    return -1;
}

}  // namespace

Card::Card(GameScene& scene, const CardEntry& entry, int side) {
    world = &scene;
    ID = entry.DataID;
    UUID = entry.UUID;
    No = ID;
    // The world boss is always identified by its data id, whatever slot it stands in.
    if (UUID && !isWorldBoss()) No = UUID;
    GID = ++scene.GID;
    group = side;
    DekaronBoss = entry.DekaronBoss;
    robotFlag = entry.robotFlag;
    isbasecamp = cardIdType(ID) >= FIRST_CAMPS && cardIdType(ID) <= LAST_CAMPS;
    isEnsign = cardIdType(ID) == ENSIGNS;

    auto row = Repository.Card[ID];
    if (!row) {
        logerror("There is not this ID in Card : %d", ID);
        row = Repository.Card[STAND_IN];
    }
    Name = row->Name;
    Attribute = row->Attribute, CardType = row->CardType, PosType = row->PosType;
    AttackType = row->AttackType, Range = row->Range;
    Speed = row->Speed, Distance = row->Distance, MoveRest = row->MoveRest;
    SkillID1Rdm = row->SkillID1Rdm;
    StuntWords = NameId(row->StuntWords), AttackEffect = NameId(row->StuntWords1),
    PassiveEffect = NameId(row->StuntWords2);
    std::string effect = row->StuntWords;
    for (size_t at = 0; (at = effect.find("01", at)) != effect.npos; at += 2) effect[at + 1] = '2';
    StuntEffect = NameId(effect);

    const bool war = scene.combatType == CombatTypeCountryWar;
    Scale = war && isSoldier()                              ? 0.5
            : war && Attribute == CardTypeAttributeBuliding ? 5
            : !war && isEnsign                              ? 1
                                                            : 0.25 * scene.WorldScale * row->Scale;
    Model = NameId(row->Model);
    body = ownBody = scene.tables.body(row->Model.ends_with(".json") ? Model : NameId());
    anNameDefault = STANDBY;
    setAnimationName(WALK, true);

    chooseSkills(entry, *row);
    composeStats(entry, *row);
    auto anger = Repository.Anger[row->AngerID];
    if (!anger) anger = Repository.Anger[STANDARD_ANGER];
    MaxAnger = anger->CardLimit;
    Anger = MaxAnger * entry.angerShare;
    AngerData = {double(anger->CardInitial), double(anger->EnsignAttack), double(anger->EnsignCritical),
                 double(anger->EnsignGethit), double(anger->GethitCritical2)};
}

// Chooses a fighter's skills. The id of a skill's level n is the id of its level 1 plus n − 1. A dragon soul's skills
// already have the id of the right level.
void Card::chooseSkills(const CardEntry& entry, const CardRow& row) {
    auto inSlot = [&](int slot) { return entry.SkillID[slot - 1] ? entry.SkillID[slot - 1] : row.SkillID[slot - 1]; };
    auto levelled = [&](int slot) {
        const int id = inSlot(slot);
        return id == 0 || isEnsign ? id : id + std::max(entry.SkillLv[slot - 1], 1) - 1;
    };
    Skill0 = row.Skill0;
    SkillID1 = levelled(1), SkillID2 = levelled(2), SkillID4 = levelled(4);
    SkillID3 = inSlot(3), SkillID5 = inSlot(5), SkillID6 = inSlot(6);
    SkillID1_CD = Repository.Skill[inSlot(1)]->CD / 1000.;

    // A transformed fighter uses other skills, which get the level of its special skill. The world boss's skills
    // already have the right level.
    TransAttack = row.TransAttack, TransSkill = row.TransSkill;
    if (!isWorldBoss() && !isEnsign)
        for (int* skill : {&TransAttack, &TransSkill})
            if (*skill > 0) *skill = *skill / 1000 * 1000 + SkillID1 % 1000;

    for (int id : {Skill0, SkillID1, SkillID2, SkillID3, SkillID4, SkillID5, SkillID6, TransAttack, TransSkill})
        if (auto kind = world->tables.skill(id); kind && !skillUse(id))
            tbSkill.push_back({id, kind, kind->row->CD / 1000., 0});
    if (auto kind = world->tables.skill(SkillID1)) stuntActionName = kind->SkillAction1;
}

void Card::composeStats(const CardEntry& entry, const CardRow& row) {
    Stat tbStat(stat);
    const int type = world->combatType;
    // In fights between players, the opponent's heroes get their stats by the same rules as the player's. Otherwise a
    // replay could end differently.
    const bool friendly =
        group == CardGroupFriend || (world->isPlayersFight() && group == CardGroupEnemy && !robotFlag);
    if (friendly) {
        tbStat.add(row.StarID);
        tbStat.add(GetCardAdvanceStatsID(ID, entry.Advanced));
        if (type != CombatTypeTower) {
            tbStat.addData(medalStats(row, entry.Level));
            for (auto [skill, slot] : {std::pair(SkillID3, 3), {SkillID5, 5}, {SkillID6, 6}})
                tbStat.add(GetCardSkillStatsID(skill, entry.SkillLv[slot - 1]));
            if (type == CombatTypeMap || type == CombatTypeDekaron)
                tbStat.addData(temporaryStats(row, entry.TempLevel));
            if (entry.ensignDataID)
                tbStat.addData(*Repository.Stats[Repository.Card[entry.ensignDataID]->StatsID + entry.ensignLevel]);
            for (auto& piece : entry.equipment) tbStat.addData(piece);
        }
    } else if (group == CardGroupEnemy) {
        const int level = stageLevel(*world, entry);
        tbStat.add(row.StatsID + (level >= 0 ? level : world->isPlayersFight() ? entry.TempLevel : 0));
    }
    if (group == CardGroupFriend || group == CardGroupEnemy) tbStat.add(row.AttackID);

    double bonus = 0;
    for (int id : entry.extStatsID) {
        tbStat.add(id);
        bonus += Repository.Stats[id]->MaxHPPct;
    }
    stat.MaxHP = std::max(stat.MaxHP * (1 + bonus / 10000), 1.);
    if (isWorldBoss()) stat.MaxHP = WorldBossHPTab;
    MaxHP = stat.MaxHP;
    stat.HP = isWorldBoss() ? double(getWorldBossHp()) : MaxHP * entry.HPShare;
    MovingSpeed = Speed * (1 + stat.MovingSpeed / 10000);
    AttackInterval = stat.AttackInterval;
    // A fighter attacks 10000 / AttackIntervalPct times as fast.
    if (stat.AttackIntervalPct <= 0 && group != DungeonBossGroup)
        logwarn("[Card:initWithId] error !!! self.AttackIntervalPct : %s", Name.c_str());
    AttackIntervalPct = stat.AttackIntervalPct > 0 ? stat.AttackIntervalPct : 10000;
}
