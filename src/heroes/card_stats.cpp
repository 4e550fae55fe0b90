// The stats and strength of the player's heroes, and the values with which the server checks fights.
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_bonuses.h"
#include "heroes/stat_sum.h"
#include "items/equipment/equipment_stats.h"
#include "items/equipment/item_group_mgr.h"
#include "items/equipment/item_mgr.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"

// Applies a function to a hero's record. All stats are 0 if there is no record.
static StatValues of(const CardRecord* hero, StatValues (*sum)(const CardRecord&)) {
    return hero ? sum(*hero) : StatValues();
}

StatValues cardMgr::GetEnsignStats() { return of(GetFlag(), GetCombatEnsignStats); }
StatValues cardMgr::GetLevelStats(int64_t uuid) { return of(getUnit(uuid), levelStats); }
StatValues cardMgr::GetCardSkillStats(int64_t uuid) { return of(getUnit(uuid), skillStats); }
StatValues cardMgr::GetAdVanceStats(int64_t uuid) { return of(getUnit(uuid), advancementStats); }
StatValues cardMgr::GetTempStats(int64_t uuid) { return of(getUnit(uuid), temporaryStats); }
StatValues cardMgr::GetCardStarStats(int64_t uuid) {
    return of(getUnit(uuid), [](const CardRecord& hero) { return starStats(hero.DataID); });
}

int64_t cardMgr::GetCardOnwerGroup(int64_t uuid) const {
    for (auto& [id, column] : GetItemGroupMgr().units)
        if (column.CardID == uuid && uuid != 0) return id;
    return 0;
}

static const ItemRecord* ownPiece(int64_t id) { return GetItemMgr().getUnit(id); }

StatValues ownBonuses(const CardRecord& hero) { return heroBonuses(hero, ownedHeroes(GetCardMgr().units), ownPiece); }

// The stats from the hero's equipment, and the bonuses that count with it.
StatValues cardMgr::GetEquipStats(int64_t uuid) {
    const CardRecord* hero = getUnit(uuid);
    if (!hero || isEnsign(hero->DataID)) return {};
    StatValues sum = ownBonuses(*hero);
    if (const ItemGroupRecord* column = GetItemGroupMgr().getUnit(GetCardOnwerGroup(uuid)))
        sum += columnStats(*column, GetBasicInfo().unit.RookieStep, ownPiece);
    return sum;
}

StatValues cardMgr::GetCardStatus(int64_t uuid, int64_t dataId, bool withoutTemporary) {
    if (!uuid) return starStats(dataId);
    CardRecord* hero = getUnit(uuid);
    return hero ? heroStats(*hero, GetFlag(), GetEquipStats(uuid), !withoutTemporary) : StatValues();
}

StatValues cardMgr::GetCardFateStatus(int64_t uuid) {
    StatValues sum;
    CardRecord* hero = getUnit(uuid);
    if (!hero || isEnsign(hero->DataID)) return sum;
    for (int slot : GetfateSatisfiedCount(uuid))
        sum += *Repository.Stats[Repository.Fate[Repository.Card[hero->DataID]->FateID[size_t(slot - 1)]]->StatsID];
    return sum;
}

int64_t cardMgr::GetCardFightStrenth(int64_t uuid, int64_t dataId) {
    if (!uuid) return fightStrength(starStats(dataId), 1);
    CardRecord* hero = getUnit(uuid);
    if (!hero) return 0;
    return fightStrength(CheckIsCard(hero->DataID) ? GetCardStatus(uuid, 0, true) : GetEnsignStats(), hero->SkillLv[0]);
}

// ---- Line-ups

static std::vector<int64_t> heroesOf(const ArmyRecord& army) {
    std::vector<int64_t> heroes;
    for (size_t slot = 0; slot < ARMY_PLACES; ++slot)
        if (army.CardID[slot] > 1000) heroes.push_back(army.CardID[slot]);
    return heroes;
}

int64_t GetAllCardsFightStrenth(int64_t army) {
    ArmyRecord* record = GetArmyMgr().getUnit(army);
    int64_t sum = 0;
    if (record)
        for (int64_t hero : heroesOf(*record)) sum += GetCardMgr().GetCardFightStrenth(hero);
    return sum;
}

int64_t GetAllCardsFightStrenthDirect(int64_t army) {
    ArmyRecord* record = GetArmyMgr().getUnit(army);
    if (!record) return 0;
    return heroesOf(*record).empty() ? record->fightStrenth : GetAllCardsFightStrenth(army);
}

bool cardMgr::CheckErrorCardStats(int64_t uuid) {
    CardRecord* hero = getUnit(uuid);
    if (!hero) return true;
    StatValues stats = CheckIsCard(hero->DataID) ? GetCardStatus(uuid) : GetEnsignStats();
    for (double stat :
         {stats.MaxHP, stats.Attack, stats.Defence, stats.CriticalRdm, stats.Critical, stats.DeCriticalRdm,
          stats.ResistRdm, stats.Resist, stats.DeResistRdm, stats.Damage, stats.DeDamage})
        if (stat < 0) return true;
    return std::ranges::any_of(hero->SkillLv, [](int64_t level) { return level < 0; });
}

bool cardMgr::CheckErrorArmyCardStats(int64_t army) {
    const ArmyRecord* record = GetArmyMgr().getUnit(army);
    return !record ||
           std::ranges::any_of(heroesOf(*record), [this](int64_t hero) { return CheckErrorCardStats(hero); });
}

void CheckCardsBeforeFighting(int64_t army) {
    army = lineUpInUse(army);
    const ArmyRecord* record = GetArmyMgr().getUnit(army);
    fightCheck = {.CheckErrorCardStats = GetCardMgr().CheckErrorArmyCardStats(army)};
    if (record)
        fightCheck.CheckFightStrength =
            Value::array({checkedStrength(GetAllCardsFightStrenthDirect(army)), heroesOf(*record)});
}
