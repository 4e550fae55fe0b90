// The player's heroes on the client: queries for the screens, and requests to the server.
#pragma once

#include "heroes/hero_constants.h"
#include "net/replies.h"
#include "net/unit.h"
#include "profile/army_record.h"
#include "runtime/repository.h"
#include "runtime/stat_values.h"

struct CardRecord;  // code that reads a hero's record includes `heroes/card_record.h`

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

// Describes a list of heroes: its filter and its order.
struct CardQuery {
    CardFilter filter = CARDS_ALL;
    CardSort sort = SORT_DEFAULT;
    int64_t uuid = 0;          // if set, lists only this hero
    std::optional<int> chart;  // if set, sorts by this type of destiny; 0 uses each hero's own type
    int64_t dungeon = 0;       // if set, the heroes of this dungeon come before those of others
    bool skipPractising = false, withUnowned = false, skipBelowSoulLevel = false;
};

struct CardInfo {
    int64_t UUID = 0, DataID = 0;
    Row<CardRow> heroInfo;
    CardRecord* heroData = nullptr;  // the hero's record; null if the player doesn't have the hero
};
struct CardList {
    std::vector<CardInfo> owned, unowned;
};

struct FateMember {
    int fateIdx;  // position among the heroes that a fate names: 1 is the hero who has the fate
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
    // ---- Queries (card_queries.cpp). A hero counts with any number of stars
    CardRecord* GetFlag();  // the dragon soul; null if the player has none
    int64_t GetAllCardsNum() const;
    int64_t GetCardNumWithID(int64_t dataId) const;
    int64_t countAsGood(int64_t dataId) const;  // counts the copies with at least as many stars as `dataId` says
    CardRecord* GetIsCardExist(int64_t dataId);
    CardRecord* GetCardUnitByDataID(int64_t dataId);  // returns the hero only if they have exactly this number of stars
    CardInfo GetCardInfoByUUID(int64_t uuid);
    int64_t GetAdVanceID(int64_t uuid);  // the table row of the hero's next step of advancement; 0 if there is none
    std::map<int64_t, CardInfo> GetPracticingCards();  // practising heroes by their place
    int64_t CheckIsCardInDungeon(int64_t uuid) const;  // the dungeon that the hero works in, 1001 to 1006; 0 for none
    // 1 if the hero's dungeon has a running fight, 2 if its chest waits, 0 otherwise.
    int CheckIsCardFighting(int64_t uuid) const;
    FatePossession GetFatePossession(int64_t uuid, int slot, int64_t dataId = 0);
    // Returns the number of the hero's fates, and how many are fulfilled. A fate gives a bonus if the player has all
    // its heroes.
    std::pair<int, int> GetFateCount(int64_t uuid, int64_t dataId = 0);
    std::vector<int> GetfateSatisfiedCount(int64_t uuid);  // the slots of the fulfilled fates
    CardList GetAllCardsInfo(const CardQuery& query = {});

    // ---- Stats (card_stats.cpp). They are 0 for an unknown hero
    StatValues GetEnsignStats();
    StatValues GetCardStarStats(int64_t uuid);
    int64_t GetCardOnwerGroup(int64_t uuid) const;  // the equipment column that the hero uses; 0 for none
    StatValues GetEquipStats(int64_t uuid);
    StatValues GetLevelStats(int64_t uuid);
    StatValues GetCardSkillStats(int64_t uuid);
    StatValues GetAdVanceStats(int64_t uuid);
    StatValues GetTempStats(int64_t uuid);
    StatValues GetCardStatus(int64_t uuid, int64_t dataId = 0,
                             bool withoutTemporary = false);  // without a uuid, only the stats of `dataId` count
    StatValues GetCardFateStatus(int64_t uuid);
    int64_t GetCardFightStrenth(int64_t uuid, int64_t dataId = 0);
    bool CheckErrorCardStats(int64_t uuid);  // true if the hero is unknown, or if a stat or skill level is negative
    bool CheckErrorArmyCardStats(int64_t army);

    // ---- Requests to the server. The screen first sets the callback for the answer, which is declared below
    void sendUdpateCardQuality(int64_t hero) const;
    void sendUdpateCardExp(int64_t hero, const std::map<int64_t, int64_t>& goods, bool wait) const;
    void sendUdpateCardStar(int64_t hero) const;
    void sendUpLvCardSkill(int64_t hero, int skill) const;
    void UpFlagLevel(int64_t ensign) const;
    void UpFlagQulity(int64_t ensign) const;
    void HandleFlagSkill(int64_t ensign, int skill) const;
    void Refine(int64_t hero) const;
    void SaveRefineResult(int64_t hero) const;
    void sendCardPracticing(int64_t hero, int mode, int place) const;  // `mode` 1 begins practice, 0 collects results
    void RecruitCard(int64_t dataId) const;
    void Resurrection(int64_t hero) const;
    void StrenSoul(int64_t hero, int64_t rateSteps) const;
    void handleupTempLevel(int64_t hero, int64_t levels) const;
    void setCardisWork(int64_t hero, int64_t isWork) const;  // 0 sends the hero on the march, 1 lets the hero rest
    void HandleUpLevel(int64_t hero, int64_t levels) const;
    void HandleAdvance(int64_t hero, int mode) const;  // advances a hero; `mode` 1 pays with soul stones, 2 with copies
    void HandleStarUp(int64_t hero) const;
    void HandleSkillLevelup(int64_t hero, int64_t presses = 0, int64_t points = 0) const;

private:
    template <class... Arguments>
    void request(const std::string& operation, Arguments&&... arguments) const;
};

cardMgr& GetCardMgr();

// ---- Callbacks for the server's answers. Those for the town's screens also get the result code, and the hero's record
// from before the change
inline Slot<int64_t, Value, CardRecord> UpdateCardQualityCallback, UpdateCardSatrCallback, UpCardSkillLvCallback,
    handleRefine, handleSaveRefineResult;
inline Slot<> StrengthenRefreshCallback, StrengthenRefreshCallback2, UpCardSkillLvCallback2, HandleStarUpCallback;
inline Slot<Value> UpFlagLevelCallBack, UpFlagQualityCallBack, HandleFlagSkillCallBack, CardPracticingCallBack,
    HandleRecruitCallBack, HandleResurrectionCallBack, HandleStrenSoulCallBack, HandleupTempLevelCallBack,
    HandleSetisWorkCallBack, HandleUpLevelCallback, HandleAdvanceCallback, HandleSkillLevelupCallback,
    HandleCardReviveCallBack;

// ---- Further queries about the player's heroes
bool CheckIsNewCard(int64_t dataId);
bool CheckHasFlag();
int64_t GetEnsignFriendUUID();  // uuid of the dragon soul; 0 if there is none
int64_t GetEnsignLevel();       // level of the dragon soul; 0 if there is none
inline int64_t GetAllCardCount() { return GetCardMgr().GetAllCardsNum(); }
int64_t GetCardUUIDWithDataId(int64_t dataId);   // uuid of the player's hero with that id; 0 if there is none
std::vector<int64_t> GetAllCardsInAllMission();  // the heroes who fight in the town's campaign
struct DungeonCard {
    int64_t uuid, dungeon;
    bool busy;
};
std::vector<DungeonCard> GetAllCardsInAllDungeons();
bool checkCardCountryIsNeedCountry(int country, const std::vector<int64_t>& heroes);

// ---- Types of destiny: 0 any, 1 wind, 2 fire, 3 thunder, 4 electric, 5 light, 6 dark
std::string GetChartTypeWithVal(int code);
int GetCardChart(int64_t uuid, std::optional<int> type = {});
// Returns the type of destiny with the largest value, the first one if several are equal; 0 if all values are 0.
int getCardChartByTab(const std::array<int64_t, 6>& values);
struct ChartData {
    int Chart = 0;
    std::array<int64_t, 6> ChartValue{};
};
ChartData getchartDataByUUID(int64_t uuid);

// ---- Line-ups (card_stats.cpp)
int64_t GetAllCardsFightStrenth(int64_t army = ArmyType_TopStrength);
// Returns the strength of a line-up. If it has no heroes, returns the value that the server has stored.
int64_t GetAllCardsFightStrenthDirect(int64_t army = ArmyType_TopStrength);

// Values with which the server checks a fight. They are computed when the fight begins, and sent with its result.
struct FightCheck {
    int64_t CheckErrorCardStats = 0;  // 1 if a hero has a negative stat
    // The army's strength as the server computes it, and its heroes.
    Value CheckFightStrength = Value::array({0, Value::array()});
};
inline FightCheck fightCheck;
void CheckCardsBeforeFighting(int64_t army);
constexpr int64_t checkedStrength(int64_t strength) { return strength * 3 + 7; }

void loadCardMgr();
