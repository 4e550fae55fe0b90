// What timed events say about the challenges: tries that grow back, counts of the day, the end of a season.
#pragma once

// Arena and tower keep up to five tries each, and gain one every half hour.
constexpr int64_t MOST_ATTEMPTS = 5, ATTEMPT_SECONDS = 1800;
struct Attempts {
    int64_t left = MOST_ATTEMPTS;
    int64_t secondsToNext = 0;  // 0 while none is missing
    bool operator==(const Attempts&) const = default;
};
// From so many tries, the last of which came so many seconds ago. The server counts by it, too, whatever grows back.
constexpr Attempts attemptsAfter(int64_t tries, int64_t seconds, int64_t period = ATTEMPT_SECONDS,
                                 int64_t most = MOST_ATTEMPTS) {
    seconds = std::max<int64_t>(seconds, 0);
    const int64_t left = tries + seconds / period;
    if (left >= most) return {std::max(tries, most), 0};
    return {left, period - seconds % period};
}
// Between two seasons the event is missing; the next one begins with all tries.
Attempts arenaAttempts();
Attempts towerAttempts();

std::string towerAttemptsText();            // "可挑战次数:4/5(29:59)"
std::string seasonLeftText(int64_t event);  // "剩余时间:2天3小时4分钟"
