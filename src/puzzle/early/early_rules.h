// The rules of the match-3 mode's early screens (travellers, equipment and missions), for client and server.
#pragma once

#include "puzzle/puzzle_player.h"
#include "runtime/repository.h"

struct CardRecord;
struct ItemRecord;

namespace puzzle {

// The id of a stored record with six numbers of the player, which never expires. `EarlyValue` names the numbers. The
// last three are the worn weapon, clothes and jewellery.
constexpr int64_t COOL_PUZZLE_BOXES = 9115;
enum EarlyValue : size_t { Box, PetBox, ArmyCard, FirstWorn };
constexpr int64_t MAX_PET_BOX = 100;  // the points that fill the pet box
// The id of a stored record that counts today's wins, and expires after a day. A mission whose reward was claimed has a
// record of its own. Its id consists of this id and the mission's id.
constexpr int64_t COOL_PUZZLE_MISSIONS = 9116;
enum TodaysValue : size_t { WinsToday, ThreeStarsToday };

struct Price {
    bool diamonds;
    int64_t amount;
};

// A player's records that these rules read, on the client or the server.
struct Belongings {
    const std::map<int64_t, CardRecord>& cards;
    const std::map<int64_t, ItemRecord>& pieces;
    std::function<const CooldownRecord*(int64_t)> event;  // finds a timed record that hasn't expired, by its id
    MapRecord furthest;                                   // the record of the player's furthest level, `MaxMap`

    int64_t value(EarlyValue which) const;
    // The last level that the player has passed.
    int64_t getCurrStage() const { return furthest.mapId - !isPassed(furthest); }
    const CardRecord* card(int64_t UId) const;
    const ItemRecord* piece(int64_t UId) const;
    const ItemRecord* pieceOfSeries(int64_t series) const;
    bool wears(const ItemRecord& piece) const;
    int64_t totalCP() const;  // the combat power of the chosen traveller and the worn pieces
};

// ---- Travellers. A player has each at most once, so its data id serves as its unique id.

constexpr int slotOfCard(int64_t dataId) {  // a traveller's number, 1 to 7; 0 for other cards
    const auto found = std::ranges::find(CardIDs, dataId);
    return found == CardIDs.end() ? 0 : int(found - CardIDs.begin()) + 1;
}
constexpr Price cardPrice(int slot) {
    const int diamonds = BuyCardGoldCost[size_t(slot - 1)];
    return {diamonds != 0, diamonds ? diamonds : BuyCardMoneyCost[size_t(slot - 1)]};
}

enum Strength : size_t { STUNT, HP_MAX };  // a traveller's two strengths, as indices into the record's `SkillLv`
enum PayType { PAY_MONEY = 1, PAY_GOLD };
Row<StatsRow> statsAtLevel(const CardRow& card, Strength which, int64_t level);
Row<StatsRow> passiveStats(const CardRow& card);
Price strengtheningPrice(const CardRecord& card, Strength which, PayType pay);

// ---- Pieces of equipment. The next level of a piece has the next data id.

enum WornKind { WEAPON = 1002, CLOTHES, JEWELLERY };
constexpr int64_t seriesOf(int64_t dataId) { return dataId / 10000; }
inline bool isPuzzlePiece(int64_t dataId) { return std::ranges::count(ItemSeriesIDs, seriesOf(dataId)) > 0; }
inline EarlyValue placeWorn(const ItemRow& piece) { return EarlyValue(FirstWorn + size_t(piece.Subclass - WEAPON)); }
Price levelUpPrice(const ItemRow& piece);  // the price of a piece's next level; 0 at the highest level

enum DrawKind { DRAW_BOX = 1, DRAW_GOLD, DRAW_MONEY };
enum DrawResult { DRAWN_NEW = 1, DRAWN_RAISED, DRAWN_COINS };
constexpr int64_t costBox = 1;

// ---- The missions of the early screens

enum MissionType { DAILY_MISSIONS = 1, ACHIEVE_MISSIONS, PVP_MISSIONS };
enum class Goal { Wins, ThreeStars, Level, CombatPower };

struct EarlyMission {
    int64_t missionId;
    MissionType type;
    Goal goal;
    int64_t Init, Count;  // the values of the goal at which the mission begins and is done
    int64_t MoneyReward, GoldReward, points;
    int64_t Buy;  // the price of completing a daily mission, in diamonds
    const char *Name, *Description;
};
// Buying a mission must bring less than its diamonds would buy in the store, even with the points for a box.
// clang-format off
inline constexpr EarlyMission EARLY_MISSIONS[] = {
    {1, DAILY_MISSIONS,   Goal::Wins,           0,    5,  2000,  0,  20, 10, "每日远航", "今天通关5次"},
    {2, DAILY_MISSIONS,   Goal::ThreeStars,     0,    3,  3000,  0,  30, 15, "满天星光", "今天三星通关3次"},
    {3, ACHIEVE_MISSIONS, Goal::Level,          0,   10,     0, 10, 100,  0, "初出茅庐", "通过第10关"},
    {4, ACHIEVE_MISSIONS, Goal::Level,         10,   40,     0, 30, 100,  0, "星海行者", "通过第40关"},
    {5, PVP_MISSIONS,     Goal::CombatPower,    0, 1000, 10000,  0,  50,  0, "小试身手", "总战力达到1000"},
    {6, PVP_MISSIONS,     Goal::CombatPower,    0, 8000,     0, 50, 100,  0, "威震星河", "总战力达到8000"},
};
// clang-format on

struct MissionState : EarlyMission {
    int64_t count = 0;  // the player's progress towards the goal: at least `Init`, at most `Count`
    bool IsDoing = false, isDone = false, isClaim = false;
};
std::optional<MissionState> getCommonMissionDataWithMissionId(const Belongings& his, int64_t id);
std::vector<MissionState> getAllMissionsWithType(const Belongings& his, MissionType type);

// ---- Energy from friends

// The bit of `PlayerFlag` with which a player refuses energy from friends.
constexpr int64_t PF_RefusesPower = 16;
inline bool IsAcceptPower(const BasicRecord& player) { return !(player.PlayerFlag & PF_RefusesPower); }

}  // namespace puzzle
