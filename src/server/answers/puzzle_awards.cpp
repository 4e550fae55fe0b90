// Gifts of the match-3 mode: rewards for achievements, the gift code, and free days of the second pass.
#include "puzzle/puzzle_rewards.h"
#include "server/answers/puzzle.h"
#include "server/server.h"

namespace puzzle {
namespace {

// The player's achievements of today in the match-3 mode. The names are indexes into `Flag` of the event
// `COOL_ACHIEVE_AWARD`.
enum TodaysFeat { WINS, LAST_WON, WON_WITH_FIVE_LEFT, WON_WITH_NONE_LEFT };

bool hasAchieved(Request& request, int64_t id) {
    constexpr int64_t LEVELS_A_STEP = 50;
    ServerPlayer& player = request.player;
    if (id >= ACHIEVE_LEVEL_FIFTY_50) {
        const MapRecord* map = player.maps.read(MIN_MAPID - 1 + (id - ACHIEVE_LEVEL_FIFTY_50 + 1) * LEVELS_A_STEP);
        return map && isPassed(*map);
    }
    if (!player.event(COOL_ACHIEVE_AWARD)) return false;
    const auto feats = player.event(COOL_ACHIEVE_AWARD)->Flag;
    switch (id) {
        case ACHIEVE_STEP_FIVE:
            return feats[WON_WITH_FIVE_LEFT];
        case ACHIEVE_STEP_LAST:
            return feats[WON_WITH_NONE_LEFT];
        case ACHIEVE_LEVEL_TEN:
            return feats[WINS] >= 10;
        case ACHIEVE_LEVEL_TWENTY:
            return feats[WINS] >= 20;
    }
    return placeOnLevel(request, *MapCondition(feats[LAST_WON]), id == ACHIEVE_FRIENG_FIRST) <=
           (id == ACHIEVE_ALL_FIFTIETH ? 50 : 1);
}

void claimAchievement(Request& request) {
    const int64_t id = request.integer(1);
    request.need(id >= 1 && id <= int64_t(AchievementAward.size()), ERROR_INDEX);
    const int64_t taken = joinedId(COOL_ACHIEVE_AWARD, id);
    request.need(!request.player.event(taken) && hasAchieved(request, id));
    request.player.event(taken, id < ACHIEVE_LEVEL_FIFTY_50 ? COOLDOWN_DAY : COOLDOWN_INFI, 1);
    const PuzzleAward& award = AchievementAward[size_t(id - 1)];
    request.reward({award.Awardtype == 1 ? GOLD : MONEY, award.Awardnum});
}

}  // namespace

void noteLevelWon(ServerPlayer& player, const Level& level, int64_t movesLeft) {
    auto& feats = player.event(COOL_ACHIEVE_AWARD, COOLDOWN_DAY, 1).Flag;
    ++feats[WINS];
    feats[LAST_WON] = level.wayPoint;
    if (level.gateStep && movesLeft >= 5) feats[WON_WITH_FIVE_LEFT] = 1;
    if (level.gateStep && movesLeft == 0) feats[WON_WITH_NONE_LEFT] = 1;
}

struct PuzzleCodeNotes {
    std::map<std::string, bool> taken;
    static void registerKeys(Keys<PuzzleCodeNotes>& keys) { keys.registerKey("puzzleCodes", &PuzzleCodeNotes::taken); }
};

bool redeemPuzzleCode(Request& request, const std::string& code) {
    if (!isPuzzlePlayer(request.player.basic.read())) return false;
    request.need(strcasecmp(code.c_str(), PUBLIC_CODE) == 0, ERR_NO_REWARD_CODE);
    request.need(!std::exchange(request.player.notes.of<PuzzleCodeNotes>().taken[PUBLIC_CODE], true),
                 ERR_REWARD_CODE_HAVE_USED);
    request.reward(PuzzleCodeReward[1].rewards);
    request.extra["context"] = PUBLIC_CODES_GIFT;
    return true;
}

bool addFreeVIP2(ServerPlayer& player, int64_t days) {
    if (player.event(COOL_EVENT_BUY_VIP2)) return true;
    if (days <= 0) return false;
    if (CooldownRecord* lent = player.event(COOL_EVENT_FREE_VIP2)) lent->EndTime += days * ONE_DAY_SEC;
    else player.event(COOL_EVENT_FREE_VIP2, COOLDOWN_DAY, days);
    return true;
}

void loadAwardAnswers() { answer(SYS_BASIC, "GetachieveAward", claimAchievement, PUZZLE_GAME); }

}  // namespace puzzle
