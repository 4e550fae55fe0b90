// Rules of the chapter campaign, for screens and server. Mission TCCCII is stage I of chapter C, normal (T = 1) or
// elite; its map key counts them through.
#pragma once

#include "modes/campaign/campaign_keys.h"
#include "profile/vip_privileges.h"

// The main line-up follows who marches in the stage run, so the campaign has one of its own.
constexpr int64_t ArmyType_Campaign = 1008;

constexpr int64_t missionId(int64_t mode, int64_t chapter, int64_t index) {
    return mode * 100000 + chapter * 100 + index;
}
constexpr int64_t modeOfMission(int64_t mission) { return mission / 100000; }
constexpr int64_t chapterOfMission(int64_t mission) { return mission / 100 % 1000; }
std::string stageNumberText(int64_t mission);  // "3-5"

int64_t getKeyWithDataID(int64_t mission);  // 0 for no mission of the campaign
int64_t missionOfKey(int64_t key);          // 0 for no key of the campaign
std::vector<int64_t> missionsOfChapter(int64_t mode, int64_t chapter);

enum StageBoxState { BOX_SHUT, BOX_CLAIMABLE, BOX_CLAIMED };  // `IsGetPve`
int64_t starsOfStage(const ReachedStages& stages, int64_t mission);
int64_t starsOfChapter(const ReachedStages& stages, int64_t mode, int64_t chapter);
bool starChestTaken(const ReachedStages& stages, int64_t mode, int64_t chapter, int64_t chest);

// The elite mode opens with the normal stage of this key, and each of its chapters when the normal one is cleared.
constexpr int64_t ELITE_OPENS = 1021;
int64_t lastOpenChapter(const ReachedStages& stages, int64_t mode);

// The older lessons lead their pupil on whether he has stamina left or not: this stage takes no more than he has.
bool lessonsLeadTo(const BasicRecord& player, const ReachedStages& stages, int64_t key);

inline bool sweepIsOpen(const ReachedStages& stages, const BasicRecord& player) {
    return frontierOf(stages, 1) > 1023 || GetBatchSweep(player);
}
inline int64_t starsForSweep(const BasicRecord& player) { return GetPVEOpenSweep(player) ? 1 : 3; }

// The mode is 1 for normal stages, 2 for elite ones.
inline bool dropsAreDoubled(const BasicRecord& player, int64_t mode) {
    return mode == 1 ? GetMapMode1OpenDouble(player) : GetMapMode2OpenDouble(player);
}

// Diamonds for new plays of an elite stage.
constexpr int64_t stageResetPrice(int64_t mission, int64_t boughtToday) {
    constexpr std::array<int64_t, 5> PRICES{50, 100, 200, 200, 400};
    return boughtToday == 0 && mission >= 200901 ? 100 : PRICES[size_t(std::min<int64_t>(boughtToday, 4))];
}
