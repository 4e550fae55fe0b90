#include "quests/seven_sign.h"

#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "runtime/game_clock.h"

SevenSignInfo GetSevenSignInfo() {
    // Players who registered before this date don't get the seven-day sign-in.
    static const int64_t FIRST_SIGN_IN = timeOf({2016, 10, 28, 12});
    const BasicRecord& player = GetBasicInfo().unit;
    SevenSignInfo sign;
    for (size_t day = 0; day < 7; ++day) {
        sign.days[day] = player.SevenMask >> day & 1 ? SIGN_TAKEN : SIGN_OPEN;
        sign.taken += sign.days[day] == SIGN_TAKEN;
    }
    const bool signedToday = gameDayOf(player.SevenTime) >= gameDayOf(gameTime());
    if (!signedToday && sign.taken < 7 && sign.days[size_t(sign.taken)] == SIGN_OPEN)
        sign.days[size_t(sign.taken)] = SIGN_TODAY;
    sign.shown = sign.days[6] != SIGN_TAKEN && GetRegistTime() > FIRST_SIGN_IN;
    return sign;
}
