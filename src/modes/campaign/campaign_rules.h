// The rules of the campaign, for client and server. Mission TCCCII is stage II of chapter CCC, normal (T = 1) or elite
// (T = 2). Keys count stages through all chapters.
#pragma once

#include "modes/campaign/campaign_keys.h"
#include "profile/vip_privileges.h"

// The campaign's own line-up. The main line-up can't be used, because it always consists of the marching heroes.
constexpr int64_t ArmyType_Campaign = 1008;

constexpr int64_t missionId(int64_t mode, int64_t chapter, int64_t index) {
    return mode * 100000 + chapter * 100 + index;
}
constexpr int64_t modeOfMission(int64_t mission) { return mission / 100000; }
constexpr int64_t chapterOfMission(int64_t mission) { return mission / 100 % 1000; }
std::string stageNumberText(int64_t mission);  // the number of a stage, such as "3-5"

int64_t getKeyWithDataID(int64_t mission);  // the key of a mission; 0 if it isn't part of the campaign
int64_t missionOfKey(int64_t key);          // the mission of a key; 0 if it isn't part of the campaign
std::vector<int64_t> missionsOfChapter(int64_t mode, int64_t chapter);

enum StageBoxState { BOX_SHUT, BOX_CLAIMABLE, BOX_CLAIMED };  // the states of a stage's chest, stored in `IsGetPve`
int64_t starsOfStage(const ReachedStages& stages, int64_t mission);
int64_t starsOfChapter(const ReachedStages& stages, int64_t mode, int64_t chapter);
bool starChestTaken(const ReachedStages& stages, int64_t mode, int64_t chapter, int64_t chest);

// The normal stage that opens the elite mode. Each elite chapter opens when the normal chapter is cleared.
constexpr int64_t ELITE_OPENS = 1021;
int64_t lastOpenChapter(const ReachedStages& stages, int64_t mode);

// True if the town's lessons lead to this stage. The player can then fight there even with too little stamina.
bool lessonsLeadTo(const BasicRecord& player, const ReachedStages& stages, int64_t key);

inline bool sweepIsOpen(const ReachedStages& stages, const BasicRecord& player) {
    return frontierOf(stages, 1) > 1023 || GetBatchSweep(player);
}
inline int64_t starsForSweep(const BasicRecord& player) { return GetPVEOpenSweep(player) ? 1 : 3; }

// True if the player gets twice the drops in campaign stages. `mode` is 1 for normal stages, 2 for elite ones.
inline bool dropsAreDoubled(const BasicRecord& player, int64_t mode) {
    return mode == 1 ? GetMapMode1OpenDouble(player) : GetMapMode2OpenDouble(player);
}

// The price in diamonds for further fights in an elite stage.
constexpr int64_t stageResetPrice(int64_t mission, int64_t boughtToday) {
    constexpr std::array<int64_t, 5> PRICES{50, 100, 200, 200, 400};
    return boughtToday == 0 && mission >= 200901 ? 100 : PRICES[size_t(std::min<int64_t>(boughtToday, 4))];
}
