// Small operations of the player's basic record: keep-alive messages, the app's move to the background, and guide steps
// that the client ends by itself.
#include "quests/guide/guide_steps.h"
#include "quests/older/lesson_marks.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/lessons.h"

namespace {
// Answers the client's keep-alive message with the server's time.
void checkNet(Request& request) { request.extra["time"] = request.now; }

struct BackgroundNotes {
    int64_t left = 0;
    int64_t cameBack = 0;
    static void registerKeys(Keys<BackgroundNotes>& keys) {
        keys.registerKey("leftAt", &BackgroundNotes::left);
        keys.registerKey("cameBackAt", &BackgroundNotes::cameBack);
    }
};
void leave(Request& request) { request.player.notes.of<BackgroundNotes>().left = request.now; }
void comeBack(Request& request) {
    request.player.notes.of<BackgroundNotes>().cameBack = request.now;
    checkNet(request);
}

// Ends a guide step for which the player only has to tap on the screen. A player who begins the main screen's guide
// leaves the town's lessons, the other tutorial for new players.
void setRookie(Request& request) {
    constexpr std::array<int64_t, 5> CLIENT_STEPS{STEP_FIRST_TASK, STEP_FIRST_STAGES, STEP_CLAIM_SOUL, STEP_CLAIM_MINE,
                                                  STEP_CLAIM_STRENGTHEN};
    int64_t step = request.integer(1);
    if (step == STEP_FIRST_STUNT && takesLessons(request.player.basic.read())) return leaveLessons(request.player);
    bool next = step == request.player.basic.read().RookieStep + 1;
    if (next && std::find(CLIENT_STEPS.begin(), CLIENT_STEPS.end(), step) != CLIENT_STEPS.end())
        reachStep(request.player, step);
    else request.player.basic.resend();
}
}  // namespace

void loadBasicInfoAnswers() {
    answer(SYS_BASIC, "checkNet", checkNet, BOTH_GAMES);
    answer(SYS_BASIC, "UUIDChanges", acknowledge, BOTH_GAMES);
    answer(SYS_BASIC, "sendEnterBackgroundTime", leave, BOTH_GAMES);
    answer(SYS_BASIC, "sendEnterForegroundTime", comeBack, BOTH_GAMES);
    answer(SYS_BASIC, "setRookie", setRookie);
    answer(SYS_BASIC, "Rookie", setRookie);
}
