// Reads the values that the arena, the tower and other challenges store in timed events: attempts that regenerate,
// daily counts, the end of a season.
#pragma once

// Result codes of refusals in both towers: no fight is left today, and a floor's reward can't be claimed now.
constexpr int64_t NO_TOWER_FIGHTS = -2, NO_TOWER_REWARD = -2;

// Arena and tower each allow up to five attempts, and one regenerates every half hour.
constexpr int64_t MOST_ATTEMPTS = 5, ATTEMPT_SECONDS = 1800;
struct Attempts {
    int64_t left = MOST_ATTEMPTS;
    int64_t secondsToNext = 0;  // seconds until the next attempt regenerates; 0 if all are available
    bool operator==(const Attempts&) const = default;
};
// Returns how many attempts a player has now. There were `tries` attempts when the last one was used, `seconds` ago.
// The server also uses this function for other things that regenerate.
constexpr Attempts attemptsAfter(int64_t tries, int64_t seconds, int64_t period = ATTEMPT_SECONDS,
                                 int64_t most = MOST_ATTEMPTS) {
    seconds = std::max<int64_t>(seconds, 0);
    const int64_t left = tries + seconds / period;
    if (left >= most) return {std::max(tries, most), 0};
    return {left, period - seconds % period};
}
// Return the attempts that the player has left in the arena and in the tower. Between two seasons, all are available.
Attempts arenaAttempts();
Attempts towerAttempts();

std::string towerAttemptsText();            // the tower's remaining attempts, such as "可挑战次数:4/5(29:59)"
std::string seasonLeftText(int64_t event);  // the time that a season has left, such as "剩余时间:2天3小时4分钟"
