#include "modes/challenges/attempts.h"

#include "profile/cooldown.h"
#include "runtime/game_clock.h"

// The flag behind the tries holds the moment at which the last one came.
static Attempts attemptsIn(int64_t event, int triesFlag) {
    return attemptsAfter(flagOfEvent(event, triesFlag), gameTime() - flagOfEvent(event, triesFlag + 1));
}

Attempts arenaAttempts() { return attemptsIn(COOL_ARENA_COUNT, 1); }
Attempts towerAttempts() { return attemptsIn(COOL_ENDLESSTOWER_FLOOR, 3); }

std::string towerAttemptsText() {
    const auto [left, seconds] = towerAttempts();
    return "可挑战次数:" + std::to_string(left) + "/5" + (seconds ? "(" + minutesText(seconds) + ")" : "");
}

std::string seasonLeftText(int64_t event) {
    const CooldownRecord* season = GetCooldownMgr().GetCoolDownInfoByID(event);
    if (!season) return "";
    const int64_t minutes = (season->EndTime - gameTime()) / 60;
    return "剩余时间:" + std::to_string(minutes / 1440) + "天" + std::to_string(minutes / 60 % 24) + "小时" +
           std::to_string(minutes % 60) + "分钟";
}
