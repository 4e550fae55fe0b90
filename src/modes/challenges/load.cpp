// Sets up trials, towers, the world boss and the expedition at the start.
#include "modes/challenges/instance_mgr.h"
#include "modes/challenges/march_mgr.h"

void loadChallenges() {
    loadMarchMgr();
    loadInstanceMgr();
}
