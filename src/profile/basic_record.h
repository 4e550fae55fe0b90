// The player's scalar state: currencies, level, progress, daily figures.
#pragma once

#include "net/record.h"

struct BasicRecord {
    // Gold coins, diamonds, medals.
    int64_t Money = 0, Gold = 0, Cup = 0;
    // Stamina, counted up from `StaminaUpTime`.
    int64_t Stamina = 30, StaminaUpTime = 0;
    // Guide step, bits of the player, stars of the puzzle map.
    int64_t RookieStep = 0, PlayerFlag = 0, StarCount = 0;
    // The furthest stage, 100000 + n; puzzle maps count from 1001.
    int64_t MaxMap = 1001;
    // Last piece id given out, packet counter, version of the last update reward, make-up claims.
    int64_t ItemUUID = 100000000, PacketId = 0, Version = 0, ReMask = 0;
    // 1 once unlimited stamina was bought; the cap of stamina.
    int64_t StaminaBuy = 0, MaxStamina = 30;
    // Signature.
    std::string PersonalWords;
    // Role level; skill points, counted up from `SkillLastTime`.
    int64_t RoleLV = 0, RoleEXP = 0, SkillPoint = 0, SkillLastTime = 0;
    // 1000 + the next guard boss.
    int64_t MaxMap2 = 2001;
    // The older arena.
    int64_t rank = 0, historyRank = 0, pvpDayCount = 5, pvpNextTime = 0, Worship = 0;
    // Union; post 1 leader, 2 deputy.
    int64_t unionID = 0, unionPost = 0, unionPoint = 0;
    // Furthest stage of the expedition.
    int64_t HistoryMarch = 0;
    // Monthly sign-in: last time, day bits, made-up days.
    int64_t SignTime = 0, SignMask1 = 0, SignMask2 = 0;
    // Tower: highest floor, end of a running sweep.
    int64_t TowerHistory = 0, HistoryTime = 0, TowerCleanTime = 0, WaitCount = 0;
    // Points of draws; arena and expedition coins.
    int64_t LuckyScore = 0, PVPCoin = 0, MarchCoin = 0;
    // Seven-day sign-in.
    int64_t SevenTime = 0, SevenMask = 0;
    // Diamonds bought so far; the two month cards: last claim, days left.
    int64_t Recharge = 0, Card1Time = 0, Card1Count = 0, Card2Time = 0, Card2Count = 0;
    // Yuan paid, for the cumulative rewards.
    int64_t CostSum = 0;
    // Best arena score.
    int64_t HistoryRankScore = 0, currUnionPoint = 0;
    // Step of the second guide.
    int64_t RookieStepNew = 0;
    // Held for the server.
    int64_t CostGold = 0, oldServerId = 0, payoffId = 0, payoffTime = 0;
    // Places of the march and for treasures, size of the bag, returns to the city, medals ever won.
    int64_t MaxWorkCard = 3, MaxWorkTreasure = 3, MaxBagCount = 0, ReviveCount = 0, TotalCup = 0;
    // Realm 1 to 4.
    int64_t Country = 1;
    // 1000 + the furthest guard boss.
    int64_t MaxMarch = 1001;
    // The arena by score.
    int64_t ArenaScore = 0, ArenaStage = 4, ArenaIndex = 1, ArenaWins = 0, ArenaLoses = 0, ArenaWinStreak = 0;
    // Room for pieces of equipment.
    int64_t ItemPackageNum = 50;
    // The furthest stage ever, and today.
    int64_t HistoryMaxMap = 0, DailyMaxMap = 0;

    static constexpr UnitName UNIT{SYS_BASIC, "mBasicInfo", "basic"};
    static void registerKeys(Keys<BasicRecord>& keys);
};
