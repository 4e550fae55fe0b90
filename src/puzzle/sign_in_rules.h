// The cycle of thirty sign-ins, for client and server. The n-th sign-in pays reward n, on whichever day it is made.
#pragma once

#include <bit>

#include "puzzle/puzzle_rewards.h"

namespace puzzle {

constexpr int SIGN_IN_DAYS = 30;
constexpr bool isBoxSignIn(int n) { return n == 3 || n == 7 || n == 15 || n == 21 || n == 28; }

struct SignInCycle {
    static constexpr int64_t DOUBLED = int64_t(1) << SIGN_IN_DAYS;
    int64_t mask = 0;      // a bit for each signed day, from 0, and the bit `DOUBLED`
    int64_t firstDay = 0;  // the day on which the cycle began, as a `dayNumber`
    int64_t madeUp = 0;    // how many missed days the player has paid to make up for

    uint64_t days() const { return uint64_t(mask & (DOUBLED - 1)); }
    int count() const { return std::popcount(days()); }
    bool doubled() const { return mask & DOUBLED; }
    // Days before the cycle count as signed, so that a clock that was set back pays nothing twice.
    bool isSigned(int64_t day) const {
        return day < firstDay || (day - firstDay < SIGN_IN_DAYS && days() >> (day - firstDay) & 1);
    }
    int64_t missedUntil(int64_t today) const { return std::max<int64_t>(today - firstDay + 1 - count(), 0); }
    int64_t makeUpPrice() const { return std::array{7, 10, 15, 20}[size_t(std::min<int64_t>(madeUp, 3))]; }

    // Returns this cycle of sign-ins, or a new one that begins today. After a complete cycle, the boxes of the new one
    // hold double rewards. A plain cycle begins after five missed days in a row, or when thirty days are over.
    SignInCycle on(int64_t today) const {
        if (isSigned(today)) return *this;
        if (count() == SIGN_IN_DAYS) return {DOUBLED, today};
        const int64_t day = today - firstDay;
        return day >= int64_t(std::bit_width(days())) + 5 || day >= SIGN_IN_DAYS ? SignInCycle{0, today} : *this;
    }

    int64_t firstMissedDay() const { return firstDay + std::countr_one(days()); }

    // Returns the rewards of the n-th sign-in. Some sign-ins open a box with larger rewards. The 28th doubles the
    // rewards of its own box, unless it makes up for a missed day, and of all later boxes.
    std::vector<Reward> payOf(int n, bool makesUp = false) const {
        std::vector<Reward> pay = PuzzleDailyReward[n].rewards;
        if (isBoxSignIn(n) && (doubled() || (n == 28 && !makesUp)))
            for (Reward& reward : pay) reward.count *= 2;
        return pay;
    }

    // Signs today or a missed day, and returns the rewards.
    std::vector<Reward> sign(int64_t day, bool makesUp) {
        const int n = count() + 1;
        std::vector<Reward> pay = payOf(n, makesUp);
        mask |= int64_t(1) << (day - firstDay) | (n == 28 ? DOUBLED : 0);
        madeUp += makesUp;
        return pay;
    }

    // A sign-in that pays no item starts a limited offer with a chance of one in this number. The more of the last days
    // were signed, the smaller the chance.
    int64_t offerOdds(int64_t today) const {
        const int64_t day = today - firstDay + 1, back = (day - 1) % 6 + 1;
        int64_t odds = 2;
        for (int64_t k = std::max<int64_t>(day - back, 1); k <= day; ++k)
            if (isSigned(firstDay + k - 1)) odds *= 2;
        return std::min<int64_t>(odds, 16);
    }
};

}  // namespace puzzle
