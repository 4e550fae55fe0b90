// The heroes of the player: what screens ask about them, and what they ask the server for.
#pragma once

#include "heroes/hero_constants.h"
#include "net/replies.h"
#include "net/unit.h"
#include "profile/army_record.h"
#include "runtime/repository.h"
#include "runtime/stat_values.h"

struct CardRecord;  // whoever looks into one includes `heroes/card_record.h`

enum CardFilter {
    CARDS_ALL,
    CARDS_FRONT,
    CARDS_MID,
    CARDS_BACK,
    CARDS_GROUP,
    CARDS_ALLJOB,
    CARDS_ATTACK,
    CARDS_DEFENCE,
    CARDS_MAGICIAN,
    CARDS_DOCTOR
};
enum CardSort { SORT_DEFAULT, SORT_QUALITY, SORT_STAR, SORT_DAMAGE };

// What a list of heroes shows, and in which order.
struct CardQuery {
    CardFilter filter = CARDS_ALL;
    CardSort sort = SORT_DEFAULT;
    int64_t uuid = 0;          // this hero alone
    std::optional<int> chart;  // orders by this destiny type instead, 0 for each hero's own
    int64_t dungeon = 0;       // whose heroes then come before those of other dungeons
    bool skipPractising = false, withUnowned = false, skipBelowSoulLevel = false;
};

struct CardInfo {
    int64_t UUID = 0, DataID = 0;
    Row<CardRow> heroInfo;
    CardRecord* heroData = nullptr;  // the unit's own record; none for a hero not owned
};
struct CardList {
    std::vector<CardInfo> owned, unowned;
};

struct FateMember {
    int fateIdx;  // 1 the hero himself, partner j is j + 1
    int64_t UUID;
    std::string Name;
};
struct FatePossession {
    int owned = 0;
    std::vector<FateMember> members;
    bool satisfied = false;
};

class cardMgr : public NetMultiUnit<cardMgr, CardRecord> {
public:
    // ---- Who there is (card_queries.cpp). Any star of a hero counts as him.
    CardRecord* GetFlag();  // the dragon soul; none if there is none
    int64_t GetAllCardsNum() const;
    int64_t GetCardNumWithID(int64_t dataId) const;
    CardRecord* GetIsCardExist(int64_t dataId);
    CardRecord* GetCardUnitByDataID(int64_t dataId);  // at exactly this star
    CardInfo GetCardInfoByUUID(int64_t uuid);
    int64_t GetAdVanceID(int64_t uuid);                // row of his next step of advancement; 0 for none
    std::map<int64_t, CardInfo> GetPracticingCards();  // by place
    int64_t CheckIsCardInDungeon(int64_t uuid) const;  // 1001 to 1006, 0 for none
    int CheckIsCardFighting(int64_t uuid) const;       // 1 the fight runs, 2 its box waits, 0 neither
    FatePossession GetFatePossession(int64_t uuid, int slot, int64_t dataId = 0);
    std::pair<int, int> GetFateCount(int64_t uuid, int64_t dataId = 0);  // all and the satisfied ones
    std::vector<int> GetfateSatisfiedCount(int64_t uuid);                // slots
    CardList GetAllCardsInfo(const CardQuery& query = {});

    // ---- Stats (card_stats.cpp), all 0 for an unknown hero
    StatValues GetEnsignStats();
    StatValues GetCardStarStats(int64_t uuid);
    int64_t GetCardOnwerGroup(int64_t uuid) const;  // his column of equipment; 0 for none
    StatValues GetEquipStats(int64_t uuid);
    StatValues GetLevelStats(int64_t uuid);
    StatValues GetCardSkillStats(int64_t uuid);
    StatValues GetAdVanceStats(int64_t uuid);
    StatValues GetTempStats(int64_t uuid);
    StatValues GetCardStatus(int64_t uuid, int64_t dataId = 0,
                             bool withoutTemporary = false);  // without a uuid: his star alone
    StatValues GetCardFateStatus(int64_t uuid);
    int64_t GetCardFightStrenth(int64_t uuid, int64_t dataId = 0);
    bool CheckErrorCardStats(int64_t uuid);  // he is unknown, or has a negative stat or skill level
    bool CheckErrorArmyCardStats(int64_t army);

    // ---- Requests. A screen fills the slot of the same name below and sends one.
    void sendUdpateCardQuality(int64_t hero) const;
    void sendUdpateCardExp(int64_t hero, const std::map<int64_t, int64_t>& goods, bool wait) const;
    void sendUdpateCardStar(int64_t hero) const;
    void sendUpLvCardSkill(int64_t hero, int skill) const;
    void UpFlagLevel(int64_t ensign) const;
    void UpFlagQulity(int64_t ensign) const;
    void HandleFlagSkill(int64_t ensign, int skill) const;
    void Refine(int64_t hero) const;
    void SaveRefineResult(int64_t hero) const;
    void sendCardPracticing(int64_t hero, int mode, int place) const;  // mode 1 begins, 0 collects
    void RecruitCard(int64_t dataId) const;
    void Resurrection(int64_t hero) const;
    void StrenSoul(int64_t hero, int64_t rateSteps) const;
    void handleupTempLevel(int64_t hero, int64_t levels) const;
    void setCardisWork(int64_t hero, int64_t isWork) const;  // 0 deploys, 1 rests
    void HandleUpLevel(int64_t hero, int64_t levels) const;
    void HandleAdvance(int64_t hero, int mode) const;  // 1 soul stones, 2 copies of the hero
    void HandleStarUp(int64_t hero) const;
    void HandleSkillLevelup(int64_t hero, int64_t presses = 0, int64_t points = 0) const;

private:
    template <class... Arguments>
    void request(const std::string& operation, Arguments&&... arguments) const;
};

cardMgr& GetCardMgr();

// ---- Slots for the answers. Older screens also get the code and the record as it was.
inline Slot<int64_t, Value, CardRecord> UpdateCardQualityCallback, UpdateCardSatrCallback, UpCardSkillLvCallback,
    handleRefine, handleSaveRefineResult;
inline Slot<> StrengthenRefreshCallback, StrengthenRefreshCallback2, UpCardSkillLvCallback2, HandleStarUpCallback;
inline Slot<Value> UpFlagLevelCallBack, UpFlagQualityCallBack, HandleFlagSkillCallBack, CardPracticingCallBack,
    HandleRecruitCallBack, HandleResurrectionCallBack, HandleStrenSoulCallBack, HandleupTempLevelCallBack,
    HandleSetisWorkCallBack, HandleUpLevelCallback, HandleAdvanceCallback, HandleSkillLevelupCallback,
    HandleCardReviveCallBack;

// ---- Queries without a hero unit at hand
bool CheckIsNewCard(int64_t dataId);
bool CheckHasFlag();
int64_t GetEnsignFriendUUID();  // 0 for none
int64_t GetEnsignLevel();       // the same
inline int64_t GetAllCardCount() { return GetCardMgr().GetAllCardsNum(); }
int64_t GetCardUUIDWithDataId(int64_t dataId);   // 0 for none
std::vector<int64_t> GetAllCardsInAllMission();  // the main line-up
struct DungeonCard {
    int64_t uuid, dungeon;
    bool busy;
};
std::vector<DungeonCard> GetAllCardsInAllDungeons();
bool checkCardCountryIsNeedCountry(int country, const std::vector<int64_t>& heroes);

// ---- Destiny: 0 any, 1 wind, 2 fire, 3 thunder, 4 electric, 5 light, 6 dark
std::string GetChartTypeWithVal(int code);
int GetCardChart(int64_t uuid, std::optional<int> type = {});
// The first place of the largest value; 0 when all are 0.
int getCardChartByTab(const std::array<int64_t, 6>& values);
struct ChartData {
    int Chart = 0;
    std::array<int64_t, 6> ChartValue{};
};
ChartData getchartDataByUUID(int64_t uuid);

// ---- Line-ups (card_stats.cpp)
int64_t GetAllCardsFightStrenth(int64_t army = ArmyType_TopStrength);
// The same, or what the server keeps for a record without heroes.
int64_t GetAllCardsFightStrenthDirect(int64_t army = ArmyType_TopStrength);

// What every result of a counted fight ends with; taken when the fight is allowed.
struct FightCheck {
    int64_t CheckErrorCardStats = 0;                               // 1 when a hero has a negative stat
    Value CheckFightStrength = Value::array({0, Value::array()});  // the strength as the server checks it, the heroes
};
inline FightCheck fightCheck;
void CheckCardsBeforeFighting(int64_t army);
constexpr int64_t checkedStrength(int64_t strength) { return strength * 3 + 7; }

void loadCardMgr();
