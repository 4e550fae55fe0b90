// The cycle of thirty sign-ins, for client and server alike. The n-th sign-in pays reward n, on whichever day.
#pragma once

#include <bit>

#include "puzzle/puzzle_rewards.h"

namespace puzzle {

constexpr int SIGN_IN_DAYS = 30;
constexpr bool isBoxSignIn(int n) { return n == 3 || n == 7 || n == 15 || n == 21 || n == 28; }

struct SignInCycle {
    static constexpr int64_t DOUBLED = int64_t(1) << SIGN_IN_DAYS;
    int64_t mask = 0;      // a bit for each day that is signed, from 0, and `DOUBLED`
    int64_t firstDay = 0;  // as `dayNumber` counts
    int64_t madeUp = 0;    // missed days that were bought

    uint64_t days() const { return uint64_t(mask & (DOUBLED - 1)); }
    int count() const { return std::popcount(days()); }
    bool doubled() const { return mask & DOUBLED; }
    // A clock that was set back signs nothing twice.
    bool isSigned(int64_t day) const {
        return day < firstDay || (day - firstDay < SIGN_IN_DAYS && days() >> (day - firstDay) & 1);
    }
    int64_t missedUntil(int64_t today) const { return std::max<int64_t>(today - firstDay + 1 - count(), 0); }
    int64_t makeUpPrice() const { return std::array{7, 10, 15, 20}[size_t(std::min<int64_t>(madeUp, 3))]; }

    // This cycle, or a new one from today: doubled after a complete one, plain after five missed days or thirty in all.
    SignInCycle on(int64_t today) const {
        if (isSigned(today)) return *this;
        if (count() == SIGN_IN_DAYS) return {DOUBLED, today};
        const int64_t day = today - firstDay;
        return day >= int64_t(std::bit_width(days())) + 5 || day >= SIGN_IN_DAYS ? SignInCycle{0, today} : *this;
    }

    int64_t firstMissedDay() const { return firstDay + std::countr_one(days()); }

    // What the n-th sign-in pays. The 28th doubles the boxes from then on, and its own unless it is made up for.
    std::vector<Reward> payOf(int n, bool makesUp = false) const {
        std::vector<Reward> pay = PuzzleDailyReward[n].rewards;
        if (isBoxSignIn(n) && (doubled() || (n == 28 && !makesUp)))
            for (Reward& reward : pay) reward.count *= 2;
        return pay;
    }

    // Signs a day, today or a missed one, and gives what that pays.
    std::vector<Reward> sign(int64_t day, bool makesUp) {
        const int n = count() + 1;
        std::vector<Reward> pay = payOf(n, makesUp);
        mask |= int64_t(1) << (day - firstDay) | (n == 28 ? DOUBLED : 0);
        madeUp += makesUp;
        return pay;
    }

    // One in so many sign-ins without an item brings a limited offer: fewer, the more of the last days were signed.
    int64_t offerOdds(int64_t today) const {
        const int64_t day = today - firstDay + 1, back = (day - 1) % 6 + 1;
        int64_t odds = 2;
        for (int64_t k = std::max<int64_t>(day - back, 1); k <= day; ++k)
            if (isSigned(firstDay + k - 1)) odds *= 2;
        return std::min<int64_t>(odds, 16);
    }
};

}  // namespace puzzle
