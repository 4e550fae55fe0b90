#include "quests/guide_state.h"

#include "net/player.h"
#include "runtime/user_default.h"

void SetRookieStep(int64_t step) {
    UserDefault own;  // the login still uses the device's space
    own.resetPath(g_client.GetPlayerId());
    if (step == 0 || step > own.getIntegerForKey("RookieStep")) own.setIntegerForKey("RookieStep", step);
}
