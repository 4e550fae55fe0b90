// The player's basic values: currencies, level, progress and daily counts.
#pragma once

#include "net/record.h"

struct BasicRecord {
    // Gold coins, diamonds, medals.
    int64_t Money = 0, Gold = 0, Cup = 0;
    // Stamina; it regenerates from `StaminaUpTime` on.
    int64_t Stamina = 30, StaminaUpTime = 0;
    // Step of the guide, bits of the player's state, stars in the match-3 mode.
    int64_t RookieStep = 0, PlayerFlag = 0, StarCount = 0;
    // The furthest stage of the current march, 100000 + n. In the match-3 mode, the furthest level, counted from 1001.
    int64_t MaxMap = 1001;
    // The latest id that was given to an item; the number of the latest packet; the client's version for which the
    // update reward was last claimed; how many missed sign-in days the player has made up for.
    int64_t ItemUUID = 100000000, PacketId = 0, Version = 0, ReMask = 0;
    // 1 if unlimited stamina was bought; the cap of stamina.
    int64_t StaminaBuy = 0, MaxStamina = 30;
    // The player's signature.
    std::string PersonalWords;
    // Role level and its experience; skill points, which regenerate from `SkillLastTime` on.
    int64_t RoleLV = 0, RoleEXP = 0, SkillPoint = 0, SkillLastTime = 0;
    // The next boss who blocks the way on the conquest map (a guard boss): the boss's number + 1000.
    int64_t MaxMap2 = 2001;
    // The town's arena: the player's rank and best rank, the fights left today, and the time of the next fight.
    int64_t rank = 0, historyRank = 0, pvpDayCount = 5, pvpNextTime = 0, Worship = 0;
    // Union. Post 1 is the leader, 2 a deputy.
    int64_t unionID = 0, unionPost = 0, unionPoint = 0;
    // Furthest stage of the expedition.
    int64_t HistoryMarch = 0;
    // Monthly sign-in: time of the last one, signed days as bits, days that were made up for.
    int64_t SignTime = 0, SignMask1 = 0, SignMask2 = 0;
    // The town's tower: the highest floor, and the end of a running sweep, which climbs without fights.
    int64_t TowerHistory = 0, HistoryTime = 0, TowerCleanTime = 0, WaitCount = 0;
    // Lucky points from draws; arena coins and expedition coins.
    int64_t LuckyScore = 0, PVPCoin = 0, MarchCoin = 0;
    // Seven-day sign-in.
    int64_t SevenTime = 0, SevenMask = 0;
    // Diamonds bought so far. For each month card: time of the last claim, days left.
    int64_t Recharge = 0, Card1Time = 0, Card1Count = 0, Card2Time = 0, Card2Count = 0;
    // Yuan paid so far, for the cumulative rewards.
    int64_t CostSum = 0;
    // Best arena score.
    int64_t HistoryRankScore = 0, currUnionPoint = 0;
    // Step of the town's lessons.
    int64_t RookieStepNew = 0;
    // Values that only the server uses.
    int64_t CostGold = 0, oldServerId = 0, payoffId = 0, payoffTime = 0;
    // The places for heroes in the marching army and for treasures, the size of the bag, the number of returns to the
    // city, and all medals won so far.
    int64_t MaxWorkCard = 3, MaxWorkTreasure = 3, MaxBagCount = 0, ReviveCount = 0, TotalCup = 0;
    // The player's country, 1 to 4.
    int64_t Country = 1;
    // The furthest guard boss on the conquest map that the player ever reached: the boss's number + 1000.
    int64_t MaxMarch = 1001;
    // The main screen's arena, which ranks players by score.
    int64_t ArenaScore = 0, ArenaStage = 4, ArenaIndex = 1, ArenaWins = 0, ArenaLoses = 0, ArenaWinStreak = 0;
    // How many pieces of equipment the player has room for.
    int64_t ItemPackageNum = 50;
    // The furthest stage ever reached, and the furthest one today.
    int64_t HistoryMaxMap = 0, DailyMaxMap = 0;

    static constexpr UnitName UNIT{SYS_BASIC, "mBasicInfo", "basic"};
    static void registerKeys(Keys<BasicRecord>& keys);
};
