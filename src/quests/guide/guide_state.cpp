#include "quests/guide/guide_state.h"

#include "net/player.h"
#include "profile/feature_gates.h"
#include "runtime/user_default.h"

namespace {
// The login still uses the device's space.
UserDefault playersOwn() {
    UserDefault own;
    own.resetPath(g_client.GetPlayerId());
    return own;
}
const char* trackKey() { return CheckIsNewRookie() ? "localRookie_new" : "localRookie"; }
}  // namespace

void SetRookieStep(int64_t step) {
    UserDefault own = playersOwn();
    if (step == 0 || step > own.getIntegerForKey(trackKey())) own.setIntegerForKey(trackKey(), step);
}

int64_t GetRookieLocal() {
    GetBasicInfo().InitRookie();
    return playersOwn().getIntegerForKey(trackKey());
}

void startRookieStep(int64_t step) {
    if (step < STEP_AFTER_NAME) guideTable->currStep = step;  // from there on nobody is guided
}
