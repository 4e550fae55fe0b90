// The rules of the gold mine and the treasure hunt, for client and server.
#pragma once

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "profile/cooldown_record.h"
#include "profile/event_flags.h"
#include "runtime/repository.h"

// ---- The gold mine. Its overseers, its output and its store have one level each, which is stored in a timed event
enum MineTrack { MINE_OVERSEERS = 1, MINE_OUTPUT, MINE_STORE };
enum MinePayment { MINE_PAY_MONEY = 1, MINE_PAY_DIAMONDS };
constexpr int64_t MINE_KEY = 520009, MINE_KEY_TAKES = 500;

constexpr int64_t mineEventOf(MineTrack track) {
    return track == MINE_OVERSEERS ? COOL_MINE_WORKER : track == MINE_OUTPUT ? COOL_MINE_GET : COOL_MINE_STORAGE;
}
// Returns the table's row for a level of the overseers, the output or the store; no row above the highest level. `Gold`
// is the price of the next level in gold coins.
inline Row<MineRow> mineRow(MineTrack track, int64_t level) {
    return Repository.Mine[(track == MINE_OVERSEERS ? 2000 : track == MINE_OUTPUT ? 1000 : 3000) + level];
}

// The gold mine's overseers: the heroes with the highest advancement, as many as the overseers' level allows.
inline std::vector<const CardRecord*> mineOverseers(const std::map<int64_t, CardRecord>& cards, int64_t level) {
    std::vector<const CardRecord*> heroes;
    for (auto& [uuid, card] : cards)
        if (CheckIsCard(card.DataID)) heroes.push_back(&card);
    std::ranges::stable_sort(heroes, std::greater(), &CardRecord::Advanced);
    auto row = mineRow(MINE_OVERSEERS, level);
    heroes.resize(std::min(heroes.size(), size_t(row ? row->Value : 0)));
    return heroes;
}

// Seconds between two outputs of the mine. Overseers shorten them down to `SHORTEST_OUTPUT`.
constexpr int64_t SHORTEST_OUTPUT = 300;
inline int64_t mineOutputSeconds(const std::map<int64_t, CardRecord>& cards, int64_t overseerLevel) {
    int64_t seconds = 900;
    for (const CardRecord* hero : mineOverseers(cards, overseerLevel)) seconds -= 15 + 7 * hero->Advanced;
    return std::max(seconds, SHORTEST_OUTPUT);
}
// True if the mine can't dig any faster. More overseers would then bring nothing, so they aren't sold.
inline bool isMineFastest(const std::map<int64_t, CardRecord>& cards, int64_t overseerLevel) {
    return mineOutputSeconds(cards, overseerLevel) == SHORTEST_OUTPUT;
}

// ---- The treasure hunt
constexpr int64_t HUNTS_A_DAY = 5, HUNT_HELPS_A_DAY = 5, HUNT_TOP_LEVEL = 5;
constexpr int64_t HUNT_REFRESH_CARD = 520008, HUNT_HELP_CARD = 520007, HUNT_HELP_CARD_SECONDS = 1800;

// Result codes of refusals. They begin again at -1 for each operation.
enum HuntRefusal : int64_t {
    // The treasure's level can't be raised.
    HUNT_RUNS = -1,
    HUNTS_USED_UP = -2,
    NO_REFRESH_CARD = -3,
    TREASURE_AT_TOP = -4,
    // No help card can be used.
    NO_HELP_CARD = -1,
    HELPERS_COMPLETE = -2,
    // The friend can't be asked for help.
    NO_HUNT_TO_HELP = -1,
    FRIEND_ASKED = -2,
    // The treasure can't be claimed.
    HUNT_NOT_BEGUN = -1,
    HUNT_NOT_OVER = -2,
};

inline Row<TreasurehuntRow> treasureRow(int64_t level) { return Repository.Treasurehunt[1000 + level]; }
