// Queries about the player's heroes: look-ups, fates, and the sorted lists of the hero screens.
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "home/town/dungeon_mgr.h"
#include "host/log.h"
#include "modes/campaign/campaign_rules.h"
#include "profile/army_mgr.h"
#include "profile/cooldown.h"
#include "profile/feature_gates.h"
#include "quests/older/lesson_state.h"
#include "runtime/game_clock.h"

bool CheckIsNewCard(int64_t dataId) {
    return dataId != 0 && !GetCooldownMgr().GetCoolDownInfoByID(COOL_CARD_GET * 1000 + heroNumber(dataId));
}

// ---- Queries about one hero

template <class Test>
static CardRecord* findCard(cardMgr& heroes, Test fits) {
    for (auto& [uuid, hero] : heroes.units)
        if (fits(hero)) return &hero;
    return nullptr;
}

CardRecord* cardMgr::GetFlag() {
    return findCard(*this, [](const CardRecord& card) { return card.DataID != 0 && !CheckIsCard(card.DataID); });
}
bool CheckHasFlag() { return GetCardMgr().GetFlag(); }
int64_t GetEnsignFriendUUID() {
    CardRecord* ensign = GetCardMgr().GetFlag();
    return ensign ? ensign->UUID : 0;
}
int64_t GetEnsignLevel() {
    CardRecord* ensign = GetCardMgr().GetFlag();
    return ensign ? ensign->Level : 0;
}

int64_t cardMgr::GetAllCardsNum() const {
    return std::ranges::count_if(units, [](auto& entry) { return CheckIsCard(entry.second.DataID); });
}
int64_t cardMgr::GetCardNumWithID(int64_t dataId) const {
    return std::ranges::count_if(units, [&](auto& entry) { return sameHero(entry.second.DataID, dataId); });
}
int64_t cardMgr::countAsGood(int64_t dataId) const {
    // The id of a copy with more stars is higher.
    return std::ranges::count_if(
        units, [&](auto& entry) { return sameHero(entry.second.DataID, dataId) && entry.second.DataID >= dataId; });
}
int64_t GetCardUUIDWithDataId(int64_t dataId) {
    CardRecord* hero = findCard(GetCardMgr(), [&](const CardRecord& card) { return sameHero(card.DataID, dataId); });
    return hero ? hero->UUID : 0;
}
CardRecord* cardMgr::GetIsCardExist(int64_t dataId) {
    return findCard(*this, [&](const CardRecord& card) {
        return card.DataID / 1000000 == dataId / 1000000 && card.DataID % 100000 == dataId % 100000;
    });
}
CardRecord* cardMgr::GetCardUnitByDataID(int64_t dataId) {
    return findCard(*this, [&](const CardRecord& card) { return card.DataID == dataId; });
}

static CardInfo infoOf(CardRecord& hero) { return {hero.UUID, hero.DataID, Repository.Card[hero.DataID], &hero}; }

CardInfo cardMgr::GetCardInfoByUUID(int64_t uuid) {
    CardRecord* hero = getUnit(uuid);
    return hero ? infoOf(*hero) : CardInfo();
}

int64_t cardMgr::GetAdVanceID(int64_t uuid) {
    CardRecord* hero = getUnit(uuid);
    if (!hero || !CheckIsCard(hero->DataID)) return 0;
    int64_t row = 1000000 + heroNumber(hero->DataID) * 1000 + hero->Advanced + 1;
    return Repository.Advanced[row] ? row : 0;
}

std::map<int64_t, CardInfo> cardMgr::GetPracticingCards() {
    std::map<int64_t, CardInfo> places;
    for (auto& [uuid, hero] : units)
        if (hero.Practicing && hero.PracticingIndex) places[hero.PracticingIndex] = infoOf(hero);
    return places;
}

std::vector<int64_t> GetAllCardsInAllMission() { return heroesOfLineUp(ArmyType_Campaign); }

bool checkCardCountryIsNeedCountry(int country, const std::vector<int64_t>& heroes) {
    return std::ranges::all_of(heroes, [&](int64_t uuid) {
        bool fits = GetCardMgr().GetCardInfoByUUID(uuid).heroInfo->Country == country;
        if (!fits) dlog("hero %lld is of another country", (long long)uuid);
        return fits;
    });
}

// ---- The town's dungeons

template <class Records>
static auto dungeonWith(Records& dungeons, int64_t uuid, bool fighting = false) {
    auto found = std::ranges::find_if(dungeons, [&](auto& entry) {
        return (!fighting || entry.second.EnemyIndex != 0) && std::ranges::count(entry.second.CardID, uuid) > 0;
    });
    return uuid == 0 || found == dungeons.end() ? nullptr : &found->second;
}

int64_t cardMgr::CheckIsCardInDungeon(int64_t uuid) const {
    auto* dungeon = dungeonWith(GetDungeon().units, uuid);
    return dungeon ? dungeon->DungeonIndex : 0;
}
int cardMgr::CheckIsCardFighting(int64_t uuid) const {
    auto* dungeon = dungeonWith(GetDungeon().units, uuid, true);
    return !dungeon ? 0 : GetDungeon().isKillOver(dungeon->DungeonIndex) ? 2 : 1;
}

std::vector<DungeonCard> GetAllCardsInAllDungeons() {
    std::map<int64_t, DungeonCard> heroes;
    for (auto& [index, dungeon] : GetDungeon().units)
        for (int64_t uuid : dungeon.CardID)
            if (uuid)
                heroes.try_emplace(uuid,
                                   DungeonCard{uuid, index, dungeon.EnemyIndex && !GetDungeon().isKillOver(index)});
    std::vector<DungeonCard> list;
    for (auto& [uuid, hero] : heroes) list.push_back(hero);
    return list;
}

// ---- Destiny: a hero's values for wind, fire and four other types

std::string GetChartTypeWithVal(int code) {
    static const char* const TYPES[] = {"allFate", "wind", "fire", "thunder", "electric", "light", "dark"};
    return TYPES[code >= 1 && code <= 6 ? code : 0];
}

int GetCardChart(int64_t uuid, std::optional<int> type) {
    if (type) return *type;
    CardRecord* hero = GetCardMgr().getUnit(uuid);
    return hero ? int(std::ranges::max_element(hero->ChartValue) - hero->ChartValue.begin()) + 1 : 1;
}

int getCardChartByTab(const std::array<int64_t, 6>& values) {
    auto largest = std::ranges::max_element(values);
    return *largest == 0 ? 0 : int(largest - values.begin()) + 1;
}

ChartData getchartDataByUUID(int64_t uuid) {
    const CardRecord* hero = GetCardMgr().getUnit(uuid);
    return hero ? ChartData{getCardChartByTab(hero->ChartValue), hero->ChartValue} : ChartData();
}

// ---- Fates: bonuses for having certain heroes together

FatePossession cardMgr::GetFatePossession(int64_t uuid, int slot, int64_t dataId) {
    FatePossession fate;
    CardRecord* hero = getUnit(uuid);
    auto row = Repository.Card[dataId ? dataId : hero ? hero->DataID : 0];
    if (uuid) fate.owned = 1, fate.members.push_back({1, uuid, row->Name});
    auto partners = Repository.Fate[row->FateID.at(size_t(slot - 1))];
    if (!partners) return fate;
    int needed = 1;
    for (size_t j = 0; j < partners->CardID.size(); ++j) {
        int64_t partner = partners->CardID[j];
        if (partner == 0) continue;
        ++needed;
        // Only heroes are compared, because the dragon soul's id may have the same last four digits.
        CardRecord* owned = findCard(*this, [&](const CardRecord& card) {
            return CheckIsCard(card.DataID) && card.DataID % 10000 == partner % 10000;
        });
        if (!owned) continue;
        ++fate.owned;
        fate.members.push_back({int(j) + 2, owned->UUID, Repository.Card[owned->DataID]->Name});
    }
    fate.satisfied = needed == fate.owned;
    return fate;
}

std::vector<int> cardMgr::GetfateSatisfiedCount(int64_t uuid) {
    std::vector<int> slots;
    for (int slot = 1; slot <= 6 && getUnit(uuid); ++slot)
        if (GetFatePossession(uuid, slot).satisfied) slots.push_back(slot);
    return slots;
}

std::pair<int, int> cardMgr::GetFateCount(int64_t uuid, int64_t dataId) {
    CardRecord* hero = getUnit(uuid);
    auto& fates = Repository.Card[dataId ? dataId : hero ? hero->DataID : 0]->FateID;
    return {int(std::ranges::count_if(fates, [](int id) { return id != 0; })), int(GetfateSatisfiedCount(uuid).size())};
}

// ---- The sorted lists of heroes

static bool passes(const CardInfo& hero, CardFilter filter, const std::set<int64_t>& inDungeons) {
    switch (filter) {
        case CARDS_ALL:
        case CARDS_ALLJOB:
            return true;
        case CARDS_FRONT:
        case CARDS_MID:
        case CARDS_BACK:
            return hero.heroInfo->PosType == filter;
        case CARDS_GROUP:
            return inDungeons.contains(hero.UUID);
        default:
            return hero.heroInfo->CardType == filter - CARDS_ALLJOB;
    }
}

// Returns the values by which heroes are sorted, the most important one first. Smaller values come first in the list.
static std::vector<int64_t> rankOf(cardMgr& heroes, const CardInfo& hero, const CardQuery& query) {
    const CardRecord& unit = *hero.heroData;
    const int64_t wanted = chosenCardOfLesson();
    const bool chosen = wanted && wanted % 100 == hero.DataID % 100;
    if (query.chart) {
        int64_t dungeon = heroes.CheckIsCardInDungeon(hero.UUID);
        int64_t value = *query.chart ? unit.ChartValue.at(size_t(*query.chart - 1)) : GetCardChart(hero.UUID);
        return {!chosen || dungeon != 0, dungeon != 0, dungeon != query.dungeon, -value};
    }
    if (query.sort == SORT_QUALITY) return {-unit.Quality};
    if (query.sort == SORT_STAR) return {-hero.heroInfo->Star};
    if (query.sort == SORT_DAMAGE) return {};
    const bool fights = std::ranges::count(GetAllCardsInAllMission(), hero.UUID) > 0;
    return {!chosen, !fights, -unit.Level, -unit.Quality, -hero.heroInfo->Star, -heroes.GetCardFightStrenth(hero.UUID)};
}

CardList cardMgr::GetAllCardsInfo(const CardQuery& query) {
    CardList list;
    if (query.uuid) {
        if (CardRecord* hero = getUnit(query.uuid)) list.owned.push_back(infoOf(*hero));
        return list;
    }
    std::set<int64_t> inDungeons;
    for (auto& hero : GetAllCardsInAllDungeons()) inDungeons.insert(hero.uuid);
    std::vector<std::pair<std::vector<int64_t>, CardInfo>> ranked;
    for (auto& [uuid, unit] : units) {
        CardInfo hero = infoOf(unit);
        if (!CheckIsCard(unit.DataID) || !hero.heroInfo || !passes(hero, query.filter, inDungeons)) continue;
        if (query.skipPractising && unit.Practicing) continue;
        if (query.skipBelowSoulLevel && unit.Level < OpenLv_Soul) continue;
        ranked.emplace_back(rankOf(*this, hero, query), hero);
    }
    std::ranges::stable_sort(ranked, {}, &std::pair<std::vector<int64_t>, CardInfo>::first);
    for (auto& [rank, hero] : ranked) list.owned.push_back(hero);
    if (!query.withUnowned) return list;

    for (int64_t id : NoGetCardData) {
        CardInfo hero{0, id, Repository.Card[id]};
        bool owned = findCard(*this, [&](const CardRecord& card) {
            return CheckIsCard(card.DataID) && card.DataID % 10000 == id % 10000;
        });
        if (!owned && hero.heroInfo && passes(hero, query.filter, inDungeons)) list.unowned.push_back(hero);
    }
    return list;
}
