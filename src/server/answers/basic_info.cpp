// Answers of the basic record that belong to no feature: signs of life and the guide's own steps.
#include "runtime/game_clock.h"
#include "server/answers.h"

namespace {
// A sign of life, with the server's time.
void checkNet(Request& request) { request.extra["time"] = request.now; }

void leave(Request& request) { request.player.notes["leftAt"] = request.now; }
void comeBack(Request& request) { request.player.notes["cameBackAt"] = request.now; }

// Steps that end on the client with a tap.
void setRookie(Request& request) {
    constexpr std::array<int64_t, 5> CLIENT_STEPS{1001, 1002, 1030, 1035, 1043};
    int64_t step = request.integer(1);
    bool next = step == request.player.basic.read().RookieStep + 1;
    if (next && std::find(CLIENT_STEPS.begin(), CLIENT_STEPS.end(), step) != CLIENT_STEPS.end())
        reachStep(request.player, step);
    else request.player.basic.resend();
}

// For sharing a picture, once a game day.
void payShare(Request& request) {
    constexpr int64_t DIAMONDS = 20;
    Value& last = request.player.notes["sharedOn"];
    request.need(integer(last) != gameDayOf(request.now));
    last = gameDayOf(request.now);
    request.player.basic->Gold += DIAMONDS;
}
}  // namespace

void loadBasicInfoAnswers() {
    answer(SYS_BASIC, "GetShareReward", payShare);
    answer(SYS_BASIC, "checkNet", checkNet);
    answer(SYS_BASIC, "UUIDChanges", [](Request&) {});
    answer(SYS_BASIC, "sendEnterBackgroundTime", leave);
    answer(SYS_BASIC, "sendEnterForegroundTime", comeBack);
    answer(SYS_BASIC, "setRookie", setRookie);
    answer(SYS_BASIC, "Rookie", setRookie);
}
