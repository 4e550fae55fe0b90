// Numbers of the puzzle mode's map: gates, planet keys, rescue missions, items to buy before a level, travellers.
#pragma once

#include "runtime/reward_table.h"

namespace puzzle {

// A gate on the map. The level behind it stays closed until the player has enough stars or the gate's time is over.
struct MapGate {
    // The gate's level, the total stars that open it, and the seconds after which it opens by itself.
    int level, star, lockTime;
};
// clang-format off
constexpr std::array<MapGate, 20> MAP_GATES{{
    {1040, 100, 10800}, {1080, 210, 21600}, {1120, 310, 43200}, {1160, 412, 43200},  {1200, 508, 43200},
    {1220, 545, 43200}, {1240, 592, 43200}, {1260, 639, 43200}, {1280, 685, 43200},  {1300, 730, 43200},
    {1320, 775, 43200}, {1340, 820, 43200}, {1360, 865, 43200}, {1380, 910, 43200},  {1400, 955, 43200},
    {1420, 1000, 43200}, {1440, 1045, 43200}, {1460, 1090, 43200}, {1480, 1135, 43200}, {1500, 1180, 43200},
}};
// clang-format on
constexpr const MapGate* MapLockConf(int64_t level) {
    for (const MapGate& gate : MAP_GATES)
        if (gate.level == level) return &gate;
    return nullptr;
}

// The key that the player gets for each 40 levels, with some diamonds (`gold`).
struct PlanetKey {
    int level, itemId, gold;
    const char* planet;
};
constexpr std::array<PlanetKey, 7> MapRewardWithKey{{{1040, 120000001, 8, "土星"},
                                                     {1080, 120000002, 16, "木星"},
                                                     {1120, 120000003, 26, "水星"},
                                                     {1160, 120000004, 36, "火星"},
                                                     {1200, 120000005, 46, "金星"},
                                                     {1240, 120000006, 56, "宇宙"},
                                                     {1280, 120000007, 66, "宇宙"}}};
inline std::string planetKeyTitle(const PlanetKey& key) {
    return "成功获得" + std::string(key.planet) + "钥匙,奖励您" + std::to_string(key.gold) + "蓝钻";
}

// Rescue missions. They begin one a day after the level `RescueTriggerMapId` was passed for the first time.
constexpr int RescueTriggerMapId = 1008;
struct RescueMission {
    int id, target, star;   // the mission's level, and the stars that the player needs there
    int rewardGold, price;  // the reward, and the price of another try, in diamonds
};
constexpr std::array<RescueMission, 7> RESCUE_MISSIONS{{{10001, 1009, 1, 90, 90},
                                                        {10002, 1024, 1, 100, 120},
                                                        {10003, 1035, 1, 120, 160},
                                                        {10004, 1047, 1, 200, 180},
                                                        {10005, 1053, 1, 260, 210},
                                                        {10006, 1056, 3, 260, 280},
                                                        {10007, 1059, 1, 280, 340}}};
inline constexpr RewardTable RescueRewards{"RescueRewards"};  // a rescue mission's rewards besides diamonds, by its id

// Items that the player can buy before a level, each from the level `wayPoint` on. The first list is for levels with
// limited moves, the second for levels with limited time.
struct PreGameProp {
    int itemID, money, wayPoint;
};
constexpr std::array<std::array<PreGameProp, 3>, 2> MapModle_Items{
    {{{{110000107, 11000, 1010}, {110000102, 10000, 1013}, {110000105, 39000, 1020}}},
     {{{110000101, 11000, 1021}, {110000102, 10000, 1013}, {110000105, 39000, 1020}}}}};

// Rewards of the activity levels. Each row says which result earns which reward.
inline constexpr RewardTable ActivityEnergyTiers{"ActivityEnergyTiers"};
inline constexpr RewardTable ActivityRoadScores{"ActivityRoadScores"}, ActivityRoadMonsters{"ActivityRoadMonsters"};

// The seven travellers. Prices are sorted by the traveller's number, from 1.
constexpr std::array<int, 7> CardIDs{4000001, 4000101, 4000201, 4000301, 4000401, 4000501, 4000601};
constexpr std::array<int, 8> BuyCardGoldCost{0, 388, 0, 1580, 0, 1980, 0, 2880},
    BuyCardMoneyCost{0, 0, 28888, 0, 88888, 0, 488888, 0};
constexpr int TRAVELLER_LEVEL_MAX = 15, TRY_PLAY_TIME = 1200;

// The price of drawing a piece of equipment, in coins or in diamonds. A piece's series is its id / 10000.
constexpr struct { int Money = 28888, Gold = 128; } ItemRandomCost;
constexpr std::array<int, 15> ItemSeriesIDs{1121, 1122, 1123, 1124, 1125, 1131, 1132, 1133,
                                            1134, 1135, 1141, 1142, 1143, 1144, 1145};

constexpr int GATE_WAY_MAX = 20;  // levels on a page of the map

}  // namespace puzzle
