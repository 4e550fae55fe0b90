#include "modes/challenges/attempts.h"

#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "runtime/game_clock.h"

static Attempts attemptsIn(int64_t event, size_t tries, size_t lastTry) {
    return attemptsAfter(flagOfEvent(event, tries), gameTime() - flagOfEvent(event, lastTry));
}

Attempts arenaAttempts() { return attemptsIn(COOL_ARENA_COUNT, TRIES_LEFT, LAST_TRY); }
Attempts towerAttempts() { return attemptsIn(COOL_ENDLESSTOWER_FLOOR, TOWER_TRIES, TOWER_LAST_TRY); }

std::string towerAttemptsText() {
    const auto [left, seconds] = towerAttempts();
    return "可挑战次数:" + std::to_string(left) + "/" + std::to_string(MOST_ATTEMPTS) +
           (seconds ? "(" + minutesText(seconds) + ")" : "");
}

std::string seasonLeftText(int64_t event) {
    const CooldownRecord* season = GetCooldownMgr().GetCoolDownInfoByID(event);
    if (!season) return "";
    const int64_t minutes = (season->EndTime - gameTime()) / 60;
    return "剩余时间:" + std::to_string(minutes / 1440) + "天" + std::to_string(minutes / 60 % 24) + "小时" +
           std::to_string(minutes % 60) + "分钟";
}
